#include "vandrel/game/map/bubbles/MayorBubble.h"

#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/game/player/people/Persona.h"

namespace vandrel {

MayorBubble::MayorBubble(std::shared_ptr<pelk::Layer> layer, const std::shared_ptr<quarlo::GameObject>& owner,
                         const char* id, Place place, double skeletonScale)
    : PortraitBubble(std::move(layer), owner, id, place, skeletonScale,
                     {.size = 1,
                      .sinking = 0,
                      .grows = false,
                      .fades = false,
                      .staysForParades = place == Place::parade}) {
    quarlo::events().addEventHandler(*this,
                                     {FriendManager::FRIENDS_REFRESH, AvatarUpdate::name, ChangedMood::name});
    lookUp(place == Place::house ? guestId() : std::nullopt);
}

void MayorBubble::lookUp(const std::optional<std::string>& hostId) {
    Profile mayor;
    if (!hostId) {
        const SocialInfo* facebook = findFacebook(persona().getSocialInfo());
        if (facebook) mayor.picture = facebook->image.value_or("");
        mayor.mood = persona().getMood();
    } else if (const auto* host = friendManager().getFriend(*hostId)) {
        mayor = profileOf(*host);
    }
    mayor.name = quarlo::tr("MAYOR_BUBBLE", "The Mayor");
    showProfile(mayor);
}

void MayorBubble::handleEvent(const quarlo::Event& event) {
    if (const auto* avatar = event.as<AvatarUpdate>(); avatar && !isGuesting())
        setPicture(avatar->picture);
    else
        lookUp(guestId());
}

}  // namespace vandrel
