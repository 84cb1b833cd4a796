#pragma once

#include "atelier/bake/BundleWriter.h"

#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace atelier {

/// Files that the app comes without. They lie in an archive, under the names that they would have in the
/// bundle.
class Pack : public BundleWriter {
public:
    explicit Pack(std::vector<ResolutionClass> classes) : BundleWriter({}, std::move(classes)) {}

    void write(const std::string& name, std::string_view content) override { _contents[name] = content; }
    /// Puts the archive into the folder "packs" beside the bundle.
    void writeTo(BundleWriter& bundle, const std::string& archiveName) const;

private:
    std::map<std::string, std::string> _contents;
};

/// The packs that lie beside a bundle.
[[nodiscard]] std::vector<std::filesystem::path> packsBeside(const std::filesystem::path& bundle);
/// Its files by their names.
[[nodiscard]] std::map<std::string, std::string> readPack(const std::filesystem::path& archiveFile);

}  // namespace atelier
