#pragma once

#include "pelk/base/Json.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace quarlo {

class Saved;

/// The objects that were made from the records of a document.
using RestoredObjects = std::map<const pelk::Json*, std::shared_ptr<Saved>>;

/// A record of a saved object, or a plain part of one. It looks into a document and must not outlive it.
class SavedRecord {
public:
    explicit SavedRecord(const pelk::Json& json, const RestoredObjects* objects = nullptr,
                         Saved* parent = nullptr)
        : _json(json), _objects(objects), _parent(parent) {}

    /// Takes the saved value over. A missing one, and one of another type, leaves the member as it is and
    /// gives false. Members may be truth values, numbers, texts, Json, objects by `std::shared_ptr`, and
    /// optionals, lists and maps (by text) of these.
    template <class T>
    bool read(std::string_view key, T& member) const {
        const pelk::Json* value = find(key);
        return value && take(*value, member);
    }
    /// The records of a list of objects from which none could be made: a newer version wrote them.
    [[nodiscard]] std::vector<pelk::Json> unread(std::string_view key) const;
    [[nodiscard]] bool has(std::string_view key) const { return find(key) != nullptr; }

    /// A plain table within the record; an empty one when it is missing.
    [[nodiscard]] SavedRecord at(std::string_view key) const;
    /// The elements of a list of plain tables.
    [[nodiscard]] std::vector<SavedRecord> list(std::string_view key) const;

    /// Whoever takes the record as it is knows all of its members.
    [[nodiscard]] const pelk::Json& json() const {
        _isKnown = true;
        return _json;
    }
    /// The members that nobody has asked for: a newer version wrote them.
    [[nodiscard]] pelk::Json unknownMembers() const;
    /// The nearest object that holds this one; nullptr for the outermost.
    [[nodiscard]] Saved* parent() const { return _parent; }

private:
    [[nodiscard]] const pelk::Json* find(std::string_view key) const;
    [[nodiscard]] std::shared_ptr<Saved> objectOf(const pelk::Json& record) const;

    bool take(const pelk::Json& value, bool& member) const;
    bool take(const pelk::Json& value, double& member) const;
    bool take(const pelk::Json& value, int& member) const;
    bool take(const pelk::Json& value, std::string& member) const;
    bool take(const pelk::Json& value, pelk::Json& member) const;

    template <class T>
    bool take(const pelk::Json& value, std::shared_ptr<T>& member) const {
        auto object = std::dynamic_pointer_cast<T>(objectOf(value));
        if (!object) return false;
        member = std::move(object);
        return true;
    }
    template <class T>
    bool take(const pelk::Json& value, std::optional<T>& member) const {
        T content{};
        if (!take(value, content)) return false;
        member = std::move(content);
        return true;
    }
    /// Elements that can't be read are left out.
    template <class T>
    bool take(const pelk::Json& value, std::vector<T>& member) const {
        if (!value.is_array()) return false;
        member.clear();
        for (const pelk::Json& element : value) {
            T content{};
            if (take(element, content)) member.push_back(std::move(content));
        }
        return true;
    }
    template <class T, class Compare>
    bool take(const pelk::Json& value, std::map<std::string, T, Compare>& member) const {
        // An empty table may have been written as a list.
        if (!value.is_object() && !(value.is_array() && value.empty())) return false;
        member.clear();
        for (const auto& [key, element] : value.items()) {
            T content{};
            if (take(element, content)) member.insert_or_assign(key, std::move(content));
        }
        return true;
    }

    const pelk::Json& _json;
    const RestoredObjects* _objects;
    Saved* _parent;
    mutable std::vector<std::string> _asked;
    mutable bool _isKnown = false;
};

}  // namespace quarlo
