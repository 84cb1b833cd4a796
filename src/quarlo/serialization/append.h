#pragma once

#include "pelk/base/Json.h"

#include <cstddef>
#include <utility>

namespace quarlo {

/// An empty record with room for so many members. One that grows copies all that it holds, and the outermost
/// ones hold the whole city.
[[nodiscard]] inline pelk::Json makeRecord(std::size_t members) {
    pelk::Json record = pelk::Json::object();
    record.get_ref<pelk::Json::object_t&>().reserve(members);
    return record;
}

/// Adds a member that the record doesn't have yet. Looking for it first would take most of a large save's
/// time.
template <class Value>
void append(pelk::Json& record, const char* key, Value&& value) {
    record.get_ref<pelk::Json::object_t&>().emplace_back(key, std::forward<Value>(value));
}

}  // namespace quarlo
