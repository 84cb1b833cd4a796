#pragma once

#include "pelk/base/Json.h"

#include <utility>

namespace quarlo {

/// Adds a member that the record doesn't have yet. Looking for it first would take most of a large save's
/// time.
template <class Value>
void append(pelk::Json& record, const char* key, Value&& value) {
    record.get_ref<pelk::Json::object_t&>().emplace_back(key, std::forward<Value>(value));
}

}  // namespace quarlo
