#pragma once

#include <string>

namespace vandrel {

/// A text of the tables: looked up by its key when shown, in English when the language lacks it.
struct GameText {
    std::string key;
    std::string english;

    friend bool operator==(const GameText&, const GameText&) = default;
};

}  // namespace vandrel
