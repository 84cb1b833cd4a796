#pragma once

#include "atelier/bake/Image.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace atelier {

/// Shows a baked skeleton file on contact sheets, the way the game would: bones, skins, keys and text boxes
/// are worked out from the file itself, so that a sheet shows its faults.
class SkeletonView {
public:
    /// Finds a picture by its bundle name without the ending.
    using FindPicture = std::function<std::optional<Picture>(const std::string&)>;

    SkeletonView(const std::string& json, FindPicture findPicture);

    [[nodiscard]] std::vector<std::string> animations() const;
    [[nodiscard]] std::vector<std::string> skins() const;
    [[nodiscard]] double length(const std::string& animation) const;

    /// The words of text slots; a tag without words shows itself, as in the game.
    void setTexts(std::map<std::string, std::string> texts) { _texts = std::move(texts); }
    /// How the code scales and shifts the text boxes.
    struct BoxChange {
        double scaleX = 1, scaleY = 1;
        Point offset{0, 0};
    };
    void setBoxChanges(std::map<std::string, BoxChange> changes) { _boxChanges = std::move(changes); }

    /// What everything covers, y down, in the look of a moment.
    [[nodiscard]] Rect extent(const std::string& animation, const std::string& skin, double time) const;
    void draw(Pen& pen, const std::string& animation, const std::string& skin, double time) const;

private:
    struct Placed {
        std::string slot, picture;
        double x, y, rotation, scaleX, scaleY;  // y down
        double width, height;
        Colour colour;
        bool isAdditive;
    };

    [[nodiscard]] std::vector<Placed> pose(const std::string& animation, const std::string& skin,
                                           double time) const;
    void drawText(Pen& pen, const Placed& placed) const;

    struct File;
    std::shared_ptr<const File> _file;
    FindPicture _findPicture;
    std::map<std::string, std::string> _texts;
    std::map<std::string, BoxChange> _boxChanges;
};

}  // namespace atelier
