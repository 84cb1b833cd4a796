#pragma once

#include "quarlo/map/Cell.h"
#include "quarlo/serialization/Saved.h"
#include "vandrel/game/player/ActionState.h"
#include "vandrel/game/player/Crew.h"
#include "vandrel/game/player/LevelUps.h"
#include "vandrel/game/player/Scores.h"
#include "vandrel/game/player/SectionInventory.h"
#include "vandrel/game/player/Settings.h"
#include "vandrel/game/player/TechTree.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/game/player/people/FriendMarks.h"
#include "vandrel/game/player/people/Memberships.h"
#include "vandrel/game/player/people/Persona.h"

#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace vandrel {

/// The player of this device: what they own, what they may do, who they are. Friends download the record to
/// show them in their own game, so its keys never change.
///
/// Its parts have headers of their own, for those who need no more: `wallet()`, `crew()`, `levelUps()`,
/// `playerScores()`, `persona()`, `memberships()` and `friendMarks()`. `currentPlayer.h` answers what most
/// rules ask.
class Player : public quarlo::Saved {
public:
    static constexpr const char* kClassName = "vandrel.game.player.Player";
    /// The triggers that are set once the tutorial is over, which hands them out one by one.
    static const std::map<std::string, pelk::Json>& FINAL_PERMANENT_TRIGGERS();

    Player();

    // Codes that bring presents.

    void noteTypedCode(const std::string& code);
    /// false for one that nobody has typed here, and for one that has been paid.
    [[nodiscard]] bool mayRedeemCode(const std::string& code) const;
    void redeemCode(const std::string& code);

    // Stamina: a parade takes a point, time gives it back.

    [[nodiscard]] int getStamina() const { return _stamina; }
    [[nodiscard]] int getMaxStamina() const { return _maxStamina; }
    [[nodiscard]] bool isStaminaFull() const { return _stamina >= _maxStamina; }
    void useStamina();
    void addStamina(int amount);
    void fillStamina();
    enum class Refill { nextPoint, allPoints };
    [[nodiscard]] double timeTillStaminaRefill(Refill refill = Refill::nextPoint) const;
    [[nodiscard]] double getStaminaRefillTime() const { return _staminaRefillTime; }

    // Time.

    /// A bought factor on what all venues earn, until a game time.
    struct VenueBoost {
        double multiplier = 1;
        double endTime = 0;
    };
    void setIAPVenueBoost(double multiplier, double endTime);
    [[nodiscard]] VenueBoost getIAPVenueBoost() const { return _venueBoost; }
    void shiftIAPVenueBoost(double seconds) { _venueBoost.endTime += seconds; }
    void validateVenueIAPBoost();

    /// `advance`: the time was spent away.
    enum class Passing { live, advance };
    void update(double seconds, Passing passing = Passing::live);

    // What belongs to the player.

    [[nodiscard]] Wallet& getWallet() { return _wallet; }
    [[nodiscard]] Crew& getCrew() { return _crew; }
    [[nodiscard]] LevelUps& getLevelUps() { return _levelUps; }
    [[nodiscard]] Scores& getScores() { return _scores; }
    [[nodiscard]] Persona& getPersona() { return _persona; }
    [[nodiscard]] Memberships& getMemberships() { return _memberships; }
    [[nodiscard]] FriendMarks& getFriendMarks() { return _friendMarks; }
    [[nodiscard]] SectionInventory& getSectionInventory() { return *_sectionInventory; }
    [[nodiscard]] Settings& getSettings() { return *_settings; }
    [[nodiscard]] FriendManager& getFriendManager() { return *_friendManager; }
    [[nodiscard]] TechTree& getTechTree() { return *_techTree; }

    // Permanent triggers: named marks that unlock buttons and rules, see `PermanentTriggers`.

    void setPermanentTrigger(const std::string& name, pelk::Json value = true);
    /// Whether it is set to something else than false.
    [[nodiscard]] bool getPermanentTrigger(std::string_view name) const;
    /// Nothing when it holds no number.
    [[nodiscard]] std::optional<double> getPermanentTriggerNumber(std::string_view name) const;
    /// Sets those of the tutorial's last step; for a loaded city whose tutorial is done. Nobody hears of it.
    void verifyStepEightPermanentTriggers();

