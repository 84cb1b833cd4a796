#pragma once

#include "pelk/base/Json.h"

#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace vandrel {

/// What a value that comes from outside must look like, so that nobody acts on another one.
struct Schema {
    enum class Type { text, number, flag, object, list, anything };

    Type type = Type::object;
    bool isRequired = true;  ///< for a member of an object
    /// What an object holds. Any other member is left out; an object without a list here is kept whole.
    std::vector<std::pair<std::string, Schema>> members{};
    /// The schema, if any, of each value in a list, or in an object that holds values by their ids.
    std::vector<Schema> each{};
    /// Count as none, as an empty text does.
    std::vector<pelk::Json> badValues{};
    /// For a member that may be absent: one that doesn't fit is left out, and the object stays.
    bool costsItself = false;
};

/// Leaves in the value what the schema names. Elements of another schema are dropped from their list; an
/// empty text counts as none. The answer is what is wrong with the whole, as in "userid is missing".
[[nodiscard]] std::optional<std::string> findMisfit(pelk::Json& value, const Schema& schema);

}  // namespace vandrel
