/*
 * Looks up the members of a saved record and notes each key that is asked for, so that the rest
 * can be told afterwards. Lookups go through `find`, and the `take` overloads then convert what
 * was found. Objects aren't made here: `objectOf` finds them by the address of their record, so
 * the map only fits the very document it was filled from, not a copy.
 */
#include "quarlo/serialization/SavedRecord.h"

#include "pelk/base/contains.h"
#include "pelk/base/findValue.h"
#include "quarlo/serialization/Saved.h"

namespace quarlo {
namespace {

// An empty optional means that the value didn't convert; the member then keeps what it had.
template <class T>
bool assign(T& member, std::optional<T> value) {
    if (!value) return false;
    member = *value;
    return true;
}

}  // namespace

const pelk::Json* SavedRecord::find(std::string_view key) const {
    // Noted even when the member is missing. Repeated keys do no harm, as the list is only
    // searched.
    _asked.emplace_back(key);
    return pelk::findMember(_json, key);
}

pelk::Json SavedRecord::unknownMembers() const {
    pelk::Json unknown;
    // The result stays null when there is nothing to keep. If "page" was asked for and the record
    // holds "page" and "size", it is an object with "size" alone.
    if (_isKnown || !_json.is_object()) return unknown;
    for (const auto& [key, value] : _json.items()) {
        if (key != tagKey && !pelk::contains(_asked, key)) unknown[key] = value;
    }
    return unknown;
}

std::vector<pelk::Json> SavedRecord::unread(std::string_view key) const {
    std::vector<pelk::Json> records;
    const pelk::Json* member = find(key);
    if (!member || !member->is_array()) return records;
    for (const pelk::Json& element : *member) {
        if (element.is_object() && !objectOf(element)) records.push_back(element);
    }
    return records;
}

SavedRecord SavedRecord::at(std::string_view key) const {
    static const pelk::Json empty = pelk::Json::object();
    const pelk::Json* member = find(key);
    // The part notes its own keys. For this record the whole table counts as asked for, whatever
    // is read from it.
    return SavedRecord(member ? *member : empty, _objects, _parent);
}

std::vector<SavedRecord> SavedRecord::list(std::string_view key) const {
    std::vector<SavedRecord> records;
    const pelk::Json* member = find(key);
    if (!member || !member->is_array()) return records;
    for (const pelk::Json& element : *member) records.emplace_back(element, _objects, _parent);
    return records;
}

std::shared_ptr<Saved> SavedRecord::objectOf(const pelk::Json& record) const {
    return _objects ? pelk::findValue(*_objects, &record).value_or(nullptr) : nullptr;
}

bool SavedRecord::take(const pelk::Json& value, bool& member) const {
    if (!value.is_boolean()) return false;
    member = value.get<bool>();
    return true;
}

bool SavedRecord::take(const pelk::Json& value, double& member) const {
    return assign(member, pelk::asNumber(value));
}

bool SavedRecord::take(const pelk::Json& value, int& member) const {
    return assign(member, pelk::asInt(value));
}

bool SavedRecord::take(const pelk::Json& value, std::string& member) const {
    if (!value.is_string()) return false;
    member = value.get<std::string>();
    return true;
}

bool SavedRecord::take(const pelk::Json& value, pelk::Json& member) const {
    member = value;
    return true;
}

}  // namespace quarlo
