#pragma once

#include "quarlo/events/Event.h"
#include "quarlo/map/Cell.h"
#include "quarlo/serialization/Saved.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/player/FriendManager.h"
#include "vandrel/game/player/SectionInventory.h"
#include "vandrel/game/player/Settings.h"
#include "vandrel/game/player/TechTree.h"

#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace vandrel {

struct ReceivedCoins {
    static constexpr const char* name = "receivedCoins";
    double amount;
    std::optional<double> experienceScale;
    std::shared_ptr<quarlo::Object> source;  ///< the float, venue or pickup that earned them; or nullptr
    [[nodiscard]] quarlo::EventArgument argument() const { return amount; }
};
struct ReceivedPremium {
    static constexpr const char* name = "receivedPremium";
    double amount;
    std::shared_ptr<quarlo::Object> source;
    [[nodiscard]] quarlo::EventArgument argument() const { return amount; }
};

/// The player of this device: what they own, what they may do, who they are. Friends download the record to
/// show them in their own game, so its keys never change.
///
/// Whoever takes something asks first: `hasCoins` before `payCoins`, or both through `withCoins`.
class Player : public quarlo::Saved {
public:
    static constexpr const char* kClassName = "vandrel.game.player.Player";
    struct EVENTS {
        static constexpr const char* NoBuilders = "noBuilders";
        static constexpr const char* GatherInterests = "gather_interests";
        static constexpr const char* ClosedLevelupPopup = "closedLevelupPopup";
    };
    /// What a new player gets until the tutorial hands the triggers out one by one.
    static const std::map<std::string, pelk::Json>& FINAL_PERMANENT_TRIGGERS();

    Player();

    // Coins, and gems: the premium currency.

    [[nodiscard]] double getCoins() const { return _coins; }
    [[nodiscard]] bool hasCoins(double amount) const { return amount <= _coins; }
    /// `source`: the float, venue or pickup that earned them.
    void addCoins(double amount, std::optional<double> experienceScale = {},
                  std::shared_ptr<quarlo::Object> source = nullptr);
    enum class PaySound { purchase, none };
    void payCoins(double amount, PaySound sound = PaySound::purchase);
    [[nodiscard]] double getPremium() const { return _premium; }
    [[nodiscard]] bool hasPremium(double amount) const { return amount <= _premium; }
    void addPremium(double amount, std::shared_ptr<quarlo::Object> source = nullptr);
    void payPremium(double amount);
    /// Gems bought for money. False when this purchase was received before: then nothing changes.
    bool receivePurchase(const std::string& transactionId, double gems);
    void noteTypedCode(const std::string& code);
    /// false for one that nobody has typed here, and for one that has been paid.
    [[nodiscard]] bool redeemCode(const std::string& code);
    /// The gems for so many coins, a whole number.
    [[nodiscard]] double convertCoinsToPremium(double coins) const;
    /// How much dearer coins are at this level.
    [[nodiscard]] double getCoinsRatioByLevel() const;
    /// The gems that skip so many seconds of waiting. Whoever asks for them rounds up.
    [[nodiscard]] double convertTimeToPremium(double seconds) const;

    // Stamina: a parade takes a point, time gives it back.

    [[nodiscard]] int getStamina() const { return _stamina; }
    [[nodiscard]] int getMaxStamina() const { return _maxStamina; }
    void useStamina();
    void addStamina(int amount);
    void fillStamina();
    enum class Refill { nextPoint, allPoints };
    [[nodiscard]] double timeTillStaminaRefill(Refill refill = Refill::nextPoint) const;
    [[nodiscard]] double getStaminaRefillTime() const { return _staminaRefillTime; }

    // Builders.

    struct Builders {
        int free = 0, total = 0;
    };
    [[nodiscard]] Builders getBuilders() const { return _builders; }
    [[nodiscard]] bool canUseBuilders() const { return _builders.free > 0; }
    void reserveBuilder();
    void releaseBuilder();
    void increaseBuilderCap();
    /// After a load: so many constructions are under way.
    void setBusyBuilders(int busy);

    // Keys by their kind, level, city score.

