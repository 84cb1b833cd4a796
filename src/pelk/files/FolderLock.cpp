#include "pelk/files/FolderLock.h"

#include "pelk/files/files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace pelk {

std::optional<FolderLock> FolderLock::take(const std::string& folder) {
    if (!files::makeDirectories(folder)) return std::nullopt;
    const int file = ::open((folder + "/lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
    if (file < 0) return std::nullopt;
    FolderLock lock(file);
    if (::flock(file, LOCK_EX | LOCK_NB) != 0) return std::nullopt;
    return lock;
}

FolderLock::~FolderLock() {
    if (_file >= 0) ::close(_file);
}

}  // namespace pelk
