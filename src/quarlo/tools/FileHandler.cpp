#include "quarlo/tools/FileHandler.h"

#include "pelk/Platform.h"
#include "pelk/files/digest.h"
#include "pelk/files/files.h"
#include "quarlo/config/Config.h"
#include "quarlo/log/Logger.h"
#include "quarlo/tools/BundlePaths.h"
#include "quarlo/tools/SafeFile.h"

#include <filesystem>

namespace quarlo {
namespace {

constinit const Logger fileHandlerLog(FileHandler::kClassName);

bool hasSideFile(PathType type, FileOptions options) {
    return type == PathType::documents && options.checksum;
}

std::string storedText(const std::string& data, FileOptions options) {
    return options.base64 ? pelk::toBase64(data) : data;
}

/// Gives the checksum, which is empty where there is no side file. Also called by the worker.
std::optional<std::string> write(const std::string& path, const std::string& text, bool withSideFile) {
    pelk::files::makeDirectories(FileHandler::getPath(path).value_or("."));
    if (withSideFile) return SafeFile(path).write(text);
    if (!pelk::files::write(path, text)) return std::nullopt;
    SafeFile(path).removeChecksum();  // it belongs to what stood there before
    return "";
}

/// What the worker was given to write counts as written.
void waitForWorker(const std::string& path) { pelk::platform().fileWriter.finishWriting(path); }

void addFiles(const std::string& directory, const std::string& prefix, std::vector<std::string>& files) {
    for (const std::string& name : pelk::files::listFiles(directory)) files.push_back(prefix + "/" + name);
    for (const std::string& name : pelk::files::listDirectories(directory)) {
        addFiles(directory + "/" + name, prefix + "/" + name, files);
    }
}

}  // namespace

std::optional<std::string> FileHandler::readFile(const std::string& name, PathType type,
                                                 FileOptions options) const {
    const std::string path = getFullPath(name, type).value_or("");
    waitForWorker(path);

    std::optional<std::string> text;
    if (hasSideFile(type, options)) {
        if (auto content = SafeFile(path).read()) text = std::move(content->text);
        if (!text && pelk::files::isReadable(path)) {
            fileHandlerLog.error("Incorrect checksum when reading from file", name);
        }
    } else if (pelk::files::exists(path)) {
        text = pelk::files::read(path);
    }
    return text && options.base64 ? pelk::fromBase64(*text) : text;
}

std::optional<std::string> FileHandler::writeFile(const std::string& name, const std::string& data,
                                                  PathType type, FileOptions options) {
    const std::optional<std::string> path = getFullPath(name, type);
    if (!path) return std::nullopt;

    waitForWorker(*path);
    std::string stored = storedText(data, options);
    if (!write(*path, stored, hasSideFile(type, options))) {
        fileHandlerLog.error("Could not write file", name);
        return std::nullopt;
    }
    return stored;
}

void FileHandler::writeFileLater(const std::string& name, const std::string& data, PathType type,
                                 FileOptions options,
                                 std::function<void(const std::optional<StoredFile>&)> done) {
    writeFileLater(name, [data] { return data; }, type, options, std::move(done));
}

void FileHandler::writeFileLater(const std::string& name, std::function<std::string()> makeData,
                                 PathType type, FileOptions options,
                                 std::function<void(const std::optional<StoredFile>&)> done) {
    const std::optional<std::string> path = getFullPath(name, type);
    if (!path) return;

    const auto stored = std::make_shared<StoredFile>();
    pelk::platform().fileWriter.run(
        [path = *path, stored, makeData = std::move(makeData), options,
         withSideFile = hasSideFile(type, options)] {
            stored->text = storedText(makeData(), options);
            const std::optional<std::string> checksum = write(path, stored->text, withSideFile);
            stored->checksum = checksum.value_or("");
            return checksum.has_value();
        },
        [name, stored, done = std::move(done)](bool written) {
            if (!written) fileHandlerLog.error("Could not write file", name);
            if (done) done(written ? std::optional(std::move(*stored)) : std::nullopt);
        },
        *path);
}

void FileHandler::deleteFile(const std::string& name, PathType type) {
    const std::optional<std::string> path = getFullPath(name, type);
    if (!path) return;
    waitForWorker(*path);
    SafeFile(*path).remove();
}

std::optional<pelk::Json> FileHandler::readJsonFile(const std::string& name, PathType type) const {
    const std::optional<std::string> text = readFile(name, type);
    if (!text) return std::nullopt;
    std::optional<pelk::Json> value = pelk::parseJson(*text);
    if (!value) fileHandlerLog.error("Not JSON:", name);
    return value;
}

bool FileHandler::writeJsonFile(const std::string& name, const pelk::Json& value, PathType type) {
    return writeFile(name, jsonText(value), type).has_value();
}

std::optional<std::string> FileHandler::getChecksum(const std::string& name, PathType type) const {
    const std::optional<std::string> path = getFullPath(name, type);
    if (!path) return std::nullopt;
    waitForWorker(*path);
    const std::optional<SafeFile::Content> content = SafeFile(*path).read();
    return content ? std::optional(content->checksum) : std::nullopt;
}

bool FileHandler::setChecksum(const std::string& name, const std::string& checksum, PathType type) {
    const std::optional<std::string> path = getFullPath(name, type);
    return path && pelk::files::write(*path + CHECKSUM_SUFFIX, checksum);
}

bool FileHandler::fileExists(const std::string& name, PathType type) const {
    const std::optional<std::string> path = getFullPath(name, type);
    if (!path) return false;
    // The very first write may have been cut off when everything but the file's name was there.
    return pelk::files::exists(*path) || (type == PathType::documents && SafeFile(*path).read());
}

bool FileHandler::dirExists(const std::string& name, PathType type) const {
    const std::optional<std::string> path = getFullPath(name, type);
    return path && pelk::files::isDirectory(*path);
}

std::optional<std::string> FileHandler::getFullPath(const std::string& name, PathType type) const {
    switch (type) {
        case PathType::bundle:
            return bundlePaths().find(name);
        case PathType::documents:
            return config().getDocumentsPath() + name;
        case PathType::cache:
            return config().getCachePath() + name;
        case PathType::resources:
            return config().getResourcesPath() + name;
        case PathType::localConfig:
            if (!config().hasLocalConfig()) return std::nullopt;
            return std::filesystem::absolute("../localconfig").lexically_normal().string() + "/" + name;
        case PathType::absolute:
            break;
    }
    return name;
}

std::vector<std::string> FileHandler::getFiles(const std::string& directory) {
    std::vector<std::string> files;
    addFiles(directory.substr(0, directory.find_last_not_of('/') + 1), "", files);
    return files;
}

std::optional<std::string> FileHandler::getPath(const std::string& file) {
    const std::size_t separator = file.rfind('/');
    if (separator == std::string::npos) return std::nullopt;
    return file.substr(0, separator + 1);
}

}  // namespace quarlo
