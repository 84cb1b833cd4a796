#include "pelk/text/DeviceFonts.h"

#include <fontconfig/fontconfig.h>

#include <string>

namespace pelk {

namespace {

/// A font as the device lists it.
struct Listed {
    std::string path;
    int index = 0;
    bool bold = false;
    std::shared_ptr<FcCharSet> letters;
};

std::vector<Listed> listFonts() {
    std::vector<Listed> fonts;
    const std::unique_ptr<FcConfig, decltype(&FcConfigDestroy)> config(FcInitLoadConfigAndFonts(),
                                                                       FcConfigDestroy);
    if (!config) return fonts;

    const std::unique_ptr<FcPattern, decltype(&FcPatternDestroy)> wish(FcPatternCreate(), FcPatternDestroy);
    for (const char* family : {"Noto Sans", "sans-serif"}) {
        FcPatternAddString(wish.get(), FC_FAMILY, reinterpret_cast<const FcChar8*>(family));
    }
    FcPatternAddInteger(wish.get(), FC_WEIGHT, FC_WEIGHT_BOLD);
    FcPatternAddBool(wish.get(), FC_SCALABLE, FcTrue);
    FcConfigSubstitute(config.get(), wish.get(), FcMatchPattern);
    FcDefaultSubstitute(wish.get());

    FcResult result = FcResultNoMatch;
    const std::unique_ptr<FcFontSet, decltype(&FcFontSetDestroy)> sorted(
        FcFontSort(config.get(), wish.get(), FcFalse, nullptr, &result), FcFontSetDestroy);
    if (!sorted) return fonts;

    for (int i = 0; i < sorted->nfont; ++i) {
        const FcPattern* font = sorted->fonts[i];
        FcChar8* path = nullptr;
        FcCharSet* letters = nullptr;
        int index = 0, weight = 0;
        FcBool scalable = FcFalse, colored = FcFalse;
        FcPatternGetBool(font, FC_SCALABLE, 0, &scalable);
        FcPatternGetBool(font, FC_COLOR, 0, &colored);
        FcPatternGetInteger(font, FC_INDEX, 0, &index);
        FcPatternGetInteger(font, FC_WEIGHT, 0, &weight);
        if (!scalable || colored || FcPatternGetString(font, FC_FILE, 0, &path) != FcResultMatch ||
            FcPatternGetCharSet(font, FC_CHARSET, 0, &letters) != FcResultMatch) {
            continue;
        }
        fonts.push_back({.path = reinterpret_cast<const char*>(path),
                         .index = index,
                         .bold = weight >= FC_WEIGHT_DEMIBOLD,
                         .letters = {FcCharSetCopy(letters), FcCharSetDestroy}});
    }
    return fonts;
}

/// The most fitting first. Once for the whole run: it takes several frames.
const std::vector<Listed>& listedFonts() {
    static const std::vector<Listed> fonts = listFonts();
    return fonts;
}

}  // namespace

struct DeviceFonts::Installed {
    const Listed* font;
    std::shared_ptr<const Typeface> asDrawn, bolder;  // opened when first needed
    bool broken = false;
};

DeviceFonts::DeviceFonts() = default;
DeviceFonts::~DeviceFonts() = default;

void DeviceFonts::prepare() { (void)listedFonts(); }

std::shared_ptr<const Typeface> DeviceFonts::find(char32_t letter, bool bold) {
    if (_installed.empty()) {
        for (const Listed& font : listedFonts()) _installed.push_back({.font = &font});
    }
    for (Installed& installed : _installed) {
        const Listed& font = *installed.font;
        if (installed.broken || !FcCharSetHasChar(font.letters.get(), letter)) continue;

        const bool embolden = bold && !font.bold;
        std::shared_ptr<const Typeface>& typeface = embolden ? installed.bolder : installed.asDrawn;
        if (!typeface) {
            using enum Typeface::Weight;
            typeface = Typeface::open(font.path, font.index, embolden ? bolder : asDrawn);
        }
        if (typeface) return typeface;
        installed.broken = true;
    }
    return nullptr;
}

}  // namespace pelk
