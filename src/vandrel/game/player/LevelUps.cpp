#include "vandrel/game/player/LevelUps.h"

#include "quarlo/device/Host.h"
#include "quarlo/events/Events.h"
#include "quarlo/log/Logger.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/reports.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/base/updateAssets.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/prices.h"

#include <algorithm>

namespace vandrel {
namespace {

constinit const quarlo::Logger levelUpsLog("vandrel.game.player.LevelUps");

/// A second between the parade's result and the new level, so that the player sees the city once.
constexpr double levelUpDelay = 1;

}  // namespace

int LevelUps::getLevel() const { return quarlo::host().unlocked ? FINAL_LEVEL : _level; }

void LevelUps::advanceLevel() {
    ++_level;
    levelUpsLog.x("advancing level to", _level);
    setDimension("level", _level);
    _next.isQueued = true;
    updateAssets(_level);
}

void LevelUps::queueParadeFinishedPopup(double score, int chapter) {
    _next = {.isQueued = true, .isPending = _next.isPending, .wonAgain = MissionWonAgain{chapter, score}};
}

void LevelUps::dequeueLevelupPopup() {
    if (!_next.isQueued) {
        quarlo::events().fire(GameEvents::SCREEN_FREED);
        return;
    }
    _next.isQueued = false;
    if (hasTrigger(PermanentTriggers::INSTANT_LEVELUP_POPUP)) {
        showLevelUp();
    } else if (!_next.isPending) {
        _next.isPending = true;
        // A load may have brought another player meanwhile, who waits for nothing.
        pelk::performAfterDelay(levelUpDelay, [] {
            if (levelUps()._next.isPending) levelUps().showLevelUp();
        });
    }
}

void LevelUps::showLevelUp() {
    const std::optional<MissionWonAgain> wonAgain = _next.wonAgain;
    _next = {.isQueued = _next.isQueued};
    const auto close = [] {
        quarlo::events().fire(EVENTS::ClosedLevelupPopup);
        quarlo::events().fire(GameEvents::SCREEN_FREED);
    };
    if (wonAgain) return screens().showMissionWonAgain(*wonAgain, close);
    screens().showLevelUp({_level}, [level = _level, close] {
        levelUps().payReward(level);
        close();
    });
}

void LevelUps::payReward(int level) {
    if (_rewardedLevel >= level) return;
    _rewardedLevel = level;
    wallet().addCoins(getCoinsRewardForLevelUp(level, tables().misc));
}

void LevelUps::repair(Rewards rewards) {
    constexpr int most = 1'000'000;
    _level = quarlo::host().unlocked ? FINAL_LEVEL : std::clamp(_level, 1, most);
    levelUpsLog.x("player level is", _level);
    if (rewards == Rewards::unknown) _rewardedLevel = _level;
    // The game may have ended before the player has seen the last level's reward.
    _next.isQueued = _rewardedLevel < _level;
}

}  // namespace vandrel
