/*
 * Turns JSON records into tasks, requirements and rewards by looking up the maker for their `id`.
 * create makes one part, and createAll runs it on each entry of a list; the maker of a group may
 * call createAll again, so parts nest. Every record gets its own PartSettings, so a bad entry is
 * left out without spoiling the part that holds it.
 */
#include "quarlo/achievements/QuestKinds.h"

#include "quarlo/base/strings.h"
#include "quarlo/log/Logger.h"

#include <algorithm>

namespace quarlo {
namespace {

constinit const Logger questKindsLog("quarlo.achievements.QuestKinds");

// A requirement that nobody knows is as if it were absent.
template <class Part>
constexpr const char* nameOf = nullptr;
template <>
constexpr const char* nameOf<AchievementTask> = "task";
template <>
constexpr const char* nameOf<AchievementReward> = "reward";

void configure(AchievementTask& task, PartSettings& settings) {
    task.setDescription(settings.text("description").value_or(""));
}
template <class Part>
void configure(Part&, PartSettings&) {}

}  // namespace

template <class Part>
std::shared_ptr<Part> QuestKinds<Part>::create(const pelk::Json& json, const std::string& place) const {
    PartSettings settings(json, place);
    const std::string id = settings.requiredText("id");
    const auto kind =
        std::ranges::find_if(_kinds, [&](const auto& entry) { return compareIgnoreCase(entry.first, id); });
    if (kind == _kinds.end()) {
        std::string known;
        for (const auto& [name, make] : _kinds) known += " " + name;
        if (nameOf<Part>)
            questKindsLog.error(place + ": No such", nameOf<Part>, "with id", id + "; there are" + known);
        return nullptr;
    }
    // The maker, configure and wrap may all read keys, so finish waits for them. configure comes
    // before wrap, so a description lands on the part itself and not on what is put around it.
    Pointer part = kind->second(settings);
    configure(*part, settings);
    part = wrap(std::move(part), settings);
    const std::vector<std::string> mistakes = settings.finish();
    for (const std::string& mistake : mistakes) questKindsLog.error(mistake);
    return mistakes.empty() ? part : nullptr;
}

template <class Part>
std::vector<std::shared_ptr<Part>> QuestKinds<Part>::createAll(PartSettings& settings,
                                                               const char* key) const {
    std::vector<Pointer> parts;
    const pelk::Json* list = settings.find(key);
    if (!list) return parts;
    if (!list->is_array()) settings.refuse(key, "is no list");
    // Bad entries are counted too, so the log names the position in the list, from 1:
    // "quests.json, buildgym, tasks 2".
    int number = 0;
    for (const pelk::Json& entry : *list) {
        const std::string place = settings.place() + ", " + key + " " + std::to_string(++number);
        if (auto part = create(entry, place)) parts.push_back(std::move(part));
    }
    return parts;
}

template class QuestKinds<AchievementTask>;
template class QuestKinds<AchievementRequirement>;
template class QuestKinds<AchievementReward>;

}  // namespace quarlo
