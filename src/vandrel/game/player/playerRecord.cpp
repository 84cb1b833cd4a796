#include "quarlo/device/Host.h"
#include "quarlo/log/Logger.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/Player.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace vandrel {
namespace {

using pelk::Json;
using quarlo::SavedRecord;

constinit const quarlo::Logger logger(Player::kClassName);

// Plain members, each as it is saved

template <class Value>
void write(Json& record, const char* key, const Value& value) {
    record[key] = value;
}
template <class Value>
void write(Json& record, const char* key, const std::optional<Value>& value) {
    if (value) record[key] = *value;
}
template <class Value>
void write(Json& record, const char* key, const std::shared_ptr<Value>& object) {
    record[key] = quarlo::saved(*object);
}

// Small tables

Json savedDay(Player::Day day) { return {day.year, day.dayOfYear}; }

std::optional<Player::Day> readDay(const SavedRecord& record, const char* key) {
    std::vector<int> day;
    if (!record.read(key, day) || day.size() != 2) return std::nullopt;
    return Player::Day{day[0], day[1]};
}

Json savedDailyReward(const std::optional<Player::DailyReward>& reward) {
    if (!reward) return Json::object();
    return {{"reward", reward->reward},
            {"currentTime", savedDay(reward->currentTime)},
            {"nextTime", savedDay(reward->nextTime)}};
}

std::optional<Player::DailyReward> readDailyReward(const SavedRecord& record) {
    Player::DailyReward reward;
    const auto current = readDay(record, "currentTime"), next = readDay(record, "nextTime");
    if (!record.read("reward", reward.reward) || !current || !next) return std::nullopt;
    return Player::DailyReward{reward.reward, *current, *next};
}

Json savedLaunch(const std::optional<Player::ParadeLaunch>& launch) {
    if (!launch) return Json::object();
    return {{"x", launch->cell.x}, {"y", launch->cell.y}, {"dir", launch->direction}};
}

std::optional<Player::ParadeLaunch> readLaunch(const SavedRecord& record) {
    Player::ParadeLaunch launch;
    const bool complete = record.read("x", launch.cell.x) && record.read("y", launch.cell.y) &&
                          record.read("dir", launch.direction);
    return complete ? std::optional(launch) : std::nullopt;
}

Json savedRateInfo(const Player::AppRateInfo& info) {
    Json record = Json::object();
    write(record, "lastDismissedRateTimestamp", info.lastDismissedRateTimestamp);
    if (info.dismissedRateCount > 0) record["dismissedRateCount"] = info.dismissedRateCount;
    if (info.hasRated) record["hasRated"] = true;
    return record;
}

Player::AppRateInfo readRateInfo(const SavedRecord& record) {
    Player::AppRateInfo info;
    record.read("lastDismissedRateTimestamp", info.lastDismissedRateTimestamp);
    record.read("dismissedRateCount", info.dismissedRateCount);
    record.read("hasRated", info.hasRated);
    return info;
}

}  // namespace

template <class Self, class Visit>
void Player::eachMember(Self& player, const Visit& visit) {
    visit("timeAdjustment", player._timeAdjustment);
    visit("cityScore", player._cityScore);
    visit("name", player._name);
    visit("gender", player._gender);
    visit("coins", player._coins);
    visit("premium", player._premium);
    visit("builders", player._builders.free);
    visit("maxBuilders", player._builders.total);
    visit("experience", player._experience);
    visit("level", player._level);
    visit("rewardedLevel", player._rewardedLevel);
    visit("stamina", player._stamina);
    visit("maxStamina", player._maxStamina);
    visit("staminaTimer", player._staminaTimer);
    visit("sectionInventory", player._sectionInventory);
    visit("settings", player._settings);
    visit("keys", player._keys);
    visit("paradeTimestamps", player._paradeTimestamps);
    visit("requestParadeTimestamps", player._requestParadeTimestamps);
    visit("status", player._status);
    visit("mood", player._mood);
    visit("friendManager", player._friendManager);
    visit("avatarConfig", player._avatar.parts);
    visit("avatarColors", player._avatar.colors);
    visit("unlockedParts", player._unlockedParts);
    visit("lastChatTimestamp", player._lastChatTimestamp);
    visit("missionData", player._missionData);
    visit("hasVisitedFriend", player._hasVisitedFriend);
    visit("firstTimeChatSquareOpen", player._firstTimeChatSquareOpen);
    visit("completedFTUETasks", player._completedFTUETasks);
    visit("shareLevelUpToFB", player._shareLevelUp);
    visit("shareParadeToFB", player._shareParade);
    visit("techTree", player._techTree);
    visit("friendsFilterSettings", player._friendsFilterSettings);
    visit("iapVenueBoost", player._venueBoost.multiplier);
    visit("iapVenueBoostTime", player._venueBoost.endTime);
    visit("clubPaymentTimestamps", player._clubPaymentTimestamps);
    visit("permanentTriggers", player._permanentTriggers);
    visit("timeSinceLogin", player._timeSinceLogin);
    visit("invitedFriends", player._invitedFriends);
    visit("quizReplies", player._quizReplies);
    visit("quizQuestions", player._quizQuestions);
    visit("handledNotes", player._handledNotes);
    visit("handledMarks", player._handledMarks);
    visit("imageUrl", player._imageUrl);
    visit("firstTimeKeysGiven", player._firstTimeKeysGiven);
    visit("receivedPurchases", player._receivedPurchases);
    visit("purchasedGems", player._purchasedGems);
    visit("redeemedCodes", player._redeemedCodes);
}

