#include "vandrel/game/base/readableText.h"

#include "pelk/base/letters.h"
#include "quarlo/base/strings.h"

#include <algorithm>

namespace vandrel {

std::string readableText(const std::string& text, std::size_t longest) {
    std::string readable = pelk::firstLetters(text, longest);
    // A hundred line breaks would push the next message off the screen.
    std::ranges::replace_if(readable, [](unsigned char letter) { return letter < ' '; }, ' ');
    // Marks that set the direction of all that follows: U+202A to U+202E and U+2066 to U+2069.
    for (const char* mark :
         {"\u202A", "\u202B", "\u202C", "\u202D", "\u202E", "\u2066", "\u2067", "\u2068", "\u2069"}) {
        if (readable.find(mark) != std::string::npos) readable = quarlo::replaceAll(readable, mark, "");
    }
    return readable;
}

}  // namespace vandrel
