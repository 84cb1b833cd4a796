#include "pelk/files/SecretStore.h"

#include "pelk/files/files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

namespace pelk {

std::optional<std::string> SecretStore::get() const {
    return files::exists(_path) ? files::read(_path) : std::nullopt;
}

bool SecretStore::set(const std::string& secret) {
    // The file must never be readable for others, not even between its making and its renaming.
    const std::string beside = _path + ".writing";
    const int file = ::open(beside.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (file < 0) return false;
    const bool complete =
        ::fchmod(file, 0600) == 0 &&
        ::write(file, secret.data(), secret.size()) == static_cast<ssize_t>(secret.size()) &&
        ::fsync(file) == 0;
    ::close(file);
    if (complete) return files::rename(beside, _path);
    files::remove(beside);
    return false;
}

bool SecretStore::clear() { return files::remove(_path); }

}  // namespace pelk
