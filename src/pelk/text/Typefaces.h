#pragma once

#include "pelk/text/DeviceFonts.h"
#include "pelk/text/LetterSheets.h"
#include "pelk/text/Typeface.h"

#include <map>
#include <memory>
#include <string>
#include <unordered_map>

namespace pelk {

/// What all fonts share: the files opened so far, the device's fonts and the drawn letters.
/// Exists as long as one font does.
struct TextStock {
    [[nodiscard]] static std::shared_ptr<TextStock> get();

    std::map<std::string, std::shared_ptr<const Typeface>> files;
    DeviceFonts deviceFonts;
    LetterSheets sheets;
};

/// The typeface of a font file, with those of the device that step in for letters it lacks.
class Typefaces {
public:
    /// A missing or broken file gives a log line; everything then comes from the device.
    explicit Typefaces(const std::string& path);

    /// Sets the lines' height. nullptr only when neither the file nor any font of the device can be used.
    [[nodiscard]] const Typeface* main() const { return _main; }
    /// nullptr when no font has the letter.
    [[nodiscard]] const Typeface* find(char32_t letter) const;
    [[nodiscard]] LetterSheets& sheets() const { return _stock->sheets; }

private:
    std::shared_ptr<TextStock> _stock;
    const Typeface* _main = nullptr;
    mutable std::unordered_map<char32_t, const Typeface*> _substitutes;
};

}  // namespace pelk
