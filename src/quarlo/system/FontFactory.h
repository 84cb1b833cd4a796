#pragma once

#include "pelk/text/Font.h"

#include <memory>
#include <string>
#include <vector>

namespace quarlo {

/// Loads each font once for a size and an outline, and hands it out to all.
class FontFactory {
public:
    FontFactory();

    /// `file` as the configuration's fonts name it, relative to the bundle.
    [[nodiscard]] std::shared_ptr<pelk::Font> getFont(const std::string& file, double textSize,
                                                      double strokeSize = 0);

private:
    struct Entry {
        std::string file;
        double textSize, strokeSize;
        std::shared_ptr<pelk::Font> font;
    };
    std::vector<Entry> _fonts;
};

[[nodiscard]] FontFactory& fontFactory();

}  // namespace quarlo
