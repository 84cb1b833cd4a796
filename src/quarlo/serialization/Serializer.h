#pragma once

#include "quarlo/serialization/Saved.h"

#include <string>
#include <utility>
#include <vector>

namespace quarlo {

/// Writes the whole game as one document.
class Serializer {
public:
    /// The outermost objects and their names.
    using Roots = std::vector<std::pair<std::string, const Saved*>>;

    void setSerializationTable(Roots roots) { _roots = std::move(roots); }
    [[nodiscard]] pelk::Json serialize() const;
    /// The document as text, for any thread. Numbers that JSON can't tell (not a number, infinite) become 0.
    [[nodiscard]] static std::string encode(pelk::Json document);

private:
    Roots _roots;
};

}  // namespace quarlo
