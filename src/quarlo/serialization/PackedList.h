#pragma once

#include "pelk/base/Json.h"

#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

namespace quarlo {

/// A long list within a document that is to be saved. Thousands of records take up a hundred thousand pieces
/// of memory, which the frames would pay for; here they lie in one, until `Serializer::encode` writes them as
/// the list that they are.
class PackedList {
public:
    /// So many are expected.
    explicit PackedList(std::size_t records);

    void add(const pelk::Json& record);
    /// What takes the list's place in the document.
    [[nodiscard]] pelk::Json take();

    /// The list again. Whatever else the value may be stays as it is.
    static void unpack(pelk::Json& value);

private:
    std::vector<std::uint8_t> _bytes;
    std::string _record;  // kept for its memory
};

}  // namespace quarlo
