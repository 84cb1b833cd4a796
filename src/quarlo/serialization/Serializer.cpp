/*
 * Saves in two steps: `serialize` gathers the records of all roots into one document, and `encode`
 * turns a document into text. `encode` uses nothing of the serializer, only the document that it
 * is given.
 */
#include "quarlo/serialization/Serializer.h"

#include "quarlo/serialization/PackedList.h"
#include "quarlo/serialization/append.h"

#include <cmath>

namespace quarlo {
namespace {

/// Unpacks lists, too.
void makeWritable(pelk::Json& value) {
    // This has to come first, so that the records of an unpacked list are visited below as well.
    PackedList::unpack(value);
    if (value.is_structured()) {
        for (pelk::Json& element : value) makeWritable(element);
    } else if (value.is_number_float() && !std::isfinite(value.get<double>())) {
        value = 0;
    }
}

}  // namespace

std::string typeId(std::string_view className) { return "class " + std::string(className); }

pelk::Json saved(const Saved& object) {
    pelk::Json record = object.serialize();
    if (!record.is_object()) record = pelk::Json::object();
    // An object may keep the tag that it was loaded with.
    if (!record.contains(tagKey)) append(record, tagKey, typeId(object.className()));
    // What the object has just written wins over a kept member of the same name.
    for (const auto& [key, value] : object._unknownMembers.items()) {
        if (!record.contains(key)) record[key] = value;
    }
    return record;
}

pelk::Json Serializer::serialize() const {
    constexpr std::size_t roomForCallers = 8;
    pelk::Json document = makeRecord(_roots.size() + roomForCallers);
    for (const auto& [name, root] : _roots) document[name] = saved(*root);
    return document;
}

std::string Serializer::encode(pelk::Json document) {
    makeWritable(document);
    // No indentation, so all is on one line. Text that isn't valid UTF-8 gets replacement
    // characters instead of throwing.
    return document.dump(-1, ' ', false, pelk::Json::error_handler_t::replace);
}

}  // namespace quarlo
