#include "vandrel/game/map/bubbles/FriendBubble.h"

#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"

namespace vandrel {

using quarlo::GameObject;

FriendBubble::FriendBubble(std::shared_ptr<pelk::Layer> layer, const std::shared_ptr<GameObject>& structure,
                           std::string friendId, const std::optional<FriendRecord>& record,
                           double skeletonScale)
    : FriendBubble(std::move(layer), structure, ID, Place::house, std::move(friendId), record,
                   skeletonScale) {}

FriendBubble::FriendBubble(std::shared_ptr<pelk::Layer> layer, const std::shared_ptr<GameObject>& owner,
                           const char* id, Place place, std::string friendId,
                           const std::optional<FriendRecord>& record, double skeletonScale)
    : PortraitBubble(std::move(layer), owner, id, place, skeletonScale,
                     {.size = 1,
                      .sinking = 0,
                      .grows = false,
                      .fades = place == Place::house,
                      .staysForParades = place == Place::parade}),
      _friend(std::move(friendId)) {
    quarlo::events().addEventHandler(*this, {FriendManager::FRIENDS_REFRESH});
    record ? showProfile(profileOf(*record)) : lookUp();
}

void FriendBubble::lookUp() {
    const FriendRecord* record = friendManager().getFriend(_friend);
    if (record) showProfile(profileOf(*record));
}

void FriendBubble::handleEvent(const quarlo::Event& /*event*/) { lookUp(); }

void FriendBubble::onTouch() {
    if (!hasTrigger(PermanentTriggers::CHAT_SQUARE_OPENED)) return;
    quarlo::events().fire(TouchedBubble{shared_from_this()});
}

}  // namespace vandrel
