#include "vandrel/ui/avatar/MoodPopup.h"

#include "quarlo/events/Events.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/log/Logger.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/EventOf.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/ActionState.h"
#include "vandrel/game/player/people/Persona.h"
#include "vandrel/game/player/people/Profile.h"
#include "vandrel/ui/avatar/CharacterDesignerPopup.h"
#include "vandrel/ui/base/popupPlace.h"
#include "vandrel/ui/base/pressable.h"

#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;

constinit const Logger moodPopupLog(MoodPopup::kClassName);

// The moods lie in a grid; its first cell is in the upper left corner.
constexpr pelk::Size cell{152, 114};
constexpr pelk::Vec2 firstMiddle{-532, 154};
constexpr double iconScale = 0.84;

LocalizedString shownStatus(const std::string& status) {
    return status.empty() ? tr("POPUP_MOOD_STATUS", "Your current status") : LocalizedString(status);
}

UIDescription moodLayout() {
    UIDescription panel = popupPanel(
        {.file = "ui/popups/popup_mood_selection.json",
         .strings = {{"POPUP_QUEST_COMPLETED_TITLE", tr("POPUP_MOOD_TITILE", "Your status")},
                     {"POPUP_MOOD_DESCRIPTION", tr("POPUP_MOOD_DESC", "Choose your mood and enter status")},
                     {"XP_REWARD_AMOUNT", shownStatus(persona().getStatus())},
                     {"BTN_OK", tr("POPUP_MOOD_BTN_OK", "Update")},
                     {"BTN_CHARACTER", tr("POPUP_MOOD_BTN_CHARACTER", "Character")}},
         .highlighting = {closeButton(), pressable("ok", {"ok_icon"}),
                          pressable("character", {"character_icon"})}});
    panel.globalId = "mood_popup";
    return panel;
}

UIDescription rowLayout(int row) {
    return {.id = "mood_list_" + std::to_string(row + 1),
            .position = popupPlace(firstMiddle.x - cell.width / 2,
                                   firstMiddle.y + cell.height / 2 - cell.height * row),
            .size = popupSize(cell.width * tables().social.mood.iconsPerLine, cell.height),
            .list = ListSettings{}};
}

UIDescription iconLayout(const std::string& mood) {
    return {.id = mood,
            .size = popupSize(cell.width, cell.height),
            .offset = {cell.width / 2, cell.height / 2},
            .method = popupMethod,
            .rig = rig({.file = "ui/popups/user_mood_icon.json",
                        .scale = iconScale,
                        .skin = "inactive",
                        .animations = {{"idle", "idle"}},
                        .attachmentOverride = {{"mood_icon", moodPicture(mood)}},
                        .highlighting = {{.tappable = {"mood"}, .sound = {"click"}}}})};
}

}  // namespace

MoodPopup::MoodPopup()
    : Screen({.name = "Mood Popup",
              .backdrop = Backdrop::big,
              .children = {moodLayout(),
                           {.id = "lists", .size = renderService().getWindowSize(), .depth = 2000}}}),
      _keyboard(view()) {
    addMoods();
    onTap("mood_message_clickable", [this] { typeStatus(); });
    onTap("ok", [this] {
        if (_newStatus) {
            moodPopupLog.info("Updating status to", *_newStatus);
            persona().setStatus(*_newStatus);
        }
        hide();
    });
    onTap("character", [this] {
        hide();
        showCharacterDesigner();
    });
}

void MoodPopup::showCharacterDesigner() { Screen::open<CharacterDesignerPopup>(); }

void MoodPopup::addMoods() {
    const MoodTable& moods = tables().social.mood;
    auto mood = moods.order.begin();
    for (int row = 0; row < moods.lines; ++row) {
        const auto list = UIFactory().createUI(rowLayout(row));
        for (int column = 0; column < moods.iconsPerLine && mood != moods.order.end(); ++column, ++mood) {
            const auto icon = UIFactory().createUI<Rig>(iconLayout(*mood));
            icon->onTap("mood", [this, waiting = std::weak_ptr(icon)] {
                if (const auto tapped = waiting.lock()) choose(tapped);
            });
            if (*mood == persona().getMood()) {
                icon->setSkin("active");
                _selectedItem = icon;
            }
            list->addElement(icon);
        }
        view().getElementById("lists")->addElement(list);
    }
}

void MoodPopup::choose(const std::shared_ptr<Rig>& icon) {
    if (_selectedItem) _selectedItem->setSkin("inactive");
    _selectedItem = icon;
    icon->setSkin("active");
    persona().setMood(icon->getId());
    gameLoops().updateUI();
    events().fire(PickedMood{icon->getId()});
}

void MoodPopup::typeStatus() {
    const auto hear = [this](const std::string& text) {
        _newStatus = text;
        panel().setString("XP_REWARD_AMOUNT", text);
    };
    _keyboard.start(hear, hear);
}

void MoodPopup::show(std::shared_ptr<pelk::Layer> layer) {
    Screen::show(std::move(layer));
    setActionState(ActionStates::MoodPopup);
    events().fire(EventOf<MoodPopup, GameEvents::MoodPopupOpened>{*this});
}

void MoodPopup::hide() {
    const auto keptAlive = shared_from_this();
    Screen::hide();
    _keyboard.stop();
    setActionState();
    events().fire(EventOf<MoodPopup, EVENTS::MoodPopupClosed>{*this});
}

}  // namespace vandrel
