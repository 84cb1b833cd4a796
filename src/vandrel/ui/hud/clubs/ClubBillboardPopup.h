#pragma once

#include "vandrel/ui/hud/clubs/BillboardPreviewController.h"
#include "vandrel/ui/hud/clubs/ClubStep.h"

#include <memory>
#include <span>
#include <string>

namespace vandrel {

/// Designs a club's billboard: one of five boards, one of six kinds of letters, and the words that run along
/// it.
class ClubBillboardPopup : public ClubStep {
public:
    explicit ClubBillboardPopup(Of club, BillboardStyle look = {});

    [[nodiscard]] const BillboardStyle& getBillboard() const { return _look; }
    [[nodiscard]] const std::string& getText() const { return _look.text; }
    void setData(BillboardStyle look);
    static void showTextEmptyPopup();

    /// A new club's billboard begins anew each time.
    void show(std::shared_ptr<pelk::Layer> layer = nullptr) override;
    void hide() override;

protected:
    [[nodiscard]] bool isComplete() override;

private:
    void addTabs();
    /// Adds the pictures to choose from under a tab. `number`: what the choice changes, counted from 1.
    void addChoices(const std::string& id, std::span<const char* const> pictures,
                    int BillboardStyle::* number);
    void choose(const std::string& tab, int BillboardStyle::* number, int chosen);
    void open(const std::string& tab);
    void type();
    void showText();

    Of _club;
    BillboardStyle _look;
    BillboardPreviewController _preview;
};

}  // namespace vandrel
