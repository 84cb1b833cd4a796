#pragma once

#include "pelk/text/Typeface.h"

#include <memory>
#include <vector>

namespace pelk {

/// The fonts that are installed on the device: they show the letters that the game's own fonts lack.
class DeviceFonts {
public:
    DeviceFonts();
    ~DeviceFonts();

    /// The best typeface that has the letter, nothing when no font has it.
    [[nodiscard]] std::shared_ptr<const Typeface> find(char32_t letter, bool bold);

private:
    struct Installed;
    void list();

    std::vector<Installed> _installed;  // the most fitting first; listed when the first letter is missing
    bool _listed = false;
};

}  // namespace pelk
