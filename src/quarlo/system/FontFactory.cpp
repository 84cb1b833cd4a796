/*
 * Serves fonts from a list that is searched before anything is loaded; when memory runs short,
 * those held by nobody else are dropped.
 */
#include "quarlo/system/FontFactory.h"

#include "quarlo/config/Config.h"
#include "quarlo/device/System.h"

#include <algorithm>

namespace quarlo {

FontFactory::FontFactory() {
    system().addOnFreeMemoryCallback([this](MemoryNeed) {
        // A count of 1 means that the list is the sole owner.
        std::erase_if(_fonts, [](const Entry& entry) { return entry.font.use_count() == 1; });
    });
}

std::shared_ptr<pelk::Font> FontFactory::getFont(const std::string& file, double textSize,
                                                 double strokeSize) {
    const auto known = std::find_if(_fonts.begin(), _fonts.end(), [&](const Entry& entry) {
        // Sizes have to match exactly: 24 and 24.5 make two fonts.
        return entry.file == file && entry.textSize == textSize && entry.strokeSize == strokeSize;
    });
    if (known != _fonts.end()) return known->font;

    auto font = std::make_shared<pelk::Font>(config().getBundlePath() + file, textSize, strokeSize);
    font->preload("0");
    _fonts.push_back({file, textSize, strokeSize, font});
    return font;
}

}  // namespace quarlo
