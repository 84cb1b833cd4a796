#pragma once

#include "pelk/base/Json.h"
#include "quarlo/base/Object.h"
#include "quarlo/serialization/SavedRecord.h"

#include <string>
#include <string_view>

namespace quarlo {

/// An object that is part of the saved city.
///
///     Json Book::serialize() const { return {{"page", _page}, {"chapters", saved(_chapters)}}; }
///
///     void Book::deserialize(const SavedRecord& record) {
///         record.read("page", _page);
///         record.read("chapters", _chapters);
///     }
///
/// Members that `deserialize` doesn't ask for come from a newer version: they are kept, and saved again.
class Saved : public virtual Object {
public:
    /// `kClassName`: the tag under which the record finds its class again.
    [[nodiscard]] virtual std::string_view className() const = 0;
    /// The members of the record. Objects within it are written with `saved`.
    [[nodiscard]] virtual pelk::Json serialize() const = 0;
    /// The objects within the record are complete when this is called.
    virtual void deserialize(const SavedRecord& record) = 0;

private:
    friend class Deserializer;
    friend pelk::Json saved(const Saved& object);
    pelk::Json _unknownMembers;
};

/// The member of a record that names its class.
inline constexpr const char* tagKey = "__id";

/// "class vandrel.game.player.Book"
[[nodiscard]] std::string typeId(std::string_view className);

/// The object's record with its tag.
[[nodiscard]] pelk::Json saved(const Saved& object);
/// A list of objects, or of pointers to them; null pointers are left out.
template <class List>
    requires requires(const List& list) { list.begin(); }
[[nodiscard]] pelk::Json saved(const List& objects) {
    pelk::Json records = pelk::Json::array();
    for (const auto& object : objects) {
        if constexpr (requires { saved(object); }) {
            records.push_back(saved(object));
        } else {
            if (object) records.push_back(saved(*object));
        }
    }
    return records;
}

}  // namespace quarlo
