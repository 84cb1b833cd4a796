#pragma once

#include "pelk/base/Json.h"
#include "quarlo/map/Cell.h"

#include <optional>
#include <string>
#include <vector>

namespace vandrel {

/// Files of missions among the game's tables: "data/book/missions/" and "data/parade_missions/".
class MissionFolder {
public:
    static constexpr const char* kClassName = "vandrel.ui.editors.MissionFolder";

    explicit MissionFolder(std::string folder) : _folder(std::move(folder)) {}

    /// By name; those with numbers in the order of their numbers.
    [[nodiscard]] std::vector<std::string> list() const;
    /// Nothing, and an error, when the file holds no mission.
    [[nodiscard]] std::optional<pelk::Json> read(const std::string& name) const;
    /// Whether it was written; the old file stays until the new one is whole.
    [[nodiscard]] bool write(const std::string& name, const pelk::Json& mission) const;

private:
    std::string _folder;
};

/// Cells as the files have them.
[[nodiscard]] pelk::Json listed(const std::vector<quarlo::Cell>& cells);

}  // namespace vandrel
