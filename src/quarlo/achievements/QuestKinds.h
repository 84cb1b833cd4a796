#pragma once

#include "pelk/base/Json.h"
#include "quarlo/achievements/AchievementTask.h"
#include "quarlo/achievements/PartSettings.h"

#include <functional>
#include <memory>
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

/// Makes the parts of quests from their settings, whose `id` tells the kind.
template <class Part>
class QuestKinds {
public:
    using Pointer = std::shared_ptr<Part>;
    using Make = std::function<Pointer(PartSettings& settings)>;

    /// Forgets all kinds: those that are added from now on are the only ones.
    void clear() { _kinds.clear(); }
    /// Adds a kind. The first one of an id counts.
    void add(std::string id, Make make) { _kinds.emplace_back(std::move(id), std::move(make)); }
    template <class Kind>
    void add(std::string id) {
        add(std::move(id), [](PartSettings& settings) { return std::make_shared<Kind>(settings); });
    }

    /// Is handed each part that was made, and may put something around it: the tutorial does so with tasks.
    std::function<Pointer(Pointer part, PartSettings& settings)> wrap = [](Pointer part, PartSettings&) {
        return part;
    };

    /// nullptr when nobody knows the kind or the settings are wrong; the log says why, and at which `place`.
    [[nodiscard]] Pointer create(const pelk::Json& settings, const std::string& place = "") const;
    /// Makes the members of another part, which stand in a list of its settings. The bad ones are left out.
    [[nodiscard]] std::vector<Pointer> createAll(PartSettings& settings, const char* key) const;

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
