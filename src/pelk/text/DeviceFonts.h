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

    /// Lists them, on any thread: the first letter that the game's fonts lack would wait for it.
    static void prepare();

    /// The best typeface that has the letter, nothing when no font has it.
    [[nodiscard]] std::shared_ptr<const Typeface> find(char32_t letter, bool bold);

private:
    struct Installed;

    std::vector<Installed> _installed;  // the most fitting first
};

}  // namespace pelk
