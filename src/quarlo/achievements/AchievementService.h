#pragma once

#include "quarlo/achievements/Achievement.h"
#include "quarlo/achievements/QuestKinds.h"
#include "quarlo/base/GameLoop.h"
#include "quarlo/events/Events.h"
#include "quarlo/serialization/Saved.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace quarlo {

/// A quest's last level was claimed. The next quest is already there.
struct CompletedAchievement {
    static constexpr const char* name = "completed_achievement";
    std::shared_ptr<Achievement> quest;
};

struct QuestTable {
    /// So many quests are given at once.
    std::size_t maxQuests = 3;
    /// After so many seconds free places are filled again; without it only when a quest is claimed, and with
    /// the events named below.
    std::optional<double> checkQuestsTimer{};
    std::vector<std::string> checkQuestsEvents{};
    /// Quests that a new player has already done.
    std::vector<std::string> completed{};
    std::vector<QuestRecord> quests{};
};

/// Gives the player quests and lets them hear what happens in the game. A few are current; when one is
/// claimed, the next takes its place.
///
/// Beside the quests there are achievements. They are added while the game runs, and all of them hear it all.
class AchievementService : public Saved, public EventHandler {
public:
    static constexpr const char* kClassName = "quarlo.events.AchievementService";

    AchievementService();
    ~AchievementService() override;

    /// What quests can be made of. Fill them before the first `initConfig`.
    AchievementTaskFactory tasks;
    AchievementRequirementFactory requirements;
    AchievementRewardFactory rewards;
    /// Neither registered nor begun. nullptr when a task can't be made; the log says why.
    [[nodiscard]] std::shared_ptr<Achievement> createAchievement(const QuestRecord& record) const;

    // A load calls these, in this order: `stop`, `initConfig`, `deserialize`, `start`.

    /// Quests hear nothing from now on.
    void stop();
    /// All quests begin anew.
    void initConfig(const QuestTable& table);
    /// The city stands: the current quests go on, and free places are filled.
    void start();
    /// Ends all quests and forgets them: what they hold may be about to go.
    void clear();
    /// While a friend's city is visited, loads leave the quests alone.
    void ignoreDeserialization(bool ignore);

    using Quests = std::map<std::string, std::shared_ptr<Achievement>>;
    [[nodiscard]] const Quests& getQuests() const { return _quests; }
    [[nodiscard]] std::shared_ptr<Achievement> getQuest(const std::string& id) const;
    /// The quests as the player sees them, from the first place on.
    [[nodiscard]] const std::vector<std::string>& getCurrentQuestIds() const { return _currentQuests; }
    /// Fills free places, the most important quests first.
    void fillQuests();
    /// Whether a quest waits for the player to take its reward.
    [[nodiscard]] bool hasClaimableQuest() const;
    [[nodiscard]] bool isQuestCompleted(const std::string& id) const { return _completedQuests.contains(id); }
    [[nodiscard]] const std::map<std::string, bool>& getCompletedQuests() const { return _completedQuests; }

    enum class Begin { now, later };
    void addAchievement(const std::shared_ptr<Achievement>& achievement, Begin begin = Begin::now);
    void removeAchievement(const std::string& id);
    [[nodiscard]] const Quests& getAchievements() const { return *_achievements; }
    [[nodiscard]] std::shared_ptr<Achievement> getAchievement(const std::string& id) const;
    [[nodiscard]] const std::map<std::string, bool>& getCompletedAchievements() const {
        return _completedAchievements;
    }

    /// Whether a quest can't be claimed for now, although its task is done.
    std::function<bool(const Achievement& quest)> isHeldBack = [](const Achievement&) { return false; };
    /// Called by the quest, after it has paid.
    void setClaimed(Achievement& achievement);

    /// Tells all that are under way.
    void onGameLoaded();

    void handleEvent(const Event& event) override;
    [[nodiscard]] std::string_view className() const override { return kClassName; }
    [[nodiscard]] Json serialize() const override;
    void deserialize(const SavedRecord& record) override;

private:
    void startCurrentQuests();
    void abortQuests();
    void insert(const std::shared_ptr<Achievement>& quest);
    /// Neither given to the player yet nor done.
    [[nodiscard]] bool isWaiting(const std::string& id) const;

    /// The quests, to be changed. An event that is just being delivered goes on with the map that it began
    /// with.
    [[nodiscard]] Quests& changeAchievements();

    Quests _quests;
    std::shared_ptr<Quests> _achievements = std::make_shared<Quests>();  // never null
    std::vector<std::string> _currentQuests;
    std::map<std::string, bool> _completedQuests, _completedAchievements;
    std::size_t _maxQuests = 3;
    std::optional<double> _checkQuestsTimer;
    std::vector<std::string> _checkQuestsEvents;
    GameLoop _checkQuestsLoop;
    /// The place that the last claimed quest has left.
    std::optional<std::size_t> _lastRemoval;
    bool _ignoreDeserialization = false;
};

/// The quests' service; one exists at a time.
[[nodiscard]] AchievementService& achievementService();

}  // namespace quarlo
