#pragma once

#include "atelier/draw/Palette.h"
#include "atelier/draw/Pen.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace atelier {

/// Draws a small picture in a box from -50 to 50.
using Icon = std::function<void(Pen&)>;

/// Colours chosen for an icon; those left out keep the icon's own.
class Tints {
public:
    explicit Tints(std::vector<Colour> chosen = {}) : _chosen(std::move(chosen)) {}

    [[nodiscard]] Colour at(size_t place, Colour own) const {
        return place < _chosen.size() ? _chosen[place] : own;
    }

private:
    std::vector<Colour> _chosen;
};

struct IconRecipe {
    std::string_view name;
    void (*draw)(Pen&, const Tints&);
};

/// An icon by its recipe: a name and its colours, such as "key:sky" or "house:sun:cherry". Throws on an
/// unknown name.
[[nodiscard]] Icon findIcon(const std::string& recipe);
[[nodiscard]] std::vector<std::string_view> iconNames();

/// Puts an icon somewhere; with an edge it becomes a sticker.
void place(Pen& pen, const Icon& icon, Point middle, double scale, double turn = 0, double edge = 0);

// The families that make up the collection.
[[nodiscard]] const std::vector<IconRecipe>& signIcons();
[[nodiscard]] const std::vector<IconRecipe>& thingIcons();
[[nodiscard]] const std::vector<IconRecipe>& cityIcons();
[[nodiscard]] const std::vector<IconRecipe>& peopleIcons();

}  // namespace atelier
