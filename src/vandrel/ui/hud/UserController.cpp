#include "vandrel/ui/hud/UserController.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/Persona.h"
#include "vandrel/game/player/people/Profile.h"
#include "vandrel/game/player/people/maskedPicture.h"

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

UIDescription layout() {
    return {.id = "usercontroller_buttons",
            .globalId = "usercontroller_buttons",
            .position = {right, top},
            .method = "ui_width",
            .rig = rig({.file = "ui/main_screen/user.json",
                        .animations = {{"idle", "idle"}, {"user_hidden", "user_hidden"}},
                        .strings = {{"EDIT", tr("HUD_USER_EDIT", "Edit")}}})};
}

bool isUnlocked() { return hasTrigger(PermanentTriggers::SHOW_MOOD_BTN); }

}  // namespace

UserController::UserController(const std::shared_ptr<pelk::Layer>& layer, const HudNeighbours& neighbours)
    : _neighbours(neighbours), _badge(UIFactory(layer).createUI<Rig>(layout())) {
    for (const char* slot : {"avatar", "mood"}) {
        _badge->onTap(slot, [this] {
            if (isUnlocked()) _neighbours.openMoodPopup();
        });
    }
    events().addEventHandler(
        *this, {AvatarUpdate::name, GameEvents::DESERIALIZATION_FINISHED, UpdatedPermanentTrigger::name});
}

void UserController::show() {
    _badge->show();
    refreshLook();
    update(0);
    gameLoops().addUIObject(*this);
}

void UserController::hide() {
    _badge->hide();
    gameLoops().removeUIObject(*this);
}

void UserController::update(double) {
    const std::string& mood = persona().getMood();
    if (mood.empty() || mood == _mood) return;
    _mood = mood;
    _badge->setAttachment("mood_icon", "ui/main_screen/user/avatar_icon",
                          maskedPicture(moodPicture(mood, "mood_1")));
    events().fire(ChangedMood{mood});
}

void UserController::refreshLook() {
    _badge->switchAnimation(isUnlocked() ? "idle" : "user_hidden", Playing::inLoop);
}

void UserController::handleEvent(const Event& event) {
    const auto* avatar = event.as<AvatarUpdate>();
    if (!avatar) return refreshLook();
    _badge->setAttachment("avatar_picture", "ui/main_screen/user/avatar_icon", maskedFace(avatar->picture));
}

}  // namespace vandrel
