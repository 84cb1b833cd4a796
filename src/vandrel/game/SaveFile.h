#pragma once

#include "pelk/base/Json.h"

#include <functional>
#include <string>

namespace vandrel {

/// The player's city on the disk. Nothing that can't be read is ever written over.
class SaveFile {
public:
    static constexpr const char* kClassName = "vandrel.game.SaveFile";

    struct Content {
        enum class Origin {
            saved,
            firstCity,  ///< there was no save
            damaged,    ///< the first city, too; what was there now lies beside the save
        } origin = Origin::saved;
        pelk::Json state;  ///< null when not even the first city can be read
    };
    [[nodiscard]] Content read() const;
    /// Whether somebody has played here before.
    [[nodiscard]] static bool exists();

    /// Encodes and writes it beside the game. `done` hears whether it is on the disk.
    void write(pelk::Json state, std::function<void(bool written)> done) const;
    /// Waits until what was given to write is on the disk.
    void finish() const;
};

}  // namespace vandrel
