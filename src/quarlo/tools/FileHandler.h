#pragma once

#include "pelk/base/Json.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace quarlo {

/// The directory under which a file's name is looked up.
enum class PathType {
    bundle,
    /// What the player must not lose. Each of these files has a side file with its checksum.
    documents,
    cache,
    resources,
    /// Development settings; exists on the desktop only.
    localConfig,
    absolute,
};

struct FileOptions {
    /// Whether there is a side file with the checksum; only the documents directory has such files.
    bool checksum = true;
    /// Stored as base64.
    bool base64 = false;
};

/// What a file was given.
struct StoredFile {
    std::string text;
    /// The checksum; empty where the file has no side file.
    std::string checksum;
};

/// Reads and writes the game's files.
class FileHandler {
public:
    static constexpr const char* kClassName = "quarlo.tools.FileHandler";
    static constexpr const char* CHECKSUM_SUFFIX = ".checksum";

    /// Nothing when the file is missing, and when it doesn't fit its checksum: then it was changed by others.
    [[nodiscard]] std::optional<std::string> readFile(const std::string& name, PathType type,
                                                      FileOptions options = {}) const;
    /// Gives the text as it is stored, or nothing when it could not be written. Until the new file is
    /// complete the old one stays, so that whenever the app is killed one of the two can be read.
    [[nodiscard]] std::optional<std::string> writeFile(const std::string& name, const std::string& data,
                                                       PathType type, FileOptions options = {});
    /// Writes a file on a worker, so that the frame does not wait for the disk. `done` hears in a later
    /// frame.
    void writeFileLater(const std::string& name, const std::string& data, PathType type, FileOptions options,
                        std::function<void(const std::optional<StoredFile>& stored)> done = {});
    /// Writes data that takes long to make: the worker does that, too.
    void writeFileLater(const std::string& name, std::function<std::string()> makeData, PathType type,
                        FileOptions options,
                        std::function<void(const std::optional<StoredFile>& stored)> done = {});
    /// Deletes the file with its side file.
    void deleteFile(const std::string& name, PathType type);

    [[nodiscard]] std::optional<pelk::Json> readJsonFile(const std::string& name, PathType type) const;
    [[nodiscard]] bool writeJsonFile(const std::string& name, const pelk::Json& value, PathType type);

    /// The file's checksum, if it has one and fits it.
    [[nodiscard]] std::optional<std::string> getChecksum(const std::string& name, PathType type) const;
    [[nodiscard]] bool setChecksum(const std::string& name, const std::string& checksum, PathType type);

    [[nodiscard]] bool fileExists(const std::string& name, PathType type) const;
    [[nodiscard]] bool dirExists(const std::string& name, PathType type) const;
    /// Nothing for local settings outside development.
    [[nodiscard]] std::optional<std::string> getFullPath(const std::string& name, PathType type) const;
    /// The files below a directory as "/name" and "/folder/name"; those of a directory before its folders'.
    [[nodiscard]] static std::vector<std::string> getFiles(const std::string& directory);
    /// The directory part with its last separator; nothing when there is none.
    [[nodiscard]] static std::optional<std::string> getPath(const std::string& file);
};

[[nodiscard]] FileHandler& fileHandler();

}  // namespace quarlo
