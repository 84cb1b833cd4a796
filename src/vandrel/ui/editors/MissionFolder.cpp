#include "vandrel/ui/editors/MissionFolder.h"

#include "pelk/files/files.h"
#include "quarlo/log/Logger.h"
#include "quarlo/tools/FileHandler.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

constinit const quarlo::Logger logger(MissionFolder::kClassName);

/// A line for each key, and as many places in a line as one can read.
std::string textOf(const pelk::Json& mission) {
    constexpr std::size_t longestLine = 110;
    std::string text;
    for (const auto& [key, value] : mission.items()) {
        text += (text.empty() ? "    " : ",\n    ") + pelk::Json(key).dump() + ": ";
        if (!value.is_array() || value.empty() || !value.front().is_array()) {
            text += value.dump();
            continue;
        }
        std::string line = "        ";
        text += "[\n";
        for (const pelk::Json& place : value) {
            const std::string next = place.dump();
            if (line.size() + next.size() > longestLine) text += std::exchange(line, "        ") + "\n";
            line += next + (&place == &value.back() ? "" : ", ");
        }
        text += line + "\n    ]";
    }
    return "{\n" + text + "\n}\n";
}

}  // namespace

std::vector<std::string> MissionFolder::list() const {
    const auto path = quarlo::fileHandler().getFullPath(_folder, quarlo::PathType::bundle);
    auto names = path ? pelk::files::listFiles(*path) : std::vector<std::string>();
    // "mission_2" before "mission_10".
    std::stable_sort(names.begin(), names.end(),
                     [](const std::string& a, const std::string& b) { return a.size() < b.size(); });
    if (names.empty()) logger.info("No missions found in", _folder);
    return names;
}

std::optional<pelk::Json> MissionFolder::read(const std::string& name) const {
    auto mission = quarlo::fileHandler().readJsonFile(_folder + name, quarlo::PathType::bundle);
    if (mission && mission->is_object()) return mission;
    logger.error("Mission file invalid, loading failed!", name);
    return std::nullopt;
}

bool MissionFolder::write(const std::string& name, const pelk::Json& mission) const {
    const auto path = quarlo::fileHandler().getFullPath(_folder + name, quarlo::PathType::bundle);
    return path && pelk::files::write(*path, textOf(mission));
}

}  // namespace vandrel
