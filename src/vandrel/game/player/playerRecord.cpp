#include "quarlo/device/Host.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/people/roughly.h"

#include <algorithm>
#include <cmath>

namespace vandrel {
namespace {

using pelk::Json;
using quarlo::SavedRecord;

// Members, each as it is saved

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
template <class Value>
void read(const SavedRecord& record, const char* key, Value& value) {
    record.read(key, value);
}

void write(Json& record, const char* key, const std::optional<Persona::GeoLocation>& location) {
    if (location) record[key] = {location->latitude, location->longitude};
}
void read(const SavedRecord& record, const char* key, std::optional<Persona::GeoLocation>& location) {
    std::vector<double> place;
    // An older game has saved where exactly the player was.
    if (record.read(key, place) && place.size() == 2) location = roughly(place[0], place[1]);
}

void write(Json& record, const char* key, const SocialInfos& networks) {
    record[key] = savedSocialInfo(networks);
}
void read(const SavedRecord& record, const char* key, SocialInfos& networks) {
    networks = readSocialInfo(record.at(key).json());
}

void write(Json& record, const char* key, const ActionState& screen) {
    Json& saved = record[key] = Json::object();
    write(saved, "state", screen.state);
    if (!screen.info.is_null()) saved["info"] = screen.info;
}
void read(const SavedRecord& record, const char* key, ActionState& screen) {
    screen = {};
    record.at(key).read("state", screen.state);
    record.at(key).read("info", screen.info);
}

Json savedDay(Player::Day day) { return {day.year, day.dayOfYear}; }

std::optional<Player::Day> readDay(const SavedRecord& record, const char* key) {
    std::vector<int> day;
    if (!record.read(key, day) || day.size() != 2) return std::nullopt;
    return Player::Day{day[0], day[1]};
}

void write(Json& record, const char* key, const std::optional<Player::DailyReward>& reward) {
    Json& saved = record[key] = Json::object();
    if (!reward) return;
    saved["reward"] = reward->reward;
    saved["currentTime"] = savedDay(reward->currentTime);
    saved["nextTime"] = savedDay(reward->nextTime);
}
void read(const SavedRecord& record, const char* key, std::optional<Player::DailyReward>& reward) {
    const SavedRecord saved = record.at(key);
    const auto current = readDay(saved, "currentTime"), next = readDay(saved, "nextTime");
    int number = 0;
    const bool isWhole = saved.read("reward", number) && current && next;
    reward = isWhole ? std::optional(Player::DailyReward{number, *current, *next}) : std::nullopt;
}

void write(Json& record, const char* key, const std::optional<Player::ParadeLaunch>& launch) {
    Json& saved = record[key] = Json::object();
    if (launch) saved = {{"x", launch->cell.x}, {"y", launch->cell.y}, {"dir", launch->direction}};
}
void read(const SavedRecord& record, const char* key, std::optional<Player::ParadeLaunch>& launch) {
    const SavedRecord saved = record.at(key);
    Player::ParadeLaunch last;
    const bool isWhole =
        saved.read("x", last.cell.x) && saved.read("y", last.cell.y) && saved.read("dir", last.direction);
    const bool isWay = last.direction >= 1 && last.direction <= 4;
    launch = isWhole && isWay ? std::optional(last) : std::nullopt;
}

void write(Json& record, const char* key, const Player::AppRateInfo& info) {
    Json& saved = record[key] = Json::object();
    write(saved, "lastDismissedRateTimestamp", info.lastDismissedRateTimestamp);
    if (info.dismissedRateCount > 0) saved["dismissedRateCount"] = info.dismissedRateCount;
    if (info.hasRated) saved["hasRated"] = true;
}
void read(const SavedRecord& record, const char* key, Player::AppRateInfo& info) {
    const SavedRecord saved = record.at(key);
    info = {};
    saved.read("lastDismissedRateTimestamp", info.lastDismissedRateTimestamp);
    saved.read("dismissedRateCount", info.dismissedRateCount);
    saved.read("hasRated", info.hasRated);
}

}  // namespace

template <class Self, class Visit>
void Player::eachMember(Self& player, const Visit& visit) {
    Wallet::eachMember(player._wallet, visit);
    Crew::eachMember(player._crew, visit);
    LevelUps::eachMember(player._levelUps, visit);
    Scores::eachMember(player._scores, visit);
    Persona::eachMember(player._persona, visit);
    Memberships::eachMember(player._memberships, visit);
    FriendMarks::eachMember(player._friendMarks, visit);
    visit("timeAdjustment", player._timeAdjustment);
    visit("experience", player._experience);
    visit("stamina", player._stamina);
    visit("maxStamina", player._maxStamina);
    visit("staminaTimer", player._staminaTimer);
    visit("sectionInventory", player._sectionInventory);
    visit("settings", player._settings);
    visit("friendManager", player._friendManager);
    visit("missionData", player._missionData);
    visit("hasVisitedFriend", player._hasVisitedFriend);
    visit("firstTimeChatSquareOpen", player._firstTimeChatSquareOpen);
    visit("completedFTUETasks", player._completedFTUETasks);
    visit("techTree", player._techTree);
    visit("iapVenueBoost", player._venueBoost.multiplier);
    visit("iapVenueBoostTime", player._venueBoost.endTime);
    visit("permanentTriggers", player._permanentTriggers);
    visit("timeSinceLogin", player._timeSinceLogin);
    visit("firstTimeKeysGiven", player._firstTimeKeysGiven);
    visit("redeemedCodes", player._redeemedCodes);
    visit("actionState", player._actionState);
    visit("dailyReward", player._dailyReward);
    visit("lastParadeLaunch", player._lastParadeLaunch);
    visit("appRateInfo", player._appRateInfo);
}

Json Player::serialize() const {
    Json record = Json::object();
    eachMember(*this, [&record](const char* key, const auto& member) { write(record, key, member); });
    record["timeAdjustment"] = gameClock().getAdjustment();
    return record;
}

void Player::deserialize(const SavedRecord& record) {
    // What a record lacks is as in a new player, but for these.
    _stamina = _maxStamina = 0;
    _persona.setMood("mood_1");
    eachMember(*this, [&record](const char* key, auto& member) { read(record, key, member); });

    if (quarlo::host().unlocked) {
        _permanentTriggers = {FINAL_PERMANENT_TRIGGERS().begin(), FINAL_PERMANENT_TRIGGERS().end()};
    }
    repair();
    _levelUps.repair(record.has("rewardedLevel") ? LevelUps::Rewards::known : LevelUps::Rewards::unknown);
    if (_firstTimeKeysGiven != true) {
        for (const KeyRecord& key : tables().keys) {
            _wallet.addKey(key.id, static_cast<int>(tables().misc.startingKeyAmount));
        }
        _firstTimeKeysGiven = true;
    }
}

/// A record may come from anywhere: without this a single number could make the game unplayable.
void Player::repair() {
    constexpr int most = 1'000'000;
    _wallet.repair(most);
    _crew.repair(most);
    // At least what a new player has: without a parade nobody gets any further.
    _maxStamina = std::clamp(_maxStamina, Player()._maxStamina, most);
    _stamina = std::clamp(_stamina, 0, most);
    _staminaTimer = std::max(_staminaTimer, 0.0);
    _venueBoost.multiplier = std::max(_venueBoost.multiplier, 1.0);
    if (!_missionData.is_object()) _missionData = Json::object();
}

}  // namespace vandrel
