#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

/// Files by their full paths. What fails gives a log line and an answer that says so.
namespace pelk::files {

[[nodiscard]] std::optional<std::string> read(const std::string& path);
/// Writes beside the file, flushes and renames: the old content stays whole until the new one is.
[[nodiscard]] bool write(const std::string& path, const std::string& content);
[[nodiscard]] bool exists(const std::string& path);
/// Whether we have the right to read it.
[[nodiscard]] bool isReadable(const std::string& path);
[[nodiscard]] bool isDirectory(const std::string& path);
/// Removes the file; true also when there was none.
bool remove(const std::string& path);
bool rename(const std::string& from, const std::string& to);
bool makeDirectories(const std::string& path);
bool removeDirectory(const std::string& path);
/// Names only, sorted.
[[nodiscard]] std::vector<std::string> listFiles(const std::string& directory);
[[nodiscard]] std::vector<std::string> listDirectories(const std::string& directory);

/// Unpacks a zip archive into a directory that appears, or is replaced, only once it is complete. An archive
/// with an entry that would leave the directory is refused, and so is one that unpacks to more bytes than
/// `sizeLimit`.
[[nodiscard]] bool unzip(const std::string& archive, const std::string& directory,
                         std::uint64_t sizeLimit = 1u << 30);

}  // namespace pelk::files
