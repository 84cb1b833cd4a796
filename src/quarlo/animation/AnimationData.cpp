/*
 * Reads one animation from its JSON record and finds the picture that belongs to a time. read
 * collects the names of the pictures, preparePart loads them for one part of a figure, and
 * getFrame picks one of them. A part has to be prepared first, or getFrame returns nullptr. Each
 * part's list has as many entries as _pictures, empty ones included, so one index fits all parts.
 */
#include "quarlo/animation/AnimationData.h"

#include "quarlo/base/strings.h"
#include "quarlo/log/Logger.h"
#include "quarlo/system/DeckService.h"

#include <algorithm>
#include <cmath>

namespace quarlo {
namespace {

constinit const Logger animationDataLog("quarlo.animation.AnimationData");

using pelk::findMember;
using pelk::Json;

/// A typing error in a file must not fill the memory.
constexpr int mostFrames = 10000;

/// The numbered pictures of a sequence: `first`, then every `increment`th up to `last`.
std::vector<std::string> readSequence(const Json& sequence) {
    // Without `last` the sequence is one picture. From 1 to 5 by 2 it gives 1, 3 and 5; from 5 to
    // 1 by -2 it gives 5, 3 and 1. An increment of 0 would never reach the end, so it yields
    // nothing.
    const int first = pelk::readInt(sequence, "first").value_or(0);
    const int last = pelk::readInt(sequence, "last").value_or(first);
    const int increment = pelk::readInt(sequence, "increment").value_or(1);
    // Clamped before the cast to an unsigned size, which would make a negative number huge.
    const int digits = std::clamp(pelk::readInt(sequence, "digits").value_or(0), 0, 16);
    const std::string texture = pelk::readText(sequence, "texture").value_or("");

    std::vector<std::string> names;
    if (increment == 0 || texture.empty()) return names;
    for (int i = first; increment > 0 ? i <= last : i >= last; i += increment) {
        if (names.size() == mostFrames) break;
        names.push_back(replaceAll(texture, "${index}", pad(i, static_cast<std::size_t>(digits))));
    }
    return names;
}

std::vector<std::string> readList(const Json& frames) {
    std::vector<std::string> names;
    for (const Json& frame : frames) names.push_back(pelk::readText(frame, "texture").value_or(""));
    return names;
}

pelk::Vec2 readPair(const Json* pair) {
    if (!pair || !pair->is_array() || pair->size() < 2) return {};
    return {pelk::asNumber((*pair)[0]).value_or(0), pelk::asNumber((*pair)[1]).value_or(0)};
}

}  // namespace

std::optional<AnimationData> AnimationData::read(const Json& record) {
    AnimationData animation;
    if (const Json* sequence = findMember(record, "frame_data")) {
        animation._pictures = readSequence(*sequence);
    } else if (const Json* frames = findMember(record, "frames")) {
        animation._pictures = readList(*frames);
    }
    // Refusing an animation without pictures lets getFrame count on an entry at index 0.
    if (animation._pictures.empty()) return std::nullopt;

    if (const Json* common = findMember(record, "default")) {
        animation.frameLength = pelk::readNumber(*common, "length").value_or(0);
        animation.flipOffsetX = pelk::readBool(*common, "flipOffsetX").value_or(false);
        animation.extraOffset = pelk::readBool(*common, "extraOffset").value_or(false);
        animation.offset = readPair(findMember(*common, "offset"));
        const Json* uv = findMember(*common, "uv");
        if (uv && uv->is_array() && uv->size() == 4) {
            const auto at = [uv](std::size_t i) { return pelk::asNumber((*uv)[i]).value_or(0); };
            animation._uv = {at(0), at(1), at(2), at(3)};
        }
    }
    return animation;
}

void AnimationData::preparePart(const std::string& part) {
    const auto [entry, isNew] = _parts.try_emplace(part);
    if (!isNew) return;
    for (const std::string& picture : _pictures) {
        const std::string name = replaceAll(picture, "${part}", part);
        // Avatars wear much that the street has no pictures of.
        if (!deckService().hasPicture(name)) {
            animationDataLog.once(LogLevel::info, "No picture:", name);
            // The empty place keeps the later frames at their index.
            entry->second.emplace_back();
            continue;
        }
        std::shared_ptr<ImageDeck> deck = deckService().deckForImage(name);
        deck->flipRectOffsetX = isMirrored();
        // An upright frame takes the file's rectangle as it is; one that is rotated but not
        // mirrored keeps what its deck came with.
        if (!deck->isRotated()) {
            deck->setUVRect(_uv);
        } else if (isMirrored()) {
            // A frame that lies on its side in the page is mirrored along its other axis.
            deck->setUVRect({_uv.xMax, _uv.yMax, _uv.xMin, _uv.yMin});
        }
        entry->second.push_back(std::move(deck));
    }
}

// With 4 pictures of 0.5 seconds each, 3.25 seconds are 6.5 frames, which wrap to 2.5 and give
// index 2; -0.25 seconds become 3.5 and give 3. Without a frame length the first picture stays.
std::size_t AnimationData::getFrameIndex(double time) const {
    if (_pictures.empty() || frameLength <= 0) return 0;
    const auto count = static_cast<double>(_pictures.size());
    double frame = std::fmod(time / frameLength, count);
    if (frame < 0) frame += count;
    // A tiny negative frame plus the count can round to the count itself, one past the end.
    return std::min(static_cast<std::size_t>(frame), _pictures.size() - 1);
}

std::shared_ptr<ImageDeck> AnimationData::getFrame(double time, const std::string& part) const {
    const auto frames = _parts.find(part);
    return frames != _parts.end() ? frames->second[getFrameIndex(time)] : nullptr;
}

}  // namespace quarlo
