#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <vector>

/// Files by their full paths. What fails gives a log line and an answer that says so.
namespace pelk::files {

[[nodiscard]] std::optional<std::string> read(const std::string& path);
/// Writes beside the file, flushes and renames: the old content stays whole until the new one is.
[[nodiscard]] bool write(const std::string& path, const std::string& content);
[[nodiscard]] bool exists(const std::string& path);
[[nodiscard]] bool isDirectory(const std::string& path);
/// Also true when it was not there.
bool remove(const std::string& path);
bool rename(const std::string& from, const std::string& to);
bool makeDirectories(const std::string& path);
bool removeDirectory(const std::string& path);
/// Names only, sorted.
[[nodiscard]] std::vector<std::string> listFiles(const std::string& directory);
[[nodiscard]] std::vector<std::string> listDirectories(const std::string& directory);

/// Unpacks a zip archive. Entries that would leave the directory are refused, and with them the archive.
[[nodiscard]] bool unzip(const std::string& archive, const std::string& directory);

}  // namespace pelk::files
