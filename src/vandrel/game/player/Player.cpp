#include "vandrel/game/player/Player.h"

#include "pelk/base/contains.h"
#include "pelk/base/findValue.h"
#include "pelk/base/guard.h"
#include "quarlo/base/strings.h"
#include "quarlo/device/Host.h"
#include "quarlo/events/Events.h"
#include "quarlo/log/Logger.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/dailyReward.h"
#include "vandrel/game/player/prices.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

using pelk::Json;

constinit const quarlo::Logger playerLog(Player::kClassName);

}  // namespace

Player::Player()
    : _staminaRefillTime(tables().parade.refreshTime),
      _sectionInventory(std::make_shared<SectionInventory>()),
      _settings(std::make_shared<Settings>()),
      _friendManager(std::make_shared<FriendManager>()),
      _techTree(std::make_shared<TechTree>()) {}

void Player::setup() {
    gameClock().setSavedAdjustment(_timeAdjustment);
    _techTree->registerEvents();
    _scores.sendUnsent();
}

void Player::destroy() { quarlo::events().removeEventHandler(*_techTree); }

// Codes

void Player::noteTypedCode(const std::string& code) { _typedCodes.insert(quarlo::toLower(code)); }

bool Player::mayRedeemCode(const std::string& code) const {
    const std::string known = quarlo::toLower(code);
    return _typedCodes.contains(known) && !pelk::contains(_redeemedCodes, known);
}

void Player::redeemCode(const std::string& code) { _redeemedCodes.push_back(quarlo::toLower(code)); }

// Stamina

void Player::useStamina() {
    if (quarlo::host().unlocked) return;
    if (!pelk::expect(_stamina > 0, "no stamina is left to use")) return;
    addStamina(-1);
}

void Player::addStamina(int amount) {
    _stamina = std::clamp(_stamina + std::clamp(amount, -_maxStamina, _maxStamina), 0, _maxStamina);
    gameLoops().refreshUI();
}

void Player::fillStamina() { addStamina(_maxStamina - _stamina); }

double Player::timeTillStaminaRefill(Refill refill) const {
    if (_stamina >= _maxStamina) return 0;
    const int pointsAfterNext = refill == Refill::allPoints ? _maxStamina - _stamina - 1 : 0;
    return _staminaRefillTime - _staminaTimer + pointsAfterNext * _staminaRefillTime;
}

// Time

void Player::setIAPVenueBoost(double multiplier, double endTime) {
    _venueBoost = {multiplier, endTime};
    gameLoops().refreshUI();
}

void Player::validateVenueIAPBoost() {
    if (_venueBoost.multiplier <= 1 || gameClock().getTime() < _venueBoost.endTime) return;
    _venueBoost.multiplier = 1;
    gameLoops().refreshUI();
}

void Player::update(double seconds, Passing passing) {
    const Stamina stamina = refilled({_stamina, _staminaTimer}, _maxStamina, _staminaRefillTime, seconds);
    _stamina = stamina.points;
    _staminaTimer = stamina.timer;
    _sectionInventory->update(seconds);
    if (passing == Passing::advance) return;

    validateVenueIAPBoost();
    _timeSinceLogin += seconds;
    gameClock().updateServerTime(seconds);
}

// Triggers

