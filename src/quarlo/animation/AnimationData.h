#pragma once

#include "pelk/base/Json.h"
#include "quarlo/system/ImageDeck.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace quarlo {

/// One animation of a file, for example walking to the left: pictures shown one after the other, the same
/// sequence for each part of a figure.
class AnimationData {
public:
    using Frames = std::vector<std::shared_ptr<ImageDeck>>;

    /// Nothing when the record tells no pictures.
    [[nodiscard]] static std::optional<AnimationData> read(const pelk::Json& record);

    /// Finds the pictures of a part; once is enough.
    void preparePart(const std::string& part);
    /// Counts from 0 and begins anew after the last one.
    [[nodiscard]] std::size_t getFrameIndex(double time) const;
    /// nullptr for a part that was not prepared, or that has no such picture.
    [[nodiscard]] std::shared_ptr<ImageDeck> getFrame(double time, const std::string& part) const;
    [[nodiscard]] std::size_t getFrameCount() const { return _pictures.size(); }
    [[nodiscard]] double getLength() const { return static_cast<double>(getFrameCount()) * frameLength; }

    /// The animation's name. Without one only the file's whole list has it.
    std::string name;
    /// The heading that it shows, in degrees.
    double direction = noDirection;
    static constexpr double noDirection = 1;

    /// Seconds that each picture stands.
    double frameLength = 0;
    /// What is added to the place of the figure.
    pelk::Vec2 offset;
    bool flipOffsetX = false;
    /// The figure's second place counts, for example where it stands while it waves.
    bool extraOffset = false;

private:
    [[nodiscard]] bool isMirrored() const { return _uv.xMin == 1 && _uv.yMin == 1; }

    pelk::Rect _uv{0, 1, 1, 0};
    /// Names with `${part}` where the part's name belongs.
    std::vector<std::string> _pictures;
    std::map<std::string, Frames> _parts;
};

}  // namespace quarlo
