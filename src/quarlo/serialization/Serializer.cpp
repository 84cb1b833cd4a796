#include "quarlo/serialization/Serializer.h"

#include <cmath>

namespace quarlo {
namespace {

void replaceBadNumbers(pelk::Json& value) {
    if (value.is_structured()) {
        for (pelk::Json& element : value) replaceBadNumbers(element);
    } else if (value.is_number_float() && !std::isfinite(value.get<double>())) {
        value = 0;
    }
}

}  // namespace

std::string typeId(std::string_view className) { return "class " + std::string(className); }

pelk::Json saved(const Saved& object) {
    pelk::Json record = {{"__id", typeId(object.className())}};
    // An object may keep the tag that it was loaded with.
    if (const pelk::Json members = object.serialize(); members.is_object()) record.update(members);
    return record;
}

pelk::Json Serializer::serialize() const {
    pelk::Json document = pelk::Json::object();
    for (const auto& [name, root] : _roots) document[name] = saved(*root);
    replaceBadNumbers(document);
    return document;
}

}  // namespace quarlo