const std::map<std::string, Json>& Player::FINAL_PERMANENT_TRIGGERS() {
    static const std::map<std::string, Json> triggers = [] {
        std::map<std::string, Json> all;
        using Name = PermanentTriggers;
        for (const char* name : {Name::SHOW_BOOK_BTN,
                                 Name::USE_FLOTILLA_FUN,
                                 Name::CAN_SPAWN_KEYS,
                                 Name::CAN_SPAWN_POWERUPS,
                                 Name::USE_FULL_PARADE_SPEED,
                                 Name::CAN_SPAWN_CROWDS,
                                 Name::MANUAL_FINISH_CONSTRUCTION,
                                 Name::FULL_FLOTILLA_CONSTRUCTION_TIME,
                                 Name::CAN_GIVE_DAILY_REWARD,
                                 Name::CAN_MOVE_SCROLLER,
                                 Name::CAN_CREATE_ROADBLOCKS,
                                 Name::CAN_CHANGE_PARADE_START,
                                 Name::CAN_SHOW_QUIZ,
                                 Name::CAN_BUY_CLOTHING,
                                 Name::CAN_SHARE_PARADE_RESULT,
                                 Name::CAN_SHOW_DYNAMIC_FTUE_CASES,
                                 Name::SHOW_PARADE_BTN,
                                 Name::SHOW_QUESTS_BTN,
                                 Name::SHOW_PREMIUM_AND_WORKERS,
                                 Name::CAN_USE_ENERGY,
                                 Name::SHOW_ENERGY,
                                 Name::SHOW_MOOD_BTN,
                                 Name::SHOW_FRIENDS_BTN,
                                 Name::CAN_HAVE_PARADE_MISSIONS,
                                 Name::CHAT_SQUARE_OPENED,
                                 Name::CAN_DISPLAY_FB_LOGIN_POPUP,
                                 Name::ALLOW_GO_TO_SHOP,
                                 Name::INSTANT_LEVELUP_POPUP,
                                 Name::CAN_DEMOLISH,
                                 Name::INSTANT_RESIDENT_SELECTION,
                                 Name::SMALL_FUN_PARTICLES,
                                 Name::HIGHLIGHT_CHAT_SQUARE,
                                 Name::FTUE_PARADE_MISSION_FINISHED,
                                 Name::UPDATE_FLOTILLA_ORDER,
                                 Name::CAN_EXPLAIN_FLOTILLA_START,
                                 Name::CAN_MOVE_FLOTILLAS_TO_INV}) {
            all[name] = true;
        }
        all[Name::FORCE_OPEN_FRIENDSLIST] = false;
        all[Name::USE_FULL_CONSTRUCTION_TIME] = 1;
        return all;
    }();
    return triggers;
}

void Player::setPermanentTrigger(const std::string& name, Json value) {
    playerLog.x("set permanent trigger of", name);
    _permanentTriggers[name] = value;
    quarlo::events().fire(UpdatedPermanentTrigger{name, std::move(value)});
}

bool Player::getPermanentTrigger(std::string_view name) const {
    const auto trigger = pelk::findValue(_permanentTriggers, name);
    return trigger && !trigger->is_null() && *trigger != false;
}

std::optional<double> Player::getPermanentTriggerNumber(std::string_view name) const {
    const auto trigger = pelk::findValue(_permanentTriggers, name);
    return trigger ? pelk::asNumber(*trigger) : std::nullopt;
}

void Player::verifyStepEightPermanentTriggers() {
    constexpr const char* FTUE_STEP_8_PERMANENT_TRIGGERS[] = {
        PermanentTriggers::CAN_HAVE_PARADE_MISSIONS, PermanentTriggers::CAN_USE_ENERGY,
        PermanentTriggers::SHOW_ENERGY, PermanentTriggers::FTUE_PARADE_MISSION_FINISHED};
    for (const char* name : FTUE_STEP_8_PERMANENT_TRIGGERS) _permanentTriggers[name] = true;
}

void Player::setActionState(std::optional<std::string> state, Json info) {
    _actionState = {std::move(state), std::move(info)};
}

// What others keep here

void Player::setDailyReward(int reward, double time) { _dailyReward = {reward, dayOf(time), dayOf(time, 1)}; }

bool Player::hasCompletedFTUETask(const std::string& task) const {
    return pelk::findValue(_completedFTUETasks, task).value_or(false);
}

void Player::denyAppRate() {
    _appRateInfo.lastDismissedRateTimestamp = gameClock().getTime();
    ++_appRateInfo.dismissedRateCount;
}

// For those who ask no more

bool hasTrigger(std::string_view name) { return getPlayer().getPermanentTrigger(name); }
int playerLevel() { return levelUps().getLevel(); }
bool hasCompletedFTUETask(const std::string& task) { return getPlayer().hasCompletedFTUETask(task); }
bool isGuesting() { return getPlayer().isGuesting(); }
const std::optional<std::string>& guestId() { return getPlayer().getGuestId(); }
FriendManager& friendManager() { return getPlayer().getFriendManager(); }
TechTree& techTree() { return getPlayer().getTechTree(); }
SectionInventory& sectionInventory() { return getPlayer().getSectionInventory(); }
Settings& playerSettings() { return getPlayer().getSettings(); }

Wallet& wallet() { return getPlayer().getWallet(); }
Crew& crew() { return getPlayer().getCrew(); }
LevelUps& levelUps() { return getPlayer().getLevelUps(); }
Scores& playerScores() { return getPlayer().getScores(); }
Persona& persona() { return getPlayer().getPersona(); }
Memberships& memberships() { return getPlayer().getMemberships(); }
FriendMarks& friendMarks() { return getPlayer().getFriendMarks(); }

const ActionState& actionState() { return getPlayer().getActionState(); }
void setActionState(std::optional<std::string> state, Json info) {
    getPlayer().setActionState(std::move(state), std::move(info));
}

}  // namespace vandrel
