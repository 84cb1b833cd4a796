#pragma once

#include "atelier/draw/Palette.h"

#include <array>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace atelier {

/// How a value travels from one key to the next.
struct Curve {
    enum class Kind { linear, stepped, bezier } kind = Kind::linear;
    std::array<double, 4> control{};  // two control points between (0, 0) and (1, 1)
};
inline constexpr Curve stepped{Curve::Kind::stepped}, easeInOut{Curve::Kind::bezier, {0.4, 0, 0.6, 1}},
    easeOut{Curve::Kind::bezier, {0.2, 0.6, 0.4, 1}}, easeIn{Curve::Kind::bezier, {0.6, 0, 0.8, 0.4}};

struct AngleKey {
    double time, degrees;
    Curve curve{};
};
/// A shift from the bone's own place, or a factor of its own size.
struct PairKey {
    double time, x, y;
    Curve curve{};
};
struct ColourKey {
    double time;
    Colour colour;
    Curve curve{};
};
struct AttachmentKey {
    double time;
    std::optional<std::string> attachment;  // absent: the slot is empty
};

struct Bone {
    std::string name;
    std::string parent = "root";  // must have been added before
    double x = 0, y = 0;          // y up
    double rotation = 0;
    double scaleX = 1, scaleY = 1;
};

struct Slot {
    std::string name;
    std::string bone = "root";
    std::optional<std::string> attachment{};  // what it shows at first
    Colour colour{1, 1, 1, 1};
    bool isAdditive = false;
};

/// A picture on a slot, placed from its bone; y up.
struct Attachment {
    double width, height;
    double x = 0, y = 0;
    double rotation = 0;
    std::string picture{};  // its name in the atlas, where that differs from the attachment's
    double scale = 1;       // of what it shows; text boxes keep their size otherwise
    bool isMirrored = false;
};

struct BoneMoves {
    std::vector<AngleKey> rotate{};
    std::vector<PairKey> translate{}, scale{};
};
struct SlotMoves {
    std::vector<ColourKey> colour{};
    std::vector<AttachmentKey> attachment{};
};
struct Animation {
    std::map<std::string, BoneMoves> bones{};
    std::map<std::string, SlotMoves> slots{};
};

/// A puppet for the game's skeleton player: bones, slots from back to front, skins and animations.
/// It starts with the bone "root" and the skin "default".
class Skeleton {
public:
    Skeleton& add(Bone bone);
    Skeleton& add(Slot slot);
    /// Puts a picture on a slot. Who wears another skin sees nothing of the default one, so a skin lists it
    /// all.
    Skeleton& dress(const std::string& slot, const std::string& key, Attachment attachment,
                    const std::string& skin = "default");
    /// A skin that may stay empty.
    Skeleton& addSkin(const std::string& skin);
    Animation& animation(const std::string& name) { return _animations[name]; }

    /// The file's content. Throws when a bone, slot or attachment is named that does not exist.
    [[nodiscard]] std::string toJson() const;

private:
    using Skin = std::map<std::string, std::map<std::string, Attachment>>;

    void check() const;

    std::vector<Bone> _bones{{.name = "root", .parent = ""}};
    std::vector<Slot> _slots;
    std::map<std::string, Skin> _skins{{"default", {}}};
    std::map<std::string, Animation> _animations;
};

}  // namespace atelier
