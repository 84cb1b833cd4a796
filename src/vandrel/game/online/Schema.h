#pragma once

#include "pelk/base/Json.h"

#include <string>
#include <vector>

namespace vandrel {

/// What a value that comes from outside must look like, so that nobody acts on another one.
struct Schema {
    enum class Type { text, number, flag, object, list, anything };
    struct Member;

    Type vartype = Type::object;
    bool required = true;  ///< for a member of an object
    /// What an object holds; an object without a list here is kept whole.
    std::vector<Member> props;
    /// The schema, if any, of each value in a list, or in an object that holds values by their ids.
    std::vector<Schema> elements;
    /// Count as none, as an empty text does.
    std::vector<pelk::Json> badValues;
    /// Keeps also what `props` doesn't name.
    bool redundant = false;
    /// For a member that may be absent: one that doesn't fit is left out, and the object stays.
    bool costsItself = false;
};

struct Schema::Member {
    std::string name;
    Schema schema;
};

}  // namespace vandrel
