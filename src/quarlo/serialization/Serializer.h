#pragma once

#include "quarlo/serialization/Saved.h"

#include <string>
#include <utility>
#include <vector>

namespace quarlo {

/// Writes the whole game as one document.
class Serializer {
public:
    static constexpr const char* kClassName = "quarlo.serialization.Serializer";
    /// The outermost objects and their names.
    using Roots = std::vector<std::pair<std::string, const Saved*>>;

    void setSerializationTable(Roots roots) { _roots = std::move(roots); }
    /// Numbers that JSON can't tell (not a number, infinite) are written as 0.
    [[nodiscard]] pelk::Json serialize() const;

private:
    Roots _roots;
};

}  // namespace quarlo
