/*
 * Puts the files of a Pack into one ZIP archive and reads such archives back. writeTo places the
 * archive in the folder "packs" beside the bundle, where packsBeside looks for it, and readPack
 * returns the contents by name, in the same form in which zip takes them.
 */
#include "atelier/bake/Pack.h"

#include <archive.h>
#include <archive_entry.h>

#include <memory>
#include <stdexcept>

namespace atelier {
namespace {

/// Pictures are compressed already: the archive only holds them together.
std::string zip(const std::map<std::string, std::string>& files) {
    std::size_t size = 1 << 16;
    // The buffer can't grow while libarchive writes, so it is made too large, with room for names
    // and headers. One file of 1000 bytes with a name of 10 gives 65536 + 1000 + 40 + 512 = 67088.
    for (const auto& [name, content] : files) size += content.size() + 4 * name.size() + 512;
    std::string buffer(size, '\0');
    std::size_t used = 0;

    const std::unique_ptr<archive, int (*)(archive*)> writer(archive_write_new(), archive_write_free);
    // Warnings are below ARCHIVE_OK too, so they also throw. The byte count from
    // archive_write_data passes.
    const auto expect = [&](la_ssize_t result) {
        if (result < ARCHIVE_OK) throw std::runtime_error(archive_error_string(writer.get()));
    };
    expect(archive_write_set_format_zip(writer.get()));
    expect(archive_write_zip_set_compression_store(writer.get()));
    expect(archive_write_open_memory(writer.get(), buffer.data(), buffer.size(), &used));
    for (const auto& [name, content] : files) {
        const std::unique_ptr<archive_entry, void (*)(archive_entry*)> entry(archive_entry_new(),
                                                                             archive_entry_free);
        archive_entry_set_pathname_utf8(entry.get(), name.c_str());
        archive_entry_set_filetype(entry.get(), AE_IFREG);
        archive_entry_set_perm(entry.get(), 0644);
        archive_entry_set_size(entry.get(), static_cast<la_int64_t>(content.size()));
        expect(archive_write_header(writer.get(), entry.get()));
        expect(archive_write_data(writer.get(), content.data(), content.size()));
    }
    // Closing adds the directory at the end of the archive, so used is complete only after it.
    expect(archive_write_close(writer.get()));
    buffer.resize(used);
    return buffer;
}

}  // namespace

void Pack::writeTo(BundleWriter& bundle, const std::string& archiveName) const {
    // The writer notes the name with its "../", so bake checks and removes archives like other
    // files.
    bundle.write("../packs/" + archiveName, zip(_contents));
}

std::vector<std::filesystem::path> packsBeside(const std::filesystem::path& bundle) {
    std::vector<std::filesystem::path> packs;
    const auto folder = bundle.parent_path() / "packs";
    if (!std::filesystem::exists(folder)) return packs;
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        if (entry.path().extension() == ".zip") packs.push_back(entry.path());
    }
    return packs;
}

std::map<std::string, std::string> readPack(const std::filesystem::path& archiveFile) {
    const std::unique_ptr<archive, int (*)(archive*)> reader(archive_read_new(), archive_read_free);
    archive_read_support_format_zip(reader.get());
    std::map<std::string, std::string> files;
    // An archive that can't be opened counts as one without files.
    if (archive_read_open_filename(reader.get(), archiveFile.c_str(), 1 << 16) != ARCHIVE_OK) return files;
    // The entry belongs to the reader, so it isn't freed here.
    for (archive_entry* entry = nullptr; archive_read_next_header(reader.get(), &entry) == ARCHIVE_OK;) {
        std::string& content = files[archive_entry_pathname_utf8(entry)];
        content.resize(static_cast<std::size_t>(archive_entry_size(entry)));
        archive_read_data(reader.get(), content.data(), content.size());
    }
    return files;
}

}  // namespace atelier
