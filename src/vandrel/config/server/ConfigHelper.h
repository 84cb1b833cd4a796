#pragma once

#include "pelk/base/Json.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace vandrel {

struct GameTables;

/// Reads the configuration that a game server sends.
struct ConfigHelper {
    static constexpr const char* kClassName = "vandrel.config.ConfigHelper";

    /// Puts what the server sent at login in the place of the game's own numbers. Called at each full city
    /// load, before the city is read, with an object whose sections may be missing or of any form. The same
    /// object twice changes nothing more.
    static void mergeIntoConfig(const pelk::Json& configuration, GameTables& tables);

    // An entry of the section `custom` is a record with a `value` that is text. Without an entry there is
    // nothing to read, and a switch is off.

    [[nodiscard]] static std::optional<double> getNumber(const pelk::Json* entry);
    [[nodiscard]] static bool getBool(const pelk::Json* entry);
    [[nodiscard]] static std::optional<std::string> get(const pelk::Json* entry);
    [[nodiscard]] static std::vector<double> getTable(const pelk::Json* entry);

    /// The numbers written in a text, such as "3600;2". Whatever is no digit or point separates them, a sign
    /// too.
    [[nodiscard]] static std::vector<double> numbersIn(std::string_view text);
};

}  // namespace vandrel
