/*
 * Turns JSON records into one run of bytes and back. `add` packs a record, depth first, and puts
 * it behind those before it; `take` hands all the bytes over as a single binary value, which
 * `unpack` later replaces with an array of the records. The bytes carry no checks, so `pack` and
 * `Reader` have to agree on the order, type and width of each piece: a change to one needs the
 * same change to the other.
 */
#include "quarlo/serialization/PackedList.h"

#include <cstring>
#include <utility>

namespace quarlo {
namespace {

using pelk::Json;
using Kind = Json::value_t;

// Each value is its kind and then what it holds; texts, lists and records begin with their length. Nobody but
// this program reads it, and only while it runs.

template <class Plain>
void put(std::string& bytes, Plain value) {
    // The value's memory goes in as it is, in the machine's own byte order and without padding
    // between pieces.
    bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
}

// Four bytes whatever the size of `size_t`, since the reader takes a `uint32_t`. The text "abc"
// thus fills 4 + 3 = 7 bytes.
void putLength(std::string& bytes, std::size_t length) { put(bytes, static_cast<std::uint32_t>(length)); }

void putText(std::string& bytes, const std::string& text) {
    putLength(bytes, text.size());
    bytes.append(text);
}

void pack(const Json& value, std::string& bytes) {
    // The kind has to come first: the reader chooses by it what to read next.
    put(bytes, value.type());
    switch (value.type()) {
        case Kind::object:
            putLength(bytes, value.size());
            for (const auto& [key, member] : value.get_ref<const Json::object_t&>()) {
                putText(bytes, key);
                pack(member, bytes);
            }
            break;
        case Kind::array:
            putLength(bytes, value.size());
            for (const Json& element : value) pack(element, bytes);
            break;
        case Kind::string:
            return putText(bytes, value.get_ref<const std::string&>());
        case Kind::boolean:
            return put(bytes, value.get<bool>());
        case Kind::number_integer:
            return put(bytes, value.get<std::int64_t>());
        case Kind::number_unsigned:
            return put(bytes, value.get<std::uint64_t>());
        case Kind::number_float:
            return put(bytes, value.get<double>());
        // A null is complete with its kind; the reader's default case gives it back.
        default:
            break;
    }
}

// A cursor over borrowed bytes, which must outlive it and stay unchanged. They have to come from
// `pack`, as the reader follows the kinds and lengths that it finds. Between two records it stands
// on a kind or at the end.
class Reader {
public:
    explicit Reader(const std::vector<std::uint8_t>& bytes)
        : _next(bytes.data()), _end(bytes.data() + bytes.size()) {}

    [[nodiscard]] bool isAtEnd() const { return _next == _end; }

    Json readValue() {
        const Kind kind = read<Kind>();
        switch (kind) {
            case Kind::object: {
                Json record = Json::object();
                auto& members = record.get_ref<Json::object_t&>();
                const auto count = read<std::uint32_t>();
                members.reserve(count);
                for (std::uint32_t i = 0; i < count; ++i) {
                    // The key needs a statement of its own. As arguments of one call, key and
                    // value could be read in either order, but the key lies first.
                    std::string key = readText();
                    // No search for duplicates is needed, because the keys come from a record in
                    // which they were already unique.
                    members.emplace_back(std::move(key), readValue());
                }
                return record;
            }
            case Kind::array: {
                Json list = Json::array();
                for (auto left = read<std::uint32_t>(); left > 0; --left) list.push_back(readValue());
                return list;
            }
            case Kind::string:
                return readText();
            case Kind::boolean:
                return read<bool>();
            case Kind::number_integer:
                return read<std::int64_t>();
            case Kind::number_unsigned:
                return read<std::uint64_t>();
            case Kind::number_float:
                return read<double>();
            default:
                return nullptr;
        }
    }

private:
    template <class Plain>
    Plain read() {
        Plain value;
        // Pieces follow each other without alignment, so the value is copied out instead of being
        // read through a cast pointer.
        std::memcpy(&value, _next, sizeof value);
        _next += sizeof value;
        return value;
    }
    std::string readText() {
        const auto length = read<std::uint32_t>();
        std::string text(reinterpret_cast<const char*>(_next), length);
        _next += length;
        return text;
    }

    const std::uint8_t *_next, *_end;
};

}  // namespace

PackedList::PackedList(std::size_t records) {
    // Only a first estimate: 1000 records reserve 300,000 bytes, and the vector still grows if
    // they need more.
    constexpr std::size_t usualBytes = 300;
    _bytes.reserve(records * usualBytes);
}

void PackedList::add(const Json& record) {
    _record.clear();
    pack(record, _record);
    const auto* const bytes = reinterpret_cast<const std::uint8_t*>(_record.data());
    _bytes.insert(_bytes.end(), bytes, bytes + _record.size());
}

// The bytes move out without a copy and leave an empty list behind, to which records can be added
// again.
Json PackedList::take() { return Json::binary(std::exchange(_bytes, {})); }

void PackedList::unpack(Json& value) {
    if (!value.is_binary()) return;
    Json list = Json::array();
    // The reader looks into the bytes that `value` owns, so `value` may be replaced only after the
    // loop.
    for (Reader records(value.get_binary()); !records.isAtEnd();) list.push_back(records.readValue());
    value = std::move(list);
}

}  // namespace quarlo
