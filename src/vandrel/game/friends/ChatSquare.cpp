#include "vandrel/game/friends/ChatSquare.h"

#include "pelk/base/contains.h"
#include "quarlo/base/Random.h"
#include "vandrel/game/GameController.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/MapUnits.h"
#include "vandrel/game/map/bubbles/OpenChatBubble.h"
#include "vandrel/game/map/manipulators/StreetObjectSelector.h"
#include "vandrel/game/map/peeps/Peep.h"
#include "vandrel/game/map/peeps/PeepController.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/StructureFactory.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace vandrel {
namespace {

using quarlo::Cell;

bool isOpen() { return hasTrigger(PermanentTriggers::CHAT_SQUARE_OPENED); }

/// nullptr where the ground is taken, or where this town has none.
std::shared_ptr<quarlo::MapObject> placeBench(Cell cell) {
    StructureMap& map = getMapController().getMap();
    const auto bench = StructureFactory(map).create("chat_square_bench");
    if (!bench) return nullptr;
    if (!map.canPlaceObject(*bench, cell)) {
        bench->destroy();
        return nullptr;
    }
    city().addMapObject(bench, cell);
    return bench;
}

void sendAway(const std::shared_ptr<Peep>& peep) {
    if (!peep) return;
    mapUnits().removeUnit(*peep);
    peep->destroy();
}

}  // namespace

ChatSquare::ChatSquare() {
    getStreetObjectSelector().addFakeObject(
        {.isInBounds = isInBounds, .onTouch = GameController::showChatWindow});
    quarlo::events().addEventHandler(*this, {CityFilled::name, UpdatedPermanentTrigger::name,
                                             FriendManager::FRIENDS_REFRESH, FriendManager::FRIENDS_LISTED});
}

ChatSquare::~ChatSquare() {
    quarlo::events().removeEventHandler(*this);
    endBubble(_bubble);
}

void ChatSquare::setup() {
    // Those who came while the city was still being filled would stroll there twice.
    sendFormerFriendsAway({});
    createBenches();
    // The square may be open in one city, and abandoned in the next.
    endBubble(_bubble);
    if (!isInBounds(tables().map.chatSquareButtonPosition)) return;
    _bubble = std::make_shared<OpenChatBubble>(
        getMapController().getMap(), tables().map.chatSquareButtonPosition, GameController::showChatWindow);
    _bubble->show();
}

void ChatSquare::createBenches() {
    for (const ChatSquareBench& place : tables().map.chatSquareObjects) {
        auto bench = getMapController().getMap().getObjectOnCell(place.pos);
        if (!bench) bench = placeBench(place.pos);
        if (!bench || place.animations.empty()) continue;
        const int last = static_cast<int>(place.animations.size()) - 1;
        const int look = isOpen() && last > 0 ? quarlo::randomSource().whole(1, last) : 0;
        for (quarlo::SkeletonObject* skeleton : bench->getRigSkeletons()) {
            skeleton->switchAnimation(place.animations[static_cast<std::size_t>(look)],
                                      quarlo::Playing::inLoop);
        }
    }
}

void ChatSquare::sendFormerFriendsAway(const std::set<std::string>& friends) {
    std::erase_if(_friendPeeps, [&](const auto& entry) {
        if (friends.contains(entry.first)) return false;
        sendAway(entry.second.peep.lock());
        return true;
    });
}

void ChatSquare::updateFriendPeeps() {
    const std::set<std::string>& friends = friendManager().getFriendData();
    sendFormerFriendsAway(friends);
    for (const auto& [userId, stroller] : _friendPeeps) {
        const bool isDressed = stroller.isKnown || !friendManager().getFriend(userId);
        if (!isDressed) makeFriendPeep(userId, friendManager());
    }
    std::vector<std::string> left(friends.begin(), friends.end());
    // Who strolls there already may be drawn, too: then that draw brings nobody.
    const int draws = std::min(static_cast<int>(left.size()), MAX_FRIENDS_ON_SQUARE);
    for (int i = 0; i < draws; ++i) {
        std::string& drawn = quarlo::randomSource().pickRandom(left);
        if (_friendPeeps.contains(drawn)) continue;
        makeFriendPeep(drawn, friendManager());
        std::swap(drawn, left.back());
        left.pop_back();
    }
}

void ChatSquare::makeFriendPeep(const std::string& userId, const FriendManager& friends) {
    const std::vector<Cell>& square = tables().map.friendWalkSpace;
    if (square.empty()) return;
    Stroller& stroller = _friendPeeps[userId];
    const auto before = stroller.peep.lock();
    const pelk::Vec2 place =
        before ? before->getProp().getLoc()
               : getMapController().getMap().getGeometry().getWorldPosFromCell(square.back());
    sendAway(before);
    const auto peep =
        getPeepController().spawnPeep(place, Peep::Kind::friendly, getParts(friends.getAvatarParts(userId)));
    peep->setWalkSpace(square);
    stroller = {peep, friends.getFriend(userId) != nullptr};
}

bool ChatSquare::isInBounds(Cell cell) { return pelk::contains(tables().map.friendWalkSpace, cell); }

void ChatSquare::handleEvent(const quarlo::Event& event) {
    if (event == CityFilled::name) {
        setup();
    } else if (event == FriendManager::FRIENDS_REFRESH || event == FriendManager::FRIENDS_LISTED) {
        updateFriendPeeps();
    } else if (const auto* updated = event.as<UpdatedPermanentTrigger>();
               updated && updated->trigger == PermanentTriggers::CHAT_SQUARE_OPENED && !isGuesting()) {
        createBenches();
    }
}

}  // namespace vandrel
