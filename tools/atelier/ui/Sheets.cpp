// Contact sheets of the screens: every look and every animation at its key moments.
#include "atelier/check/SkeletonView.h"
#include "atelier/ui/Icon.h"
#include "atelier/ui/Interface.h"
#include "atelier/ui/LayoutSkeleton.h"
#include "atelier/ui/ScreenCollection.h"
#include "atelier/ui/ScreenSheets.h"

#include <algorithm>

namespace atelier {

namespace {

// One moment of a skeleton: which animation, in which skin, at what time, and what to write below
// it.
struct Scene {
    std::string caption, animation, skin;
    double time;
};

SkeletonView viewOf(const ScreenCollection& screens, const Layout& layout) {
    const LayoutSkeleton built = buildSkeleton(layout);
    // Names that the layout orders itself come before the listed pictures. The collection is
    // copied because the view keeps this lambda and is drawn after the caller's collection is
    // gone.
    return {built.skeleton.toJson(), [screens, pictures = built.pictures](const std::string& name) {
                const auto found = pictures.find(name);
                return found == pictures.end() ? screens.findListed(name) : drawPiece(name, found->second);
            }};
}

// The words of one look, in boxes as the code sets them.
SkeletonView withExamples(SkeletonView view, const Layout& layout, const std::string& skin) {
    std::map<std::string, std::string> texts;
    std::map<std::string, SkeletonView::BoxChange> changes;
    for (const LayoutItem& item : layout.items) {
        // An item that names no skins belongs to all of them.
        const bool isWorn =
            item.skins.empty() || std::find(item.skins.begin(), item.skins.end(), skin) != item.skins.end();
        if (!item.text || !isWorn) continue;
        const TextStyle& style = *item.text;
        // An empty example leaves the skeleton's own text alone, yet the box is still changed
        // below. If two worn items share a tag, the later one wins.
        if (!style.example.empty()) texts[style.tag] = style.example;
        changes[style.tag] = {style.boxScaleX, style.boxScaleY, style.offset};
    }
    view.setTexts(std::move(texts));
    view.setBoxChanges(std::move(changes));
    return view;
}

// The look at rest: the first animation that the game loops by itself.
std::string restingAnimation(const SkeletonView& view) {
    const std::vector<std::string> names = view.animations();
    for (const char* usual : {"idle", "animation", "everything_visible", "idle_fixed"}) {
        if (std::find(names.begin(), names.end(), usual) != names.end()) return usual;
    }
    // An empty name stands for a skeleton without animations.
    return names.empty() ? "" : names.front();
}

std::vector<Scene> scenesOf(const SkeletonView& view) {
    std::vector<Scene> scenes;
    std::vector<std::string> skins = view.skins();
    // Beside other skins the default is dropped; when it stands alone it is the look to show.
    if (skins.size() > 1) std::erase(skins, "default");
    const std::string resting = restingAnimation(view);
    for (const std::string& skin : skins)
        scenes.push_back({skins.size() > 1 ? skin : resting, resting, skin, view.length(resting)});
    for (const std::string& animation : view.animations()) {
        if (animation == resting) continue;
        const double length = view.length(animation);
        // An animation without length has no middle that differs from its end, so it gets one
        // scene.
        if (length > 0) scenes.push_back({animation + ", middle", animation, skins.front(), length / 2});
        scenes.push_back({animation + ", end", animation, skins.front(), length});
    }
    return scenes;
}

struct Cell {
    std::string caption;
    SkeletonView view;
    Scene scene;
    Rect extent;
};

// Cells side by side, each drawn at the same scale as long as it fits.
Sheet sheetOf(const std::string& name, std::vector<Cell> cells, double cellWidth, double cellHeight,
              int columns) {
    // Rounds up: 9 cells in 4 columns give (9 + 3) / 4 = 3 rows.
    const int rows = (static_cast<int>(cells.size()) + columns - 1) / columns;
    return {
        name, cellWidth * columns, cellHeight * rows, [=](Pen& pen) {
            pen.rect(0, 0, cellWidth * columns, cellHeight * rows).fill(mix(grass, teal, 0.35));
            for (size_t i = 0; i < cells.size(); ++i) {
                const double x = cellWidth * static_cast<double>(i % columns),
                             y = cellHeight * static_cast<double>(i / columns);
                const Cell& cell = cells[i];
                // At most half size, less if the extent would not fit: in a cell of 480 by 340, an
                // extent of 1136 by 640 gets min(0.5, 464 / 1136, 306 / 640), about 0.41. The
                // floor of 1 keeps an empty extent from dividing by zero.
                const double scale = std::min({0.5, (cellWidth - 16) / std::max(1.0, cell.extent.width),
                                               (cellHeight - 34) / std::max(1.0, cell.extent.height)});
                // Puts the middle of the extent, not the skeleton's origin, 8 above the middle of
                // the cell, which leaves the caption its strip below.
                const Point middle =
                    Point{x + cellWidth / 2, y + cellHeight / 2 - 8} - cell.extent.centre() * scale;
                pen.rect(x + 2, y + 2, cellWidth - 4, cellHeight - 4).stroke(fade(ink, 0.2), 1).inside([&] {
                    pen.at(middle.x, middle.y, scale, 0, [&] {
                        cell.view.draw(pen, cell.scene.animation, cell.scene.skin, cell.scene.time);
                    });
                });
                pen.text(cell.caption, x + cellWidth / 2, y + cellHeight - 13, 13, ink);
            }
        }};
}

Sheet overview(const std::string& name, const ScreenCollection& screens, const std::string& folder) {
    std::vector<Cell> cells;
    for (const std::filesystem::path& file : screens.files()) {
        const Layout layout = screens.read(file);
        // Each folder is passed with its closing slash, so "ui/popups/" does not match a neighbour
        // whose name merely starts alike, though it does take in subfolders. An empty folder
        // matches all layouts.
        if (!layout.bundleName.starts_with(folder)) continue;
        const SkeletonView view = viewOf(screens, layout);
        const Scene scene = scenesOf(view).front();
        cells.push_back({file.stem().string(), withExamples(view, layout, scene.skin), scene,
                         view.extent(scene.animation, scene.skin, scene.time)});
    }
    return sheetOf(name, std::move(cells), 480, 340, 4);
}

Sheet detail(const std::string& name, const ScreenCollection& screens, const Layout& layout) {
    const SkeletonView view = viewOf(screens, layout);
    std::vector<Cell> cells;
    Rect widest{0, 0, 1, 1};
    for (const Scene& scene : scenesOf(view)) {
        const Rect extent = view.extent(scene.animation, scene.skin, scene.time);
        // The largest area wins; the start of 1 by 1 stands in when no scene has a larger extent.
        if (extent.width * extent.height > widest.width * widest.height) widest = extent;
        cells.push_back({scene.caption, withExamples(view, layout, scene.skin), scene, extent});
    }
    // One shared extent gives all cells the same scale and origin, so that shifts and changes of
    // size between moments can be compared by eye.
    for (Cell& cell : cells) cell.extent = widest;
    const int columns = cells.size() > 2 ? 3 : static_cast<int>(cells.size());
    // At least one column, as sheetOf() divides by the number.
    return sheetOf(name, std::move(cells), 640, 460, std::max(1, columns));
}

Sheet iconSheet() {
    const std::vector<std::string_view> names = iconNames();
    const int columns = 12, rows = (static_cast<int>(names.size()) + columns - 1) / columns;
    return {"icons", 1136, rows * 112.0, [=](Pen& pen) {
                pen.rect(0, 0, 1136, rows * 112.0).fill(grass);
                for (size_t i = 0; i < names.size(); ++i) {
                    // The middles run from 58 to 58 + 11 * 92 = 1070, which leaves 66 to the right
                    // edge for the small copy beside the last icon.
                    const Point at{58 + static_cast<double>(i % columns) * 92,
                                   56 + static_cast<double>(i / columns) * 112};
                    const Icon icon = findIcon(std::string(names[i]));
                    place(pen, icon, at, 0.76, 0, 5);
                    place(pen, icon, at + Point{40, 30}, 0.24);
                    pen.text(std::string(names[i]), at.x, at.y + 50, 13, ink);
                }
            }};
}

Sheet listedSheet(const ScreenCollection& screens) {
    std::vector<ListedPicture> pictures = screens.listed();
    // These draw nothing and would leave blank cells.
    std::erase_if(pictures, [](const ListedPicture& picture) { return picture.order.recipe == "empty"; });
    const int columns = 12, rows = (static_cast<int>(pictures.size()) + columns - 1) / columns;
    return {"pictures", columns * 150.0, rows * 130.0, [=](Pen& pen) {
                pen.rect(0, 0, columns * 150.0, rows * 130.0).fill(mix(grass, teal, 0.35));
                for (size_t i = 0; i < pictures.size(); ++i) {
                    const Picture picture = drawPiece(pictures[i].name, pictures[i].order);
                    // The room includes the margin, so shadows fit as well. A room of 400 by 100
                    // gets min(0.5, 140 / 400, 100 / 100) = 0.35.
                    const double scale = std::min({0.5, 140 / picture.room.width, 100 / picture.room.height});
                    const Point middle{75 + static_cast<double>(i % columns) * 150,
                                       55 + static_cast<double>(i / columns) * 130};
                    pen.at(middle.x, middle.y, scale, 0, [&] { picture.draw(pen); });
                    const std::string& name = pictures[i].name;
                    // Without a slash, npos + 1 wraps round to 0 and the whole name is shown.
                    pen.text(name.substr(name.rfind('/') + 1), middle.x, middle.y + 62, 10, ink);
                }
            }};
}

}  // namespace

std::vector<Sheet> interfaceSheets(const Art& art) {
    const ScreenCollection screens(art.recipes / "ui");
    std::vector<Sheet> sheets{iconSheet(), listedSheet(screens), overview("ui", screens, "")};
    // Holding references is enough here, since screenSheets() calls it before returning and keeps
    // no copy.
    const auto viewLayout = [&](const Layout& layout, const std::string& skin) {
        return withExamples(viewOf(screens, layout), layout, skin);
    };
    for (Sheet& screen : screenSheets(screens, viewLayout)) sheets.push_back(std::move(screen));
    std::vector<std::string> folders;
    for (const std::filesystem::path& file : screens.files()) {
        const std::string name = screens.bundleNameOf(file), folder = name.substr(0, name.rfind('/'));
        // A folder's overview is added when its first file turns up, just ahead of that file's
        // detail sheet.
        if (std::find(folders.begin(), folders.end(), folder) == folders.end()) {
            folders.push_back(folder);
            sheets.push_back(overview(folder, screens, folder + "/"));
        }
        sheets.push_back(detail(name.substr(0, name.rfind('.')), screens, screens.read(file)));
    }
    return sheets;
}

}  // namespace atelier
