#include "pelk/files/files.h"

#include "pelk/base/Log.h"

#include <archive.h>
#include <archive_entry.h>
#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <memory>
#include <sstream>

namespace pelk::files {
namespace {

namespace fs = std::filesystem;

bool fail(const std::string& what, const std::string& path, const std::string& why) {
    logLine(Severity::error, "pelk.files", what + " " + path + ": " + why);
    return false;
}

bool fail(const std::string& what, const std::string& path) { return fail(what, path, std::strerror(errno)); }

bool writeAndFlush(int file, const std::string& content) {
    std::size_t written = 0;
    while (written < content.size()) {
        const ssize_t count = ::write(file, content.data() + written, content.size() - written);
        if (count < 0 && errno == EINTR) continue;
        if (count <= 0) return false;
        written += static_cast<std::size_t>(count);
    }
    return ::fsync(file) == 0;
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

bool failToUnpack(const std::string& path, archive* reader) {
    const char* why = archive_error_string(reader);
    return fail("Can't unpack", path, why ? why : "damaged");
}

std::optional<std::string> readEntry(archive* reader) {
    std::string content;
    char buffer[65536];
    while (true) {
        const la_ssize_t count = archive_read_data(reader, buffer, sizeof buffer);
        if (count < 0) return std::nullopt;
        if (count == 0) return content;
        content.append(buffer, static_cast<std::size_t>(count));
    }
}

}  // namespace

std::optional<std::string> read(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file || isDirectory(path)) return std::nullopt;
    std::ostringstream content;
    content << file.rdbuf();
    return std::move(content).str();
}

bool write(const std::string& path, const std::string& content) {
    const std::string beside = path + ".writing";
    const int file = ::open(beside.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
    if (file < 0) return fail("Can't write", beside);

    const bool complete = writeAndFlush(file, content);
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

bool unzip(const std::string& archive, const std::string& directory) {
    const std::unique_ptr<::archive, decltype(&archive_read_free)> reader(archive_read_new(),
                                                                          &archive_read_free);
    archive_read_support_format_zip(reader.get());
    if (archive_read_open_filename(reader.get(), archive.c_str(), 65536) != ARCHIVE_OK) {
        return failToUnpack(archive, reader.get());
    }

    archive_entry* entry = nullptr;
    int status = ARCHIVE_OK;
    while ((status = archive_read_next_header(reader.get(), &entry)) == ARCHIVE_OK) {
        const char* name = archive_entry_pathname(entry);
        const fs::path inside = name ? name : "";
        if (!staysInside(inside)) return fail("Can't unpack", archive, "an entry leaves its folder");

        const fs::path target = fs::path(directory) / inside;
        const auto type = archive_entry_filetype(entry);
        if (type == AE_IFDIR) {
            if (!makeDirectories(target)) return false;
        } else if (type == AE_IFREG) {
            const std::optional<std::string> content = readEntry(reader.get());
            if (!content) return failToUnpack(archive, reader.get());
            if (!makeDirectories(target.parent_path()) || !write(target, *content)) return false;
        }
    }
    return status == ARCHIVE_EOF || failToUnpack(archive, reader.get());
}

}  // namespace pelk::files
