#include "vandrel/ui/avatar/PlayerLooks.h"

#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/player/ActionState.h"
#include "vandrel/game/save/CityLoader.h"
#include "vandrel/ui/avatar/MoodPopup.h"
#include "vandrel/ui/hud/HudController.h"

namespace vandrel {

PlayerLooks::PlayerLooks() {
    HudNeighbours& neighbours = getHudController().neighbours;
    neighbours.openMoodPopup = [this] { openMoodPopup(); };
    neighbours.getMoodPopup = [this] { return getMoodPopup(); };
    neighbours.getAvatarPicture = [this] { return _picture.getAvatarImagePath(); };
    quarlo::events().addEventHandler(*this, {SavedScreen::name, GameEvents::ClosedCharacterDesigner});
}

std::shared_ptr<MoodPopup> PlayerLooks::getMoodPopup() {
    std::shared_ptr<MoodPopup> popup = _moodPopup.lock();
    // One that has closed still shows what was typed into it.
    if (!popup || !popup->isShowing()) _moodPopup = popup = std::make_shared<MoodPopup>();
    return popup;
}

void PlayerLooks::openMoodPopup() {
    const auto popup = getMoodPopup();
    if (!popup->isShowing()) popup->show();
}

void PlayerLooks::handleEvent(const quarlo::Event& event) {
    // Another player may have been loaded, who looks different.
    _picture.prerenderStaticCharacter();
    if (event != SavedScreen::name) return;
    const std::string state = actionState().state.value_or("");
    if (state == ActionStates::MoodPopup) openMoodPopup();
    if (state == ActionStates::CharacterDesigner) MoodPopup::showCharacterDesigner();
}

}  // namespace vandrel
