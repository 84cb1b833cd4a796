#include "vandrel/game/player/people/PlayerLookup.h"

#include "pelk/files/digest.h"
#include "pelk/net/message.h"
#include "quarlo/log/Logger.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/player/people/FriendManager.h"

#include <algorithm>
#include <cstddef>
#include <optional>
#include <utility>

namespace vandrel {
namespace {

using pelk::Json;

constinit const quarlo::Logger playerLookupLog("vandrel.game.player.PlayerLookup");

// The server would answer 200 at a time, but reading so many takes longer than a frame.
constexpr std::size_t playersOnAPage = 50;
constexpr double patienceInSeconds = 10;

/// The server sends each player's city as text, cut down to the player.
std::optional<FriendRecord> readState(const Json& state) {
    const auto text = pelk::fromBase64(pelk::readText(state, "data").value_or(""));
    const auto city = text ? pelk::parseMessage(*text) : std::nullopt;
    const Json* game = city ? pelk::findMember(*city, "gameController") : nullptr;
    const Json* player = game ? pelk::findMember(*game, "player") : nullptr;
    return player ? std::optional(readFriendRecord(*player)) : std::nullopt;
}

}  // namespace

PlayerLookup::PlayerLookup() {
    _server.on(ServerEvents::PLAYER_STATES, [this](const Json& states) { hearStates(states); });
}

void PlayerLookup::find(const std::vector<std::string>& userIds, const Hear& hear) {
    const bool isWaiting = isBusy();
    for (std::size_t first = 0; first < userIds.size(); first += playersOnAPage) {
        const auto begin = userIds.begin() + static_cast<std::ptrdiff_t>(first);
        const std::size_t count = std::min(playersOnAPage, userIds.size() - first);
        _pages.push_back({{begin, begin + static_cast<std::ptrdiff_t>(count)}, hear});
    }
    if (!isWaiting) ask();
}

void PlayerLookup::ask() {
    _patience.stop();
    if (_pages.empty()) return;
    _missing = _pages.front().userIds;
    gameClient().getPlayerStates(_missing, {FriendManager::PLAYERDATA_FILTER_PATH});
    // An answer may get lost, or lack players whose record can't be read.
    _patience.start(patienceInSeconds, [this] {
        playerLookupLog.warn("No answer about", _missing.size(), "players");
        turnPage();
    });
}

void PlayerLookup::hearStates(const Json& states) {
    // Other objects ask as well, so the answer may be about their players.
    const auto isKnown = [&](const std::string& userId) {
        const Json* state = pelk::findMember(states, userId);
        if (!state) return false;
        if (auto record = readState(*state)) _found[userId] = std::move(*record);
        return true;
    };
    if (std::erase_if(_missing, isKnown) > 0 && _missing.empty()) turnPage();
}

void PlayerLookup::turnPage() {
    const Page page = std::move(_pages.front());
    _pages.pop_front();
    _missing.clear();
    const Records found = std::exchange(_found, {});
    ask();
    page.hear(found);
}

}  // namespace vandrel
