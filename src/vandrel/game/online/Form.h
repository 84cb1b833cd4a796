#pragma once

#include "pelk/base/Json.h"

#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace vandrel {

/// What a value that comes from outside must look like, so that nobody acts on another one.
struct Form {
    enum class Type { text, number, flag, object, list };

    Type type = Type::object;
    bool isRequired = true;  ///< as a member
    /// Of an object. Without any it is kept whole; otherwise what they don't name is left out.
    std::vector<std::pair<std::string, Form>> members{};
    /// Of each value in a list, or in an object that holds them by their ids. One or none.
    std::vector<Form> each{};
};

/// Leaves in the value what the form names. Elements of another form are dropped from their list; an empty
/// text counts as none. The answer is what is wrong with the whole, as in "userid is missing".
[[nodiscard]] std::optional<std::string> findMisfit(pelk::Json& value, const Form& form);

}  // namespace vandrel
