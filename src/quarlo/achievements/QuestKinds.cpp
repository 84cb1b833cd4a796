#include "quarlo/achievements/QuestKinds.h"

#include "quarlo/base/strings.h"
#include "quarlo/log/Logger.h"

#include <algorithm>

namespace quarlo {
namespace {

constinit const Logger logger("quarlo.achievements.QuestKinds");

}  // namespace

double requiredNumber(const pelk::Json& settings, const std::string& key) {
    if (const auto number = pelk::readNumber(settings, key)) return *number;
    throw BadQuest(key + " must be a number in " + settings.dump());
}

std::string requiredText(const pelk::Json& settings, const std::string& key) {
    if (auto text = pelk::readText(settings, key)) return std::move(*text);
    throw BadQuest(key + " must be a text in " + settings.dump());
}

template <class Part>
std::shared_ptr<Part> QuestKinds<Part>::create(const pelk::Json& settings) const {
    try {
        const std::string id = requiredText(settings, "id");
        const auto kind = std::ranges::find_if(
            _kinds, [&](const auto& entry) { return compareIgnoreCase(entry.first, id); });
        if (kind != _kinds.end()) return wrap(kind->second(settings), settings);
        logger.error("No quest can have the kind", id);
    } catch (const BadQuest& problem) {
        logger.error(problem.what());
    }
    return nullptr;
}

template <class Part>
std::vector<std::shared_ptr<Part>> QuestKinds<Part>::createAll(const pelk::Json* list) const {
    std::vector<Pointer> parts;
    if (!list || !list->is_array()) return parts;
    for (const pelk::Json& settings : *list) {
        if (auto part = create(settings)) parts.push_back(std::move(part));
    }
    return parts;
}

template class QuestKinds<AchievementTask>;
template class QuestKinds<AchievementRequirement>;
template class QuestKinds<AchievementReward>;

}  // namespace quarlo
