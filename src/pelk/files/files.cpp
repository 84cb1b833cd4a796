#include "pelk/files/files.h"

#include "pelk/base/Log.h"

#include <archive.h>
#include <archive_entry.h>
#include <fcntl.h>
#include <locale.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <memory>
#include <string_view>

namespace pelk::files {
namespace {

namespace fs = std::filesystem;

bool fail(const std::string& what, const std::string& path, const std::string& why) {
    logLine(Severity::error, "pelk.files", what + " " + path + ": " + why);
    return false;
}

bool fail(const std::string& what, const std::string& path) { return fail(what, path, std::strerror(errno)); }

bool writeAll(int file, std::string_view content) {
    while (!content.empty()) {
        const ssize_t count = ::write(file, content.data(), content.size());
        if (count < 0 && errno == EINTR) continue;
        if (count <= 0) return false;
        content.remove_prefix(static_cast<std::size_t>(count));
    }
    return true;
}

/// A rename is only as lasting as the directory that records it.
void flushDirectoryOf(const std::string& path) {
    const fs::path parent = fs::path(path).parent_path();
    const int directory = ::open(parent.empty() ? "." : parent.c_str(), O_RDONLY | O_DIRECTORY);
    if (directory < 0) return;
    ::fsync(directory);
    ::close(directory);
}

std::vector<std::string> list(const std::string& directory, bool wantDirectories) {
    std::vector<std::string> names;
    std::error_code error;
    for (const fs::directory_entry& entry : fs::directory_iterator(directory, error)) {
        if (entry.is_directory(error) == wantDirectories) names.push_back(entry.path().filename().string());
    }
    std::sort(names.begin(), names.end());
    return names;
}

/// Whether an archive's entry stays below the directory it is unpacked into.
bool staysInside(const fs::path& entry) {
    return !entry.empty() && !entry.is_absolute() &&
           std::none_of(entry.begin(), entry.end(), [](const fs::path& part) { return part == ".."; });
}

/// Archives name their files in UTF-8, which their reader only understands in a locale that does, too.
class Utf8Names {
public:
    Utf8Names() : _utf8(::newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr)), _before(::uselocale(_utf8)) {}
    ~Utf8Names() {
        ::uselocale(_before);
        if (_utf8) ::freelocale(_utf8);
    }
    Utf8Names(const Utf8Names&) = delete;
    Utf8Names& operator=(const Utf8Names&) = delete;

private:
    locale_t _utf8, _before;
};

/// Writes an archive's files, up to a number of bytes in total.
class Unpacking {
public:
    Unpacking(archive* reader, fs::path directory, std::uint64_t sizeLimit)
        : _reader(reader), _directory(std::move(directory)), _bytesLeft(sizeLimit) {}

    /// Why it could not be unpacked; nothing when all went well.
    [[nodiscard]] std::optional<std::string> run() {
        archive_entry* entry = nullptr;
        int status = ARCHIVE_OK;
        while ((status = archive_read_next_header(_reader, &entry)) == ARCHIVE_OK) {
            if (auto problem = unpack(entry)) return problem;
        }
        return status == ARCHIVE_EOF ? std::nullopt : std::optional(whatTheReaderSays());
    }

private:
    std::optional<std::string> unpack(archive_entry* entry) {
        const char* name = archive_entry_pathname(entry);
        const fs::path inside = name ? name : "";
        if (!staysInside(inside)) return "an entry leaves its folder";

        const fs::path target = _directory / inside;
        const auto type = archive_entry_filetype(entry);
        if (type != AE_IFDIR && type != AE_IFREG) return std::nullopt;
        if (!makeDirectories(type == AE_IFDIR ? target : target.parent_path())) return "no folder";
        return type == AE_IFDIR ? std::nullopt : writeFile(target);
    }