    void addKey(const std::string& kind, int count = 1);
    /// The live table: the float shop takes keys out of it.
    [[nodiscard]] std::map<std::string, int>& getKeys() { return _keys; }
    [[nodiscard]] int getLevel() const { return _level; }
    /// The newest chapter's mission is won. The reward comes with the popup.
    void advanceLevel();
    void queueParadeFinishedPopup(double score, int level);
    /// Shows what is queued, or tells that nothing covers the city: "screenFreed".
    void dequeueLevelupPopup();
    [[nodiscard]] double getCoinsRewardForLevelUp(int level) const;
    [[nodiscard]] double getTrueExperience() const { return _experience; }
    void addCityScore(double score) { _cityScore += score; }
    [[nodiscard]] double getCityScore() const { return _cityScore; }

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

    // What belongs to the player. Never null.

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

    // The open screen, which a restart opens again: one of `ActionStates`, and what it needs.

    struct ActionState {
        std::optional<std::string> state;
        pelk::Json info;
    };
    void setActionState(std::optional<std::string> state = {}, pelk::Json info = {});
    [[nodiscard]] const ActionState& getActionState() const { return _actionState; }

    // In a friend's city.

    [[nodiscard]] bool isGuesting() const { return _guestId.has_value(); }
    void setGuesting(std::optional<std::string> friendId) { _guestId = std::move(friendId); }
    [[nodiscard]] const std::optional<std::string>& getGuestId() const { return _guestId; }

    // Friends.

    struct GuestParade {
        bool allowed = true;
        std::optional<double> secondsLeft;  ///< nothing before the first one
    };
    [[nodiscard]] GuestParade canLaunchGuestParade(const std::string& friendId) const;
    void setGuestParadeTime(const std::string& friendId);
    [[nodiscard]] bool canRequestParade(const std::string& friendId) const;
    void setRequestParadeTime(const std::string& friendId);
    void markPlayerAsInvited(const std::string& friendId) { _invitedFriends[friendId] = true; }
    [[nodiscard]] bool wasPlayerInvited(const std::string& friendId) const;
    /// Whether somebody who was invited has answered the quiz for the first time. Only that may be paid.
    [[nodiscard]] bool receiveQuizReply(const std::string& friendId);
    /// What other players have sent and is dealt with, by the server's ids, until the server knows it.
    [[nodiscard]] std::vector<std::string>& getHandledNotes() { return _handledNotes; }
    void setFriendsFilterOption(const std::string& option, bool on) { _friendsFilterSettings[option] = on; }
    [[nodiscard]] bool getFriendsFilterOption(const std::string& option) const;

    // Clubs, by their ids; the server tells them after every load.

    struct ClubMembership {
        std::optional<std::string> owner;  ///< for a club that the player founded
    };
    [[nodiscard]] std::map<std::string, ClubMembership>& getClubs() { return _clubs; }
    [[nodiscard]] bool isInClub(const std::string& clubId) const { return _clubs.contains(clubId); }
    void addClub(const std::string& clubId) { _clubs[clubId] = {}; }
    void setLastClubPaymentTimestamp(const std::string& clubId, std::optional<double> time);
    [[nodiscard]] std::optional<double> getLastClubPaymentTimestamp(const std::string& clubId) const;

    // Scores of the player and the friends, as the server last told them.

    struct ChapterScore {
        int level = 0;
        double score = 0;
    };
    struct UserScore {
        std::string user;
        double score = 0;
    };
    void updateScores(const std::map<std::string, std::vector<ChapterScore>>& scoresByUser);
    /// The highest first.
    [[nodiscard]] std::vector<UserScore> getAllScoresForLevel(int level) const;

    // Who the player is.

    struct GeoLocation {
        double latitude = 0, longitude = 0;
    };
    static const std::set<std::string>& GENDERS();  ///< "female", "male", "their"
    /// What is absent stays as it is.
    void setData(std::optional<std::string> name, std::optional<std::string> gender,
                 std::optional<GeoLocation> location);
    [[nodiscard]] const std::optional<std::string>& getName() const { return _name; }
    void setGender(const std::string& gender);
    [[nodiscard]] const std::optional<std::string>& getGender() const { return _gender; }
    void setLocation(GeoLocation location);
    [[nodiscard]] const std::optional<GeoLocation>& getLocation() const { return _location; }
    void setStatus(std::string status) { _status = std::move(status); }
    [[nodiscard]] const std::string& getStatus() const { return _status; }
    void setMood(std::string mood) { _mood = std::move(mood); }
    [[nodiscard]] const std::string& getMood() const { return _mood; }

