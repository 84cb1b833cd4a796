#pragma once

#include "vandrel/ui/hud/clubs/ClubStep.h"

#include <string>
#include <utility>

namespace vandrel {

/// Takes the name and description of a new club, or a new description for an existing one.
class ClubNameDescriptionPopup : public ClubStep {
public:
    explicit ClubNameDescriptionPopup(Of club);

    [[nodiscard]] const std::string& getName() const { return _name; }
    [[nodiscard]] const std::string& getDesc() const { return _description; }
    void setName(std::string name) { _name = std::move(name); }
    void setDesc(std::string description) { _description = std::move(description); }
    /// Tells the player what is wrong with the description, if anything, and returns false then.
    enum class WhenEmpty { tell, keepQuiet };
    [[nodiscard]] bool checkDesc(WhenEmpty whenEmpty = WhenEmpty::tell);

protected:
    [[nodiscard]] bool isComplete() override;

private:
    struct Field;
    [[nodiscard]] static const Field& nameField();
    [[nodiscard]] static const Field& descriptionField();
    void type(const Field& field);
    void showText(const Field& field);
    [[nodiscard]] bool check(const Field& field, WhenEmpty whenEmpty);

    Of _club;
    std::string _name, _description;
};

}  // namespace vandrel
