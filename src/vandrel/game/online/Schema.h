#pragma once

#include "pelk/base/Json.h"

#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace vandrel {

/// What a value that comes from outside must look like, so that nobody acts on another one.
struct Schema {
    enum class Type { text, number, flag, object, list };

    Type type = Type::object;
    bool isRequired = true;  ///< as a member
    /// Of an object. Without any it is kept whole; otherwise what they don't name is left out.
    std::vector<std::pair<std::string, Schema>> members{};
    /// Of each value in a list, or in an object that holds them by their ids. One or none.
    std::vector<Schema> each{};
};

/// Leaves in the value what the schema names. Elements of another schema are dropped from their list; an
/// empty text counts as none. The answer is what is wrong with the whole, as in "userid is missing".
[[nodiscard]] std::optional<std::string> findMisfit(pelk::Json& value, const Schema& schema);

}  // namespace vandrel
