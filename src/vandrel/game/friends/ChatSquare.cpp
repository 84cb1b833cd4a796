#include "vandrel/game/friends/ChatSquare.h"

#include "quarlo/base/Random.h"
#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/bubbles/OpenChatBubble.h"
#include "vandrel/game/map/manipulators/StreetObjectSelector.h"
#include "vandrel/game/map/peeps/Peep.h"
#include "vandrel/game/map/peeps/PeepController.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/StructureFactory.h"
#include "vandrel/game/map/structures/streetSide.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace vandrel {
namespace {

using quarlo::Cell;
using quarlo::tr;

bool isOnSquare(Cell cell) {
    const std::vector<Cell>& square = tables().map.friendWalkSpace;
    return std::find(square.begin(), square.end(), cell) != square.end();
}

bool isOpen() { return hasTrigger(PermanentTriggers::CHAT_SQUARE_OPENED); }

/// nullptr where the ground is taken, or where this town has none.
std::shared_ptr<quarlo::MapObject> placeBench(Cell cell) {
    StructureMap& map = mapController().getMap();
    const auto bench = StructureFactory(map).create("chat_square_bench");
    if (!bench) return nullptr;
    if (!map.canPlaceObject(*bench, cell)) {
        bench->destroy();
        return nullptr;
    }
    city().addMapObject(bench, cell);
    return bench;
}

}  // namespace

ChatSquare::ChatSquare() {
    streetObjectSelector().addFakeObject({.isInBounds = isOnSquare, .onTouch = [this] { onTouch(); }});
    quarlo::events().addEventHandler(
        *this, {GameEvents::CITY_FILLED, UpdatedPermanentTrigger::name, FriendManager::FRIENDS_REFRESH});
}

ChatSquare::~ChatSquare() {
    quarlo::events().removeEventHandler(*this);
    endBubble(_bubble);
}

void ChatSquare::setup() {
    _friendPeeps.clear();
    createBenches();
    if (_bubble || !isOnSquare(tables().map.chatSquareButtonPosition)) return;
    _bubble = std::make_shared<OpenChatBubble>(mapController().getMap(),
                                               tables().map.chatSquareButtonPosition, [this] { onTouch(); });
    _bubble->show();
}

void ChatSquare::createBenches() {
    for (const ChatSquareBench& place : tables().map.chatSquareObjects) {
        auto bench = mapController().getMap().getObjectOnCell(place.pos);
        if (!bench) bench = placeBench(place.pos);
        if (!bench || place.animations.empty()) continue;
        const int last = static_cast<int>(place.animations.size()) - 1;
        const int look = isOpen() && last > 0 ? quarlo::randomSource().whole(1, last) : 0;
        for (quarlo::SkeletonObject* skeleton : bench->getSkeletons()) {
            skeleton->switchAnimation(place.animations[static_cast<std::size_t>(look)],
                                      quarlo::Playing::inLoop);
        }
    }
}

void ChatSquare::sendOutdatedAway(const FriendManager::Friends& friends) {
    std::erase_if(_friendPeeps, [&](const auto& entry) {
        const auto& [peep, avatar] = entry.second;
        const auto found = friends.find(entry.first);
        const bool isHere = found != friends.end() && found->second.avatar.parts == avatar.parts &&
                            found->second.avatar.colors == avatar.colors;
        if (const auto leaving = isHere ? nullptr : peep.lock()) {
            mapController().removeUnit(*leaving);
            leaving->destroy();
        }
        return !isHere;
    });
}

void ChatSquare::updateFriendPeeps() {
    const std::vector<Cell>& square = tables().map.friendWalkSpace;
    const FriendManager::Friends friends = friendManager().getFriends();
    if (square.empty()) return;
    sendOutdatedAway(friends);
    std::vector<std::string> missing;
    for (const auto& [id, record] : friends) {
        if (!_friendPeeps.contains(id)) missing.push_back(id);
    }
    for (int i = 0; i < MAX_FRIENDS_ON_SQUARE && !missing.empty(); ++i) {
        const int chosen = quarlo::randomSource().whole(0, static_cast<int>(missing.size()) - 1);
        const std::string id = std::exchange(missing[static_cast<std::size_t>(chosen)], missing.back());
        missing.pop_back();
        const auto peep =
            peepController().spawnPeep(mapController().getMap().getGeometry().centerOf(square.back()),
                                       Peep::Kind::friendly, peepLookOf(friends.at(id).avatar));
        peep->setWalkSpace(square);
        _friendPeeps[id] = {peep, friends.at(id).avatar};
    }
}

void ChatSquare::onTouch() {
    if (screens().offerChatSquareReward()) return;
    if (isOpen()) return quarlo::events().fire(EVENTS::OpenChatSquare);
    screens().showMessage(
        {.title = tr("POPUP_ABANDONED_CHAT_SQUARE_TITLE", "Abandoned"),
         .text = tr("POPUP_ABANDONED_CHAT_SQUARE_DESC",
                    "Build at least 2 buildings around the square to bring it back to life."),
         .buttons = {{.title = tr("POPUP_ABANDONED_CHAT_SQUARE_BTN", "Got it")}}});
}

void ChatSquare::handleEvent(const quarlo::Event& event) {
    if (event == GameEvents::CITY_FILLED) {
        setup();
    } else if (event == FriendManager::FRIENDS_REFRESH) {
        updateFriendPeeps();
    } else if (const auto* updated = event.as<UpdatedPermanentTrigger>();
               updated && updated->trigger == PermanentTriggers::CHAT_SQUARE_OPENED && !isGuesting()) {
        createBenches();
    }
}

}  // namespace vandrel
