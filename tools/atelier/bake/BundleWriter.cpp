/*
 * Reads and writes files as a whole. BundleWriter::write goes through writeWhole and notes a name
 * only when that didn't throw, so files() lists only what was written.
 */
#include "atelier/bake/BundleWriter.h"

#include <fstream>
#include <sstream>
#include <stdexcept>

namespace atelier {

void BundleWriter::write(const std::string& name, std::string_view content) {
    writeWhole(_bundle / name, content);
    _files.insert(name);
}

std::string withSuffix(const std::string& name, const std::string& suffix) {
    // The name needs a dot: without one the second substr throws std::out_of_range.
    const size_t dot = name.rfind('.');
    return name.substr(0, dot) + suffix + name.substr(dot);
}

void writeWhole(const std::filesystem::path& file, std::string_view content) {
    if (file.has_parent_path()) std::filesystem::create_directories(file.parent_path());
    std::filesystem::path draft = file;
    draft += ".part";
    std::ofstream stream(draft, std::ios::binary);
    stream.write(content.data(), static_cast<std::streamsize>(content.size()));
    // Closing writes out what is still buffered, so a full disk may show only here, and the check
    // must follow it.
    stream.close();
    if (!stream) throw std::runtime_error("cannot write " + draft.string());
    std::filesystem::rename(draft, file);
}

std::string readWhole(const std::filesystem::path& file) {
    std::ifstream stream(file, std::ios::binary);
    if (!stream) throw std::runtime_error("cannot read " + file.string());
    std::ostringstream content;
    content << stream.rdbuf();
    return content.str();
}

}  // namespace atelier
