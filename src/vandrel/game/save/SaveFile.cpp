/*
 * Reads, checks and writes the player's save, and keeps beside it a list of checksums of the
 * copies shared with the server. Reading takes what `prepare` fetched beside the game, or else
 * tries the save, the replaced copy and the bundled first city in turn. Reads and finished writes
 * refresh `_known`, from which `signature` and `hasCity` answer. `replace` drops all that was held
 * in memory. As long as the list of checksums could not be cleared, `write` refuses to store
 * anything.
 */
#include "vandrel/game/save/SaveFile.h"

#include "pelk/Platform.h"
#include "pelk/base/contains.h"
#include "pelk/files/digest.h"
#include "pelk/files/files.h"
#include "quarlo/config/Config.h"
#include "quarlo/log/Logger.h"
#include "quarlo/serialization/Saved.h"
#include "quarlo/serialization/Serializer.h"
#include "quarlo/tools/SafeFile.h"
#include "vandrel/game/GameController.h"

#include <memory>
#include <utility>

namespace vandrel {
namespace {

using pelk::Json;
using quarlo::fileHandler;
using quarlo::PathType;

constinit const quarlo::Logger saveFileLog(SaveFile::kClassName);

constexpr const char* fileName = "user_data.json";
constexpr const char* replacedName = "replaced_user_data.json";
constexpr const char* sharedName = "shared_saves.json";
constexpr quarlo::FileOptions options{.checksum = true, .base64 = true};
// Without base64, because the texts that `replace` moves around are encoded already; a second
// round would make them unreadable for `readCity`.
constexpr quarlo::FileOptions asStored{.checksum = true};

constexpr const char* noCopy = "";

/// The server may have missed all but the oldest of them: on a slow line, or while its disk is full.
constexpr std::size_t rememberedCopies = 200;

/// A save that lacks its city, or whom it belongs to, is none: it would open as an empty one and be written
/// over. The same goes for one that was never lived in.
std::optional<Json> cityIn(const std::optional<std::string>& text) {
    std::optional<Json> state = text ? pelk::parseJson(*text) : std::nullopt;
    const Json* city = state ? pelk::findMember(*state, "gameController") : nullptr;
    const Json* player = city ? pelk::findMember(*city, "player") : nullptr;
    const Json* structures = city ? pelk::findMember(*city, "mapobjects") : nullptr;
    // An empty "mapobjects" passes only if the player has a "level", so a city whose structures
    // are all gone still counts. The tag must be that of the game controller as well.
    const bool isWhole = player && player->is_object() && structures && structures->is_array() &&
                         !(structures->empty() && !pelk::findMember(*player, "level")) &&
                         pelk::readText(*city, quarlo::tagKey) == quarlo::typeId(GameController::kClassName);
    return isWhole ? state : std::nullopt;
}

std::optional<Json> readCity(const char* name) {
    return cityIn(fileHandler().readFile(name, PathType::documents, options));
}

Json readFirstCity() {
    // The first city has the save's file name, but lies in the bundle. If it can't be read either,
    // the result is a null state and not an error.
    const std::string file = quarlo::config().game.defaultPath + fileName;
    std::optional<Json> state = fileHandler().readJsonFile(file, PathType::bundle);
    if (!state) saveFileLog.error("Could not load", fileName, "from either documents or", file);
    return std::move(state).value_or(Json());
}

SaveFile::Signature signatureOf(const Json& state) {
    const Json* city = pelk::findMember(state, "gameController");
    const Json* player = city ? pelk::findMember(*city, "player") : nullptr;
    return {.timestamp = pelk::readNumber(state, SaveFile::timeRoot).value_or(0),
            .level = player ? pelk::readInt(*player, "level") : std::nullopt};
}

std::vector<std::string> readShared() {
    std::vector<std::string> checksums;
    if (!fileHandler().fileExists(sharedName, PathType::documents)) return checksums;
    const Json list = fileHandler().readJsonFile(sharedName, PathType::documents).value_or(Json());
    for (const Json& checksum : list) {
        // Entries that aren't texts are passed over, and the others keep their order, oldest
        // first.
        if (checksum.is_string()) checksums.push_back(checksum);
    }
    return checksums;
}

}  // namespace

// Reading

void SaveFile::prepare() {
    if (_read) return;
    const std::string path = fileHandler().getFullPath(fileName, PathType::documents).value_or("");
    // The job holds a share of its own, so it can still finish after `replace` has let go of
    // `_coming`.
    _coming = std::make_shared<Coming>();
    // In its turn: what was given to write before is on the disk by then.
    pelk::platform().fileWriter.run(
        [coming = _coming, path] {
            const auto stored = quarlo::SafeFile(path).read();
            if (stored) coming->city = cityIn(pelk::fromBase64(stored->text));
            // Must come last: once `isComing` sees it, the city has to be complete.
            coming->hasCome = true;
            return true;
        },
        {}, path);
}

void SaveFile::takeComing() {
    if (!_coming) return;
    // Waits for the job of `prepare` on this path; before that, the city may still be being filled
    // in.
    pelk::platform().fileWriter.finishWriting(
        fileHandler().getFullPath(fileName, PathType::documents).value_or(""));
    // Without a city `_read` stays as it is, and `read` goes through `readContent`, which can also
    // put a damaged save aside.
    if (const auto coming = std::exchange(_coming, nullptr); coming->city) {
        _read = Content{Content::Origin::saved, std::move(*coming->city)};
    }
}

SaveFile::Content SaveFile::read() {
    takeComing();
    // What was read ahead is given out once; a second `read` goes to the disk again.
    Content content = _read ? *std::exchange(_read, std::nullopt) : readContent();
    const bool isCity = content.origin == Content::Origin::saved;
    _known = {isCity, isCity ? signatureOf(content.state) : Signature()};
    return content;
}

SaveFile::Content SaveFile::readContent() {
    using Origin = Content::Origin;
    // Asked before `putAside` moves the file away. Asked afterwards, a damaged save would pass for
    // a first start, and the player would not be told.
    const bool isThere = exists();
    if (std::optional<Json> state = readCity(fileName)) return {Origin::saved, std::move(*state)};
    if (isThere) putAside();
    // Here the city is found that `replace` kept, if its second write failed. `putAside` leaves it
    // in place, since its name doesn't begin with that of the save.
    if (std::optional<Json> state = readCity(replacedName)) return {Origin::saved, std::move(*state)};
    return {isThere ? Origin::damaged : Origin::firstCity, readFirstCity()};
}

/// All files whose names begin like the save's, so that somebody may still mend it.
void SaveFile::putAside() {
    const std::string folder = quarlo::config().getDocumentsPath();
    std::string aside;
    // Takes the first free number: with unreadable_1 and unreadable_2 there, the files go into
    // unreadable_3. The test for an empty name lets the first round run.
    for (int number = 1; aside.empty() || pelk::files::isDirectory(folder + aside); ++number) {
        aside = "unreadable_" + std::to_string(number);
    }
    pelk::files::makeDirectories(folder + aside);
    for (const std::string& name : pelk::files::listFiles(folder)) {
        if (!name.starts_with(fileName)) continue;
        pelk::files::rename(folder + name, folder + aside + "/" + name);
    }
    saveFileLog.error("The save can't be read. It was put aside into", folder + aside);
    // The server may hold the player's city as it was.
    forgetShared();
}

SaveFile::Content SaveFile::firstCity() { return {Content::Origin::firstCity, readFirstCity()}; }

// Writing

void SaveFile::write(Json state, std::function<void(const std::optional<quarlo::StoredFile>&)> done) {
    if (_isForgettingUnwritten) forgetShared();
    // Saving now would leave a city on the disk beside the old checksums, and after a restart it
    // would pass for one that comes from the server's copies. The caller hears of it as of a
    // failed write.
    if (_isForgettingUnwritten) return done(std::nullopt);
    saveFileLog.info("Game save start...");
    // Has to be taken before the state is moved into the document.
    const Known known{true, signatureOf(state)};
    // Shared, because work for another thread must be copyable; nobody else touches it.
    const auto document = std::make_shared<Json>(std::move(state));
    fileHandler().writeFileLater(
        fileName, [document] { return quarlo::Serializer::encode(std::move(*document)); },
        PathType::documents, options,
        _whileAlive([this, known, replacements = _replacements, done = std::move(done)](const auto& stored) {
            if (stored) saveFileLog.info("Game saved into", fileName);
            // The server's copy may have taken its place before this is told.
            if (stored && replacements == _replacements) _known = known;
            done(stored);
        }));
}

void SaveFile::finish() const { pelk::platform().fileWriter.finish(); }

// The copy on the server

SaveFile::Signature SaveFile::signature() {
    if (!_known) {
        Content content = read();
        // Put back, so that asking for the signature doesn't cost the next `read` another trip to
        // the disk.
        _read = std::move(content);
    }
    return _known->signature;
}

bool SaveFile::hasCity() {
    (void)signature();
    // `signature` was called only because it fills `_known`.
    return _known->isCity;
}

bool SaveFile::exists() { return fileHandler().fileExists(fileName, PathType::documents); }

std::optional<std::string> SaveFile::checksum() {
    return fileHandler().getChecksum(fileName, PathType::documents);
}

void SaveFile::markShared(const std::string& checksum, const std::function<void()>& done) {
    if (_isForgettingUnwritten) forgetShared();
    std::vector<std::string> checksums = sharedCopies();
    // A checksum that is already listed keeps its place, and nothing is written.
    if (pelk::contains(checksums, checksum)) return done();
    checksums.push_back(checksum);
    // With 200 in the list, a new one makes 201 and the first is dropped.
    if (checksums.size() > rememberedCopies) checksums.erase(checksums.begin());
    fileHandler().writeFileLater(sharedName, Json(checksums).dump(), PathType::documents, asStored,
                                 [done](const auto&) { done(); });
}

void SaveFile::forgetShared() {
    // A list with one entry, not an empty one: `comesFrom` takes an empty list to mean that no
    // copy was ever shared. If the write fails, the flag stays set, and `write` and `markShared`
    // try again.
    _isForgettingUnwritten =
        !fileHandler().writeFile(sharedName, Json::array({noCopy}).dump(), PathType::documents, asStored);
}

std::vector<std::string> SaveFile::sharedCopies() const {
    // The disk still holds the old list while the flag is set, so the answer is what should have
    // been written.
    return _isForgettingUnwritten ? std::vector<std::string>{noCopy} : readShared();
}

std::optional<bool> SaveFile::comesFrom(const std::string& checksum) const {
    const std::vector<std::string> checksums = sharedCopies();
    if (checksums.empty()) return std::nullopt;
    return pelk::contains(checksums, checksum);
}

bool SaveFile::isCity(const std::string& stored) { return cityIn(pelk::fromBase64(stored)).has_value(); }

BoughtGems SaveFile::gemsOnlyIn(const std::string& stored) {
    // If either city can't be read, no gems are reported.
    const std::optional<Json> own = readCity(fileName), givenUp = cityIn(pelk::fromBase64(stored));
    // The bare name would find this member instead of the function that compares two cities.
    return own && givenUp ? vandrel::gemsOnlyIn(*givenUp, *own) : BoughtGems();
}

std::string SaveFile::withBoughtGems(const std::string& stored) {
    const std::optional<Json> own = readCity(fileName);
    std::optional<Json> city = cityIn(pelk::fromBase64(stored));
    const BoughtGems gems = own && city ? vandrel::gemsOnlyIn(*own, *city) : BoughtGems();
    // With nothing to add, the text goes back byte for byte, without being decoded and encoded
    // anew.
    if (gems.empty()) return stored;
    payInto(*city, gems);
    return pelk::toBase64(quarlo::Serializer::encode(std::move(*city)));
}

bool SaveFile::replace(const std::string& stored) {
    const auto former = fileHandler().readFile(fileName, PathType::documents, asStored);
    // The former save must be stored first; if that fails, the save itself is still untouched.
    if (former && !fileHandler().writeFile(replacedName, *former, PathType::documents, asStored))
        return false;
    _coming.reset();
    _read.reset();
    _known.reset();
    // A write begun earlier compares this count when it ends, and then leaves `_known` alone
    // instead of setting the old city's signature.
    ++_replacements;
    return fileHandler().writeFile(fileName, stored, PathType::documents, asStored).has_value();
}

void SaveFile::forgetReplaced() {
    // Once it is deleted, `readContent` has only the first city to fall back on.
    if (fileHandler().fileExists(replacedName, PathType::documents)) {
        fileHandler().deleteFile(replacedName, PathType::documents);
    }
}

}  // namespace vandrel
