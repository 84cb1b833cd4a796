#pragma once

#include "quarlo/ui/elements/Rig.h"
#include "vandrel/config/avatar.h"
#include "vandrel/game/player/people/FriendRecord.h"
#include "vandrel/ui/base/Screen.h"

#include <map>
#include <string>
#include <utility>
#include <vector>

namespace vandrel {

/// A player from head to toe, in the clothes of an avatar. It stands on its origin; `renderOnSlot` puts it on
/// other skeletons.
class AvatarFigure : public quarlo::Rig {
public:
    struct Options {
        double scale = 1;
        std::string method = popupMethod;
        pelk::Vec2 offset{};
        double depth = 1000;
        /// What it does all the time; empty: one thing after the other, by chance.
        std::string animation{};
    };
    /// Where the avatar names no part, the figure wears what new players do.
    explicit AvatarFigure(AvatarConfig avatar) : AvatarFigure(std::move(avatar), Options{}) {}
    AvatarFigure(AvatarConfig avatar, Options options);

    /// With all that depends on it: clothes are cut for a physique.
    void wear(const std::string& category, const std::string& part);
    /// `color`: its place among those of the worn part, from 1.
    void tint(const std::string& category, int color);
    [[nodiscard]] const AvatarConfig& getAvatar() const { return _avatar; }

private:
    void dressAll();
    void putOn(const std::string& category);
    void dress(const std::string& category, const std::string& part);
    void applyTint(const std::string& category);
    void showHairUnderHat();
    void play();
    void blink();

    AvatarConfig _avatar;
    std::string _animation;
    std::map<std::string, pelk::Color> _slotColors;  // what the shader tints each slot by
};

/// Lets a player stand in a slot of another skeleton, under the name of that slot's attachment.
void renderOnSlot(quarlo::Rig& element, const std::string& slot, const std::string& attachment,
                  AvatarConfig avatar, AvatarFigure::Options options);

/// The swatches of a category, for the part that is worn there.
[[nodiscard]] const std::vector<DesignerTables::Swatch>& swatchesOf(const std::string& category,
                                                                    const std::string& part);

}  // namespace vandrel