    std::optional<std::string> writeFile(const fs::path& target) {
        const int file = ::open(target.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
        if (file < 0) return std::strerror(errno);
        std::optional<std::string> problem = copyContentTo(file);
        if (!problem && ::fsync(file) != 0) problem = std::strerror(errno);
        ::close(file);
        return problem;
    }

    std::optional<std::string> copyContentTo(int file) {
        char buffer[65536];
        while (true) {
            const la_ssize_t count = archive_read_data(_reader, buffer, sizeof buffer);
            if (count < 0) return whatTheReaderSays();
            if (count == 0) return std::nullopt;
            const auto size = static_cast<std::size_t>(count);
            if (size > _bytesLeft) return "it is too large";
            _bytesLeft -= size;
            if (!writeAll(file, {buffer, size})) return std::strerror(errno);
        }
    }

    [[nodiscard]] std::string whatTheReaderSays() const {
        const char* why = archive_error_string(_reader);
        return why ? why : "damaged";
    }

    archive* _reader;
    fs::path _directory;
    std::uint64_t _bytesLeft;
};

std::optional<std::string> unpack(const std::string& archive, const std::string& directory,
                                  std::uint64_t sizeLimit) {
    const Utf8Names utf8;
    const std::unique_ptr<::archive, decltype(&archive_read_free)> reader(archive_read_new(),
                                                                          &archive_read_free);
    archive_read_support_format_zip(reader.get());
    if (archive_read_open_filename(reader.get(), archive.c_str(), 65536) != ARCHIVE_OK) {
        return archive_error_string(reader.get());
    }
    return Unpacking(reader.get(), directory, sizeLimit).run();
}

}  // namespace

std::optional<std::string> read(const std::string& path) {
    if (isDirectory(path)) return std::nullopt;
    std::ifstream file(path, std::ios::binary);
    if (!file) {
        if (errno != ENOENT) fail("Can't read", path);
        return std::nullopt;
    }
    // In one go: a text that grows while it is read is copied again and again.
    std::error_code unknown;
    const std::uintmax_t size = fs::file_size(path, unknown);
    std::string content(unknown ? 0 : size, '\0');
    file.read(content.data(), static_cast<std::streamsize>(content.size()));
    content.resize(static_cast<std::size_t>(file.gcount()));
    return content;
}

bool write(const std::string& path, const std::string& content) {
    const std::string beside = path + ".writing";
    const int file = ::open(beside.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
    if (file < 0) return fail("Can't write", beside);

    const bool complete = writeAll(file, content) && ::fsync(file) == 0;
    const int error = errno;
    ::close(file);
    if (!complete || std::rename(beside.c_str(), path.c_str()) != 0) {
        if (!complete) errno = error;
        fail("Can't write", path);
        ::unlink(beside.c_str());
        return false;
    }
    flushDirectoryOf(path);
    return true;
}

bool exists(const std::string& path) { return ::access(path.c_str(), F_OK) == 0; }
bool isReadable(const std::string& path) { return ::access(path.c_str(), R_OK) == 0; }

bool isDirectory(const std::string& path) {
    std::error_code error;
    return fs::is_directory(path, error);
}

bool remove(const std::string& path) {
    if (::unlink(path.c_str()) == 0 || errno == ENOENT) return true;
    return fail("Can't remove", path);
}

bool rename(const std::string& from, const std::string& to) {
    if (std::rename(from.c_str(), to.c_str()) != 0) return fail("Can't rename", from);
    flushDirectoryOf(to);
    return true;
}

bool makeDirectories(const std::string& path) {
    std::error_code error;
    fs::create_directories(path, error);
    return !error || fail("Can't make the directory", path, error.message());
}

bool removeDirectory(const std::string& path) {
    std::error_code error;
    fs::remove_all(path, error);
    return !error || fail("Can't remove the directory", path, error.message());
}

std::vector<std::string> listFiles(const std::string& directory) { return list(directory, false); }
std::vector<std::string> listDirectories(const std::string& directory) { return list(directory, true); }

bool unzip(const std::string& archive, const std::string& directory, std::uint64_t sizeLimit) {
    // A pack that exists counts as installed, so half of one must never stand under its name.
    const std::string target = directory.substr(0, directory.find_last_not_of('/') + 1);
    const std::string beside = target + ".unpacking";
    if (!removeDirectory(beside) || !makeDirectories(beside)) return false;
    if (const std::optional<std::string> problem = unpack(archive, beside, sizeLimit)) {
        removeDirectory(beside);
        return fail("Can't unpack", archive, *problem);
    }
    return removeDirectory(target) && rename(beside, target);
}

}  // namespace pelk::files
