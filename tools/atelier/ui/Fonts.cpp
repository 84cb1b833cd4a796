#include "atelier/ui/Fonts.h"

#include "atelier/ui/LayoutLine.h"

#include <sstream>

namespace atelier {

namespace fs = std::filesystem;

namespace {

// BUNDLE-NAME PACKAGE FILE
void copyFonts(const fs::path& list, BundleWriter& bundle) {
    std::istringstream lines(readWhole(list));
    for (std::string text; std::getline(lines, text);) {
        const LayoutLine line(text);
        if (line.isEmpty()) continue;
        const std::string& package = line.word(1);
        bundle.write(line.word(0), readWhole(fs::path("/usr/share/fonts") / line.word(2)));
        bundle.write("fonts/licences/" + package + ".txt",
                     readWhole(fs::path("/usr/share/doc") / package / "copyright"));
    }
}

}  // namespace

Job fontJob(const Art& art) {
    const fs::path list = art.recipes / "ui/fonts.list";
    return {
        .name = "fonts", .inputs = {list}, .bake = [list](BundleWriter& bundle) { copyFonts(list, bundle); }};
}

}  // namespace atelier
