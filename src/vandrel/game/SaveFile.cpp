#include "vandrel/game/SaveFile.h"

#include "pelk/Platform.h"
#include "pelk/files/files.h"
#include "quarlo/config/Config.h"
#include "quarlo/log/Logger.h"
#include "quarlo/serialization/Serializer.h"
#include "quarlo/tools/FileHandler.h"

#include <memory>

namespace vandrel {
namespace {

using pelk::Json;
using quarlo::PathType;

constinit const quarlo::Logger logger(SaveFile::kClassName);

constexpr const char* fileName = "user_data.json";
constexpr quarlo::FileOptions options{.checksum = true, .base64 = true};

/// A save that lacks its city is none.
std::optional<Json> readCity() {
    const std::optional<std::string> text =
        quarlo::fileHandler().readFile(fileName, PathType::documents, options);
    std::optional<Json> state = text ? pelk::parseJson(*text) : std::nullopt;
    if (!state || !pelk::findMember(*state, "gameController")) return std::nullopt;
    return state;
}

Json readFirstCity() {
    const std::string file = quarlo::config().game.defaultPath + fileName;
    std::optional<Json> state = quarlo::fileHandler().readJsonFile(file, PathType::bundle);
    if (!state) logger.error("Could not load", fileName, "from either documents or", file);
    return std::move(state).value_or(Json());
}

/// All files whose names begin like the save's, so that somebody may still mend it.
void putAside() {
    const std::string folder = quarlo::config().getDocumentsPath();
    std::string aside;
    for (int number = 1; aside.empty() || pelk::files::isDirectory(folder + aside); ++number) {
        aside = "unreadable_" + std::to_string(number);
    }
    pelk::files::makeDirectories(folder + aside);
    for (const std::string& name : pelk::files::listFiles(folder)) {
        if (!name.starts_with(fileName)) continue;
        pelk::files::rename(folder + name, folder + aside + "/" + name);
    }
    logger.error("The save can't be read. It was put aside into", folder + aside);
}

}  // namespace

bool SaveFile::exists() { return quarlo::fileHandler().fileExists(fileName, PathType::documents); }

SaveFile::Content SaveFile::read() const {
    using Origin = Content::Origin;
    const bool wasPlayed = exists();
    if (std::optional<Json> state = readCity()) return {Origin::saved, std::move(*state)};
    if (wasPlayed) putAside();
    return {wasPlayed ? Origin::damaged : Origin::firstCity, readFirstCity()};
}

void SaveFile::write(Json state, std::function<void(bool)> done) const {
    // Shared, because work for another thread must be copyable; nobody else touches it.
    const auto document = std::make_shared<Json>(std::move(state));
    quarlo::fileHandler().writeFileLater(
        fileName, [document] { return quarlo::Serializer::encode(std::move(*document)); },
        PathType::documents, options,
        [done = std::move(done)](const std::optional<quarlo::StoredFile>& stored) {
            done(stored.has_value());
        });
}

void SaveFile::finish() const { pelk::platform().fileWriter.finish(); }

}  // namespace vandrel
