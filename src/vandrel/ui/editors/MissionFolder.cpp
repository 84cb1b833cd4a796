#include "vandrel/ui/editors/MissionFolder.h"

#include "pelk/files/files.h"
#include "quarlo/log/Logger.h"
#include "quarlo/tools/FileHandler.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

constinit const quarlo::Logger missionFolderLog(MissionFolder::kClassName);

constexpr std::size_t longestLine = 120;

/// JSON on one line, with a blank behind each comma and colon, as people write it.
std::string textOf(const pelk::Json& value) {
    if (!value.is_structured()) return value.dump();
    std::string text;
    for (const auto& [key, part] : value.items()) {
        const std::string name = value.is_object() ? pelk::Json(key).dump() + ": " : "";
        text += (text.empty() ? "" : ", ") + name + textOf(part);
    }
    return value.is_object() ? "{" + text + "}" : "[" + text + "]";
}

/// Breaks a list of places into lines that one can read.
std::string wrapped(const pelk::Json& places) {
    constexpr const char* indent = "       ";
    std::string text, line = indent;
    for (const pelk::Json& place : places) {
        const std::string next = " " + textOf(place) + (&place == &places.back() ? "" : ",");
        if (line.size() + next.size() > longestLine) text += std::exchange(line, indent) + "\n";
        line += next;
    }
    return "[\n" + text + line + "\n    ]";
}

/// In the form of the files that exist, so that a comparison shows only what has changed.
std::string fileOf(const pelk::Json& mission) {
    std::string text;
    std::size_t left = mission.size();
    for (const auto& [key, value] : mission.items()) {
        const std::string name = "    " + pelk::Json(key).dump() + ": ", comma = --left > 0 ? "," : "";
        std::string line = name + textOf(value) + comma;
        if (line.size() > longestLine && value.is_array()) line = name + wrapped(value) + comma;
        text += line + "\n";
    }
    return "{\n" + text + "}\n";
}

}  // namespace

std::vector<std::string> MissionFolder::list() const {
    const auto path = quarlo::fileHandler().getFullPath(_folder, quarlo::PathType::bundle);
    auto names = path ? pelk::files::listFiles(*path) : std::vector<std::string>();
    // "mission_2" before "mission_10".
    std::stable_sort(names.begin(), names.end(),
                     [](const std::string& a, const std::string& b) { return a.size() < b.size(); });
    if (names.empty()) missionFolderLog.info("No missions found in", _folder);
    return names;
}

std::optional<pelk::Json> MissionFolder::read(const std::string& name) const {
    auto mission = quarlo::fileHandler().readJsonFile(_folder + name, quarlo::PathType::bundle);
    if (mission && mission->is_object()) return mission;
    missionFolderLog.error("Mission file invalid, loading failed!", name);
    return std::nullopt;
}

bool MissionFolder::write(const std::string& name, const pelk::Json& mission) const {
    const auto path = quarlo::fileHandler().getFullPath(_folder + name, quarlo::PathType::bundle);
    return path && pelk::files::write(*path, fileOf(mission));
}

pelk::Json listed(const std::vector<quarlo::Cell>& cells) {
    pelk::Json list = pelk::Json::array();
    for (const quarlo::Cell cell : cells) list.push_back({cell.x, cell.y});
    return list;
}

}  // namespace vandrel
