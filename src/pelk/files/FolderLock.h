#pragma once

#include <optional>
#include <string>
#include <utility>

namespace pelk {

/// Keeps a folder for this program alone. It ends with the object, and with the program however that ends.
class FolderLock {
public:
    /// Makes the folder if need be. Nothing when another program holds it, or when it can't be written.
    [[nodiscard]] static std::optional<FolderLock> take(const std::string& folder);

    FolderLock(FolderLock&& other) noexcept : _file(std::exchange(other._file, -1)) {}
    FolderLock& operator=(FolderLock&&) = delete;
    ~FolderLock();

private:
    explicit FolderLock(int file) : _file(file) {}

    int _file;
};

}  // namespace pelk
