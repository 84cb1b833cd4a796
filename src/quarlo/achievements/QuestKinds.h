#pragma once

#include "pelk/base/Json.h"
#include "quarlo/achievements/AchievementTask.h"

#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

namespace quarlo {

/// When a quest can be given to the player.
class AchievementRequirement {
public:
    virtual ~AchievementRequirement() = default;
    [[nodiscard]] virtual bool meetsRequirements() const = 0;
};
using RequirementPointer = std::shared_ptr<AchievementRequirement>;

/// What a quest pays.
class AchievementReward {
public:
    virtual ~AchievementReward() = default;
    virtual void claim() = 0;
};
using RewardPointer = std::shared_ptr<AchievementReward>;

/// Thrown by the constructor of a part whose settings are wrong. `QuestKinds` reports it.
struct BadQuest : std::runtime_error {
    using std::runtime_error::runtime_error;
};
/// The member of the settings that must be there.
[[nodiscard]] double requiredNumber(const pelk::Json& settings, const std::string& key);
[[nodiscard]] std::string requiredText(const pelk::Json& settings, const std::string& key);

/// Makes the parts of quests from their settings, whose `id` tells the kind.
template <class Part>
class QuestKinds {
public:
    using Pointer = std::shared_ptr<Part>;
    using Make = std::function<Pointer(const pelk::Json& settings)>;

    /// Forgets all kinds: those that are added from now on are the only ones.
    void clear() { _kinds.clear(); }
    /// Adds a kind. The first one of an id counts.
    void add(std::string id, Make make) { _kinds.emplace_back(std::move(id), std::move(make)); }
    template <class Kind>
    void add(std::string id) {
        add(std::move(id), [](const pelk::Json& settings) { return std::make_shared<Kind>(settings); });
    }

    /// Is handed each part that was made, and may put something around it: the tutorial does so with tasks.
    std::function<Pointer(Pointer part, const Json& settings)> wrap = [](Pointer part, const Json&) {
        return part;
    };

    /// nullptr when nobody knows the kind or the settings are wrong.
    [[nodiscard]] Pointer create(const pelk::Json& settings) const;
    /// Makes what a list describes, without the bad ones.
    [[nodiscard]] std::vector<Pointer> createAll(const pelk::Json* list) const;

private:
    std::vector<std::pair<std::string, Make>> _kinds;
};

extern template class QuestKinds<AchievementTask>;
extern template class QuestKinds<AchievementRequirement>;
extern template class QuestKinds<AchievementReward>;
using AchievementTaskFactory = QuestKinds<AchievementTask>;
using AchievementRequirementFactory = QuestKinds<AchievementRequirement>;
using AchievementRewardFactory = QuestKinds<AchievementReward>;

}  // namespace quarlo
