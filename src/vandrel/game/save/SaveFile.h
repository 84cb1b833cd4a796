#pragma once

#include "pelk/base/Json.h"
#include "pelk/base/WhileAlive.h"
#include "quarlo/tools/FileHandler.h"
#include "vandrel/game/save/boughtGems.h"

#include <atomic>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace vandrel {

/// The player's city on the disk. Nothing that can't be read is ever written over.
class SaveFile {
public:
    static constexpr const char* kClassName = "vandrel.game.SaveFile";
    /// The save's member with the game's time; those beside it are the records of `SavedRoots`.
    static constexpr const char* timeRoot = "timestamp";

    struct Content {
        enum class Origin {
            saved,
            firstCity,  ///< there was no save
            damaged,    ///< the first city, too; what was there now lies beside the save
        } origin = Origin::saved;
        pelk::Json state;  ///< null when not even the first city can be read
    };
    /// Begins to read it beside the game: `read` is quick as soon as it has come.
    void prepare();
    [[nodiscard]] bool isComing() const { return _coming && !_coming->hasCome; }
    [[nodiscard]] Content read();
    /// A new player's city. What was saved stays on the disk until the next save.
    [[nodiscard]] static Content firstCity();
    /// Whether somebody has played here before.
    [[nodiscard]] static bool exists();
    /// Whether that city can be read. One that is damaged is put aside now.
    [[nodiscard]] bool hasCity();

    /// Encodes and writes it beside the game. `done` hears what lies on the disk, or nothing when it could
    /// not be written.
    void write(pelk::Json state, std::function<void(const std::optional<quarlo::StoredFile>& stored)> done);
    /// Waits until what was given to write is on the disk.
    void finish() const;

    // The copy on the server

    /// By which the player tells two copies of the city apart.
    struct Signature {
        double timestamp = 0;  ///< the game's time when it was saved; 0 when it never was
        std::optional<int> level;
    };
    /// The signature of the city as it was last read or written.
    [[nodiscard]] Signature signature();
    /// The checksum of the save as it lies on the disk.
    [[nodiscard]] static std::optional<std::string> checksum();

    /// Remembers that the server gets, or has, the copy with this checksum. `done` is called once that is on
    /// the disk, or can't be written.
    void markShared(const std::string& checksum, const std::function<void()>& done = [] {});
    /// This device's city comes from none of the server's copies, so the next login asks which one counts. It
    /// is written only once that is on the disk.
    void forgetShared();
    /// Whether this device's city comes from that copy; nothing when it never shared one.
    [[nodiscard]] std::optional<bool> comesFrom(const std::string& checksum) const;

    /// Whether the text is a city as the server keeps it.
    [[nodiscard]] static bool isCity(const std::string& stored);
    /// What was bought in the server's copy, which the player gives up, and never reached this device's city.
    [[nodiscard]] static BoughtGems gemsOnlyIn(const std::string& stored);
    /// The server's copy with the gems that were bought on this device and never reached it.
    [[nodiscard]] static std::string withBoughtGems(const std::string& stored);
    /// Takes the server's copy. The one that was here stays beside it, until `forgetReplaced`.
    [[nodiscard]] bool replace(const std::string& stored);
    static void forgetReplaced();

private:
    struct Coming {
        std::optional<pelk::Json> city;  ///< nothing when it can't be read
        std::atomic<bool> hasCome = false;
    };
    void takeComing();
    [[nodiscard]] Content readContent();
    void putAside();
    [[nodiscard]] std::vector<std::string> sharedCopies() const;

    std::shared_ptr<Coming> _coming;
    std::optional<Content> _read;  ///< for its signature, and not yet asked for
    struct Known {
        bool isCity = false;  ///< and not what a new player begins with
        Signature signature;
    };
    std::optional<Known> _known;  ///< of the save as it was last read or written
    int _replacements = 0;
    bool _isForgettingUnwritten = false;  ///< the disk was full when the shared copies were to be forgotten
    pelk::WhileAlive _whileAlive;
};

[[nodiscard]] SaveFile& saveFile();

}  // namespace vandrel
