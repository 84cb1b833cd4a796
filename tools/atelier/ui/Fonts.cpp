#include "atelier/ui/Fonts.h"

#include "atelier/ui/LayoutLine.h"

#include <sstream>

namespace atelier {

namespace fs = std::filesystem;

namespace {

// Some packages name this file in place of the licence's text. Phones don't have it.
std::string licenceOf(const std::string& package) {
    constexpr const char* apache = "/usr/share/common-licenses/Apache-2.0";
    std::string licence = readWhole(fs::path("/usr/share/doc") / package / "copyright");
    if (licence.find(apache) != std::string::npos) licence += '\n' + readWhole(apache);
    return licence;
}

// BUNDLE-NAME PACKAGE FILE...
std::string readFont(const LayoutLine& line) {
    const fs::path fonts = "/usr/share/fonts";
    for (const std::string& file : line.wordsFrom(2)) {
        if (fs::exists(fonts / file)) return readWhole(fonts / file);
    }
    throw std::runtime_error("cannot find the font of " + line.word(1) + " in " + fonts.string());
}

void copyFonts(const fs::path& list, BundleWriter& bundle) {
    std::istringstream lines(readWhole(list));
    for (std::string text; std::getline(lines, text);) {
        const LayoutLine line(text);
        if (line.isEmpty()) continue;
        const std::string& package = line.word(1);
        bundle.write(line.word(0), readFont(line));
        bundle.write("fonts/licences/" + package + ".txt", licenceOf(package));
    }
}

}  // namespace

Job fontJob(const Art& art) {
    const fs::path list = art.recipes / "ui/fonts.list";
    return {
        .name = "fonts", .inputs = {list}, .bake = [list](BundleWriter& bundle) { copyFonts(list, bundle); }};
}

}  // namespace atelier
