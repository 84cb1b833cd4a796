#include "quarlo/system/AtlasTable.h"

#include "pelk/base/findValue.h"

namespace quarlo {
namespace {

using pelk::findMember;
using pelk::Json;

double numberOr(const Json* object, const char* key, double fallback) {
    return object ? pelk::readNumber(*object, key).value_or(fallback) : fallback;
}

pelk::Size readSize(const Json* object) { return {numberOr(object, "w", 0), numberOr(object, "h", 0)}; }

/// From the middle of the first one to the middle of the last: in between nothing changes.
AtlasFrame::Repeated readRepeated(const Json* row, const char* place, const char* more, double all) {
    const double first = numberOr(row, place, 0), count = numberOr(row, more, 0);
    if (count <= 0 || first < 0 || first + count >= all) return {};
    return {(first + 0.5) / all, (first + count + 0.5) / all};
}

/// Nothing when a size that others are divided by is missing.
std::optional<AtlasFrame> readFrame(const Json& row, const AtlasFrame& page) {
    AtlasFrame frame = page;
    const Json* place = findMember(row, "frame");
    const Json* kept = findMember(row, "spriteSourceSize");
    frame.rotated = pelk::readBool(row, "rotated").value_or(false);
    frame.trimmed = pelk::readBool(row, "trimmed").value_or(false);
    frame.offset = {numberOr(kept, "x", 0), numberOr(kept, "y", 0)};
    frame.spriteSourceSize = readSize(kept);
    frame.sourceSize = readSize(findMember(row, "sourceSize"));
    const Json* repeated = findMember(row, "repeated");
    frame.columns = readRepeated(repeated, "x", "columns", frame.spriteSourceSize.width);
    frame.rows = readRepeated(repeated, "y", "rows", frame.spriteSourceSize.height);

    pelk::Size covered = readSize(place);
    if (frame.rotated) std::swap(covered.width, covered.height);
    frame.left = numberOr(place, "x", 0) / page.atlasSize.width;
    frame.top = numberOr(place, "y", 0) / page.atlasSize.height;
    frame.right = frame.left + covered.width / page.atlasSize.width;
    frame.bottom = frame.top + covered.height / page.atlasSize.height;

    if (!place || frame.sourceSize.width <= 0 || frame.sourceSize.height <= 0) return std::nullopt;
    return frame;
}

}  // namespace

std::optional<std::string> AtlasTable::add(const Json& atlas) {
    const Json* frames = findMember(atlas, "frames");
    const Json* meta = findMember(atlas, "meta");
    if (!frames || !frames->is_object() || !meta) return std::nullopt;

    AtlasFrame page;
    page.image = pelk::readText(*meta, "image").value_or("");
    page.atlasSize = readSize(findMember(*meta, "size"));
    const Json* scale = findMember(*meta, "scale");
    page.scale = scale ? pelk::asNumber(*scale, pelk::NumericText::accept).value_or(1) : 1;
    if (page.atlasSize.width <= 0 || page.atlasSize.height <= 0 || page.scale <= 0) return std::nullopt;

    const std::string folder = page.image.substr(0, page.image.find_last_of('/') + 1);
    for (const auto& [name, row] : frames->items()) {
        if (auto frame = readFrame(row, page)) {
            _frames[folder + name] = std::make_shared<const AtlasFrame>(std::move(*frame));
        }
    }
    return page.image;
}

void AtlasTable::add(AtlasTable newer) {
    newer._frames.merge(_frames);
    _frames.swap(newer._frames);
}

std::shared_ptr<const AtlasFrame> AtlasTable::find(const std::string& name) const {
    return pelk::findValue(_frames, name).value_or(nullptr);
}

}  // namespace quarlo