    // The open screen.

    void setActionState(std::optional<std::string> state = {}, pelk::Json info = {});
    [[nodiscard]] const ActionState& getActionState() const { return _actionState; }

    // In a friend's city.

    [[nodiscard]] bool isGuesting() const { return _guestId.has_value(); }
    void setGuesting(std::optional<std::string> friendId) { _guestId = std::move(friendId); }
    [[nodiscard]] const std::optional<std::string>& getGuestId() const { return _guestId; }

    // What daily rewards, parades, missions and the tutorial remember here.

    /// A day of the device's calendar, counted from 1.
    struct Day {
        int year = 0, dayOfYear = 0;

        friend bool operator==(Day, Day) = default;
    };
    struct DailyReward {
        int reward = 0;  ///< the day number last claimed
        Day currentTime, nextTime;
    };
    /// Nothing before the first load with a server.
    [[nodiscard]] const std::optional<DailyReward>& getDailyReward() const { return _dailyReward; }
    void setDailyReward(int reward, double time);

    struct ParadeLaunch {
        quarlo::Cell cell;
        int direction = 1;
    };
    void setLastParadeLaunch(quarlo::Cell cell, int direction) { _lastParadeLaunch = {cell, direction}; }
    [[nodiscard]] const std::optional<ParadeLaunch>& getLastParadeLaunch() const { return _lastParadeLaunch; }
    /// By city: {`mission_index`, `progress`}. Its controller changes it in place.
    [[nodiscard]] pelk::Json& getMissionData() { return _missionData; }
    void markFTUETaskAsCompleted(const std::string& task) { _completedFTUETasks[task] = true; }
    [[nodiscard]] bool hasCompletedFTUETask(const std::string& task) const;

    struct AppRateInfo {
        std::optional<double> lastDismissedRateTimestamp;
        int dismissedRateCount = 0;
        bool hasRated = false;
    };
    [[nodiscard]] const AppRateInfo& getAppRateInfo() const { return _appRateInfo; }
    void denyAppRate();
    void hasRated() { _appRateInfo.hasRated = true; }

    /// Becomes the current player.
    void setup();
    /// Another one takes the place.
    void destroy();

    [[nodiscard]] std::string_view className() const override { return kClassName; }
    [[nodiscard]] pelk::Json serialize() const override;
    void deserialize(const quarlo::SavedRecord& record) override;

private:
    /// The plain members of the record, for reading and writing alike.
    template <class Self, class Visit>
    static void eachMember(Self& player, const Visit& visit);

    void repair();

    Wallet _wallet;
    Crew _crew;
    LevelUps _levelUps;
    Scores _scores;
    Persona _persona;
    Memberships _memberships;
    FriendMarks _friendMarks;

    double _experience = 0;
    int _stamina = 3, _maxStamina = 3;
    double _staminaTimer = 0;
    double _staminaRefillTime;
    std::optional<bool> _firstTimeKeysGiven;
    std::vector<std::string> _redeemedCodes;
    std::set<std::string> _typedCodes;  ///< not saved: whoever lost the answer types it again
    VenueBoost _venueBoost;

    // Never null.
    std::shared_ptr<SectionInventory> _sectionInventory;
    std::shared_ptr<Settings> _settings;
    std::shared_ptr<FriendManager> _friendManager;
    std::shared_ptr<TechTree> _techTree;

    std::map<std::string, pelk::Json, std::less<>> _permanentTriggers;
    ActionState _actionState;

    std::map<std::string, bool> _completedFTUETasks;
    std::optional<DailyReward> _dailyReward;
    std::optional<ParadeLaunch> _lastParadeLaunch;
    pelk::Json _missionData = pelk::Json::object();
    AppRateInfo _appRateInfo;
    bool _hasVisitedFriend = false, _firstTimeChatSquareOpen = true;
    double _timeAdjustment = 0;  ///< of the device that saved the record
    double _timeSinceLogin = 0;

    // Not saved.
    std::optional<std::string> _guestId;
};

/// The current player. A load may bring another one.
[[nodiscard]] Player& getPlayer();

}  // namespace vandrel
