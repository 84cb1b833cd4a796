#include "quarlo/achievements/QuestKinds.h"

#include "quarlo/base/strings.h"
#include "quarlo/log/Logger.h"

#include <algorithm>

namespace quarlo {
namespace {

constinit const Logger questKindsLog("quarlo.achievements.QuestKinds");

}  // namespace

// A requirement that nobody knows is as if it were absent.
static void reportUnknown(const AchievementRequirement*, const std::string&, const std::string&) {}
static void reportUnknown(const AchievementTask*, const std::string& id, const std::string& known) {
    questKindsLog.error("No such task with id", id + "; there are" + known);
}
static void reportUnknown(const AchievementReward*, const std::string& id, const std::string& known) {
    questKindsLog.error("No such reward with id", id + "; there are" + known);
}

static void configure(AchievementTask& task, const pelk::Json& settings) {
    task.setDescription(pelk::readText(settings, "description").value_or(""));
}
template <class Part>
static void configure(Part&, const pelk::Json&) {}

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
        if (kind == _kinds.end()) {
            std::string known;
            for (const auto& [name, make] : _kinds) known += " " + name;
            reportUnknown(static_cast<const Part*>(nullptr), id, known);
            return nullptr;
        }
        const Pointer part = kind->second(settings);
        configure(*part, settings);
        return wrap(part, settings);
    } catch (const BadQuest& problem) {
        questKindsLog.error(problem.what());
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
