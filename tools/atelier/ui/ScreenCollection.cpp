/*
 * Reads the list of pictures and collects the layout paths once, at construction; the layouts
 * themselves are read on each call of read(), and a listed picture is made from its order on each
 * call of findListed().
 */
#include "atelier/ui/ScreenCollection.h"

#include "atelier/bake/BundleWriter.h"
#include "atelier/recipes/words.h"
#include "atelier/ui/LayoutLine.h"

#include <algorithm>
#include <sstream>

namespace atelier {

namespace fs = std::filesystem;

namespace {

// NAME WIDTH HEIGHT RECIPE [alone]
std::vector<ListedPicture> readList(const fs::path& file) {
    std::vector<ListedPicture> pictures;
    if (!fs::exists(file)) return pictures;
    std::istringstream lines(readWhole(file));
    int number = 0;
    for (std::string text; std::getline(lines, text);) {
        const std::string place = file.string() + ", line " + std::to_string(++number);
        naming(place, [&] {
            const LayoutLine line(text);
            // This leaves the lambda, not the loop: blank lines are skipped but still counted, so
            // the place in an error matches the file.
            if (line.isEmpty()) return;
            pictures.push_back({line.word(0),
                                {line.word(3), line.number(1), line.number(2), 0.5, place},
                                line.has("alone")});
        });
    }
    return pictures;
}

}  // namespace

ScreenCollection::ScreenCollection(const fs::path& folder)
    : _folder(folder), _listed(readList(folder / "pictures.list")) {
    // Iterating over a folder that does not exist would throw; this leaves the collection empty
    // instead.
    if (!fs::exists(folder)) return;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder)) {
        if (entry.path().extension() == ".layout") _files.push_back(entry.path());
    }
    // Directories are walked in no fixed order; sorting gives the same sheets in the same order on
    // each run.
    std::sort(_files.begin(), _files.end());
}

std::string ScreenCollection::bundleNameOf(const fs::path& file) const {
    const std::string name = fs::relative(file, _folder).replace_extension(".json").generic_string();
    const std::string elsewhere = "bundle/";
    return name.starts_with(elsewhere) ? name.substr(elsewhere.size()) : "ui/" + name;
}

Layout ScreenCollection::read(const fs::path& file) const { return readLayout(file, bundleNameOf(file)); }

std::optional<Picture> ScreenCollection::findListed(const std::string& name) const {
    for (const ListedPicture& picture : _listed) {
        // Without a dot, rfind gives npos and the whole name is compared. The first match wins.
        if (picture.name.substr(0, picture.name.rfind('.')) == name) return drawPiece(name, picture.order);
    }
    return std::nullopt;
}

}  // namespace atelier
