#pragma once

#include "vandrel/ui/hud/clubs/ClubStep.h"

#include <string>

namespace vandrel {

/// Takes the name and description of a new club, or a new description for an existing one.
class ClubNameDescriptionPopup : public ClubStep {
public:
    explicit ClubNameDescriptionPopup(Of club);

    [[nodiscard]] const std::string& getName() const { return _name; }
    [[nodiscard]] const std::string& getDesc() const { return _description; }

protected:
    [[nodiscard]] bool isComplete() override;

private:
    struct Field;
    [[nodiscard]] static const Field& nameField();
    [[nodiscard]] static const Field& descriptionField();
    void type(const Field& field);
    void showText(const Field& field);
    [[nodiscard]] bool check(const Field& field);

    Of _club;
    std::string _name, _description;
};

}  // namespace vandrel