Json Player::serialize() const {
    Json record = Json::object();
    eachMember(*this, [&record](const char* key, const auto& member) { write(record, key, member); });
    if (_location) record["location"] = {_location->latitude, _location->longitude};
    record["socialInfo"] = savedSocialInfo(_socialInfo);
    record["actionState"] = Json::object();
    write(record["actionState"], "state", _actionState.state);
    if (!_actionState.info.is_null()) record["actionState"]["info"] = _actionState.info;
    record["dailyReward"] = savedDailyReward(_dailyReward);
    record["lastParadeLaunch"] = savedLaunch(_lastParadeLaunch);
    record["appRateInfo"] = savedRateInfo(_appRateInfo);
    return record;
}

void Player::deserialize(const SavedRecord& record) {
    if (std::exchange(_ignoresDeserialization, false)) return;
    // What a record lacks is as in a new player, but for these.
    _stamina = _maxStamina = 0;
    _mood = "mood_1";
    eachMember(*this, [&record](const char* key, auto& member) { record.read(key, member); });

    std::vector<double> location;
    if (record.read("location", location) && location.size() == 2) _location = {location[0], location[1]};
    _socialInfo = readSocialInfo(record.at("socialInfo").json());
    const SavedRecord actionState = record.at("actionState");
    _actionState = {};
    actionState.read("state", _actionState.state);
    actionState.read("info", _actionState.info);
    _dailyReward = readDailyReward(record.at("dailyReward"));
    _lastParadeLaunch = readLaunch(record.at("lastParadeLaunch"));
    _appRateInfo = readRateInfo(record.at("appRateInfo"));

    if (quarlo::host().unlocked) {
        _level = FINAL_LEVEL;
        _permanentTriggers = {FINAL_PERMANENT_TRIGGERS().begin(), FINAL_PERMANENT_TRIGGERS().end()};
    }
    logger.x("player level is", _level);
    repair();
    // The game may have ended before the player has seen the last level's reward.
    if (!record.has("rewardedLevel")) _rewardedLevel = _level;
    _levelUp.isQueued = _rewardedLevel < _level;
    if (_firstTimeKeysGiven != true) {
        for (const KeyRecord& key : tables().keys) {
            addKey(key.id, static_cast<int>(tables().misc.startingKeyAmount));
        }
        _firstTimeKeysGiven = true;
    }
}

/// A record may come from anywhere: without this a single number could make the game unplayable.
void Player::repair() {
    static constexpr int most = 1'000'000;
    const auto count = [](int& value, int least) { value = std::clamp(value, least, most); };
    count(_level, 1);
    _coins = std::max(_coins, 0.0);
    _premium = std::max(_premium, 0.0);
    // At least what a new player has: without a builder or a parade nobody gets any further.
    const Player fresh;
    count(_builders.total, fresh._builders.total);
    _builders.free = std::clamp(_builders.free, 0, _builders.total);
    count(_maxStamina, fresh._maxStamina);
    count(_stamina, 0);
    for (auto& [kind, keys] : _keys) count(keys, 0);
    _venueBoost.multiplier = std::max(_venueBoost.multiplier, 1.0);
    if (!_missionData.is_object()) _missionData = Json::object();
}

}  // namespace vandrel
