#pragma once

#include "vandrel/ui/base/Screen.h"
#include "vandrel/ui/base/ScreenKeyboard.h"

#include <memory>
#include <optional>
#include <string>

namespace vandrel {

/// How the player feels, for others to see: a mood and a line of text. From here a way leads to the clothes.
class MoodPopup : public Screen {
public:
    static constexpr const char* kClassName = "vandrel.ui.popups.MoodPopup";
    struct EVENTS {
        static constexpr const char* MoodPopupClosed = "mood_popup_closed";
    };

    MoodPopup();
    /// Also while this popup is closed.
    static void showCharacterDesigner();

    void show(std::shared_ptr<pelk::Layer> layer = nullptr) override;
    void hide() override;

private:
    void addMoods();
    void choose(const std::shared_ptr<quarlo::Rig>& icon);
    void typeStatus();

    std::shared_ptr<quarlo::Rig> _selectedItem;
    std::optional<std::string> _newStatus;
    ScreenKeyboard _keyboard;
};

}  // namespace vandrel