    void setAvatarConfigPart(const std::string& part, const std::string& item) { _avatar.parts[part] = item; }
    void setAvatarColorConfig(const std::string& part, int color) { _avatar.colors[part] = color; }
    [[nodiscard]] AvatarConfig& getAvatarConfig() { return _avatar; }
    void setAvatarConfig(AvatarConfig avatar) { _avatar = std::move(avatar); }
    void unlockPart(const std::string& item) { _unlockedParts[item] = true; }
    /// Bought, or free anyway.
    [[nodiscard]] bool isPartUnlocked(const std::string& item) const;

    void setSocialInfo(const std::string& network, SocialInfo info) {
        _socialInfo[network] = std::move(info);
    }
    [[nodiscard]] const std::map<std::string, SocialInfo>& getSocialInfo() const { return _socialInfo; }
    void setLevelUpSharing(bool share) { _shareLevelUp = share; }
    [[nodiscard]] bool getLevelUpSharing() const { return _shareLevelUp; }
    void setParadeSharing(bool share) { _shareParade = share; }
    [[nodiscard]] bool getParadeSharing() const { return _shareParade; }

    // What others keep with the player.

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

    [[nodiscard]] double getLastChatTimestamp() const { return _lastChatTimestamp; }
    void setLastChatTimestamp(double time) { _lastChatTimestamp = time; }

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

    // The game's clock.

    /// Makes the clock show the server's time from now on.
    void setTimeAdjustment(double serverTime);
    [[nodiscard]] double getTimeSinceLogin() const { return _timeSinceLogin; }

    /// Becomes the current player.
    void setup();

    [[nodiscard]] std::string_view className() const override { return kClassName; }
    [[nodiscard]] pelk::Json serialize() const override;
    void deserialize(const quarlo::SavedRecord& record) override;

private:
    /// The plain members of the record, for reading and writing alike.
    template <class Self, class Visit>
    static void eachMember(Self& player, const Visit& visit);

    void changeCoins(double difference);
    void changePremium(double difference);
    void repair();
    void showLevelUp();
    void payLevelReward(int level);

    double _coins, _premium;
    Builders _builders;
    double _experience = 0;
    int _level = 1;
    int _rewardedLevel = 1;  ///< the last one whose coins were paid
    double _cityScore = 0;
    int _stamina = 3, _maxStamina = 3;
    double _staminaTimer = 0;
    double _staminaRefillTime;
    std::map<std::string, int> _keys;
    std::optional<bool> _firstTimeKeysGiven;
    std::vector<std::string> _receivedPurchases;   ///< the latest, by the store's ids
    std::map<std::string, double> _purchasedGems;  ///< that each of them brought
    std::vector<std::string> _redeemedCodes;
    std::set<std::string> _typedCodes;  ///< not saved: whoever lost the answer types it again
    VenueBoost _venueBoost;

    std::shared_ptr<SectionInventory> _sectionInventory;
    std::shared_ptr<Settings> _settings;
    std::shared_ptr<FriendManager> _friendManager;
    std::shared_ptr<TechTree> _techTree;

    std::map<std::string, pelk::Json, std::less<>> _permanentTriggers;
    ActionState _actionState;

    std::optional<std::string> _name, _gender, _imageUrl;
    std::optional<GeoLocation> _location;
    std::string _status, _mood = "mood_default";
    AvatarConfig _avatar;
    std::map<std::string, bool> _unlockedParts;
    std::map<std::string, SocialInfo> _socialInfo;
    bool _shareLevelUp = false, _shareParade = false;

    std::map<std::string, double> _paradeTimestamps, _requestParadeTimestamps, _clubPaymentTimestamps;
    std::map<std::string, bool> _invitedFriends, _friendsFilterSettings, _completedFTUETasks;
    std::map<std::string, bool> _quizReplies;
    std::vector<std::string> _handledNotes;
    std::optional<DailyReward> _dailyReward;
    double _lastChatTimestamp;
    std::optional<ParadeLaunch> _lastParadeLaunch;
    pelk::Json _missionData = pelk::Json::object();
    AppRateInfo _appRateInfo;
    bool _hasVisitedFriend = false, _firstTimeChatSquareOpen = true;
    double _timeAdjustment = 0, _timeSinceLogin = 0;

    // Not saved.
    std::optional<std::string> _guestId;
    std::map<std::string, ClubMembership> _clubs;
    std::map<std::string, std::map<int, double>> _scores;
    struct {
        bool isQueued = false;
        bool isPending = false;    ///< shows in a moment
        std::optional<int> level;  ///< the current one when absent
        double score = 0;
        bool paradeFinished = false;
    } _levelUp;
};

/// The current one. A load may replace it.
[[nodiscard]] Player& player();

}  // namespace vandrel
