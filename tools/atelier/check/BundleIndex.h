#pragma once

#include <nlohmann/json_fwd.hpp>

#include <filesystem>
#include <map>
#include <optional>
#include <set>
#include <string>

namespace atelier {

/// Finds things in a baked bundle, and in the packs beside it, by the names that the game uses.
class BundleIndex {
public:
    explicit BundleIndex(std::filesystem::path bundle);

    [[nodiscard]] bool hasFile(const std::string& name) const;
    /// Absent when there is no such file or it is no JSON.
    [[nodiscard]] std::optional<nlohmann::json> readJson(const std::string& name) const;
    /// A picture file, or a frame of any atlas of frames.
    [[nodiscard]] bool hasPicture(const std::string& name) const;
    /// Whether an atlas of regions holds the picture of a native skeleton.
    [[nodiscard]] bool hasRegion(const std::string& atlas, const std::string& region) const;
    /// "frames", "regions", or nothing when the atlas or its page is missing.
    [[nodiscard]] std::string formatOf(const std::string& atlas) const;

private:
    void readAtlas(const std::string& name);
    void readAtlases(const std::filesystem::path& pack);

    std::filesystem::path _bundle;
    std::set<std::string> _frames;
    std::map<std::string, std::set<std::string>> _regions;
    std::map<std::string, std::string> _formats;
};

}  // namespace atelier
