#include "atelier/check/BundleIndex.h"

#include "atelier/bake/BundleWriter.h"
#include "atelier/bake/Pack.h"

#include <nlohmann/json.hpp>

#include <sstream>

namespace atelier {

namespace fs = std::filesystem;
using Json = nlohmann::json;

BundleIndex::BundleIndex(fs::path bundle) : _bundle(std::move(bundle)) {
    if (!fs::exists(_bundle)) return;
    for (const auto& entry : fs::recursive_directory_iterator(_bundle)) {
        const std::string name = entry.path().lexically_relative(_bundle).generic_string();
        if (name.ends_with(".atlas") && name.find("--") == std::string::npos) readAtlas(name);
    }
    for (const fs::path& pack : packsBeside(_bundle)) readAtlases(pack);
}

void BundleIndex::readAtlases(const fs::path& pack) {
    const auto files = readPack(pack);
    for (const auto& [name, content] : files) {
        if (!name.ends_with(".atlas") || name.find("--") != std::string::npos) continue;
        const Json atlas = Json::parse(content, nullptr, false);
        if (!atlas.is_object() || !files.contains(atlas["meta"].value("image", ""))) continue;
        const std::string folder = name.substr(0, name.rfind('/') + 1);
        for (const auto& [frame, place] : atlas["frames"].items()) _frames.insert(folder + frame);
    }
}

void BundleIndex::readAtlas(const std::string& name) {
    const std::string folder = name.substr(0, name.rfind('/') + 1);
    if (const auto frames = readJson(name)) {
        for (const auto& [frame, place] : (*frames)["frames"].items()) _frames.insert(folder + frame);
        if (hasFile((*frames)["meta"].value("image", ""))) _formats[name] = "frames";
        return;
    }
    std::istringstream lines(readWhole(_bundle / name));
    std::string page, line;
    std::getline(lines, page);
    while (std::getline(lines, line)) {
        if (!line.empty() && line.find(':') == std::string::npos) _regions[name].insert(line);
    }
    if (hasFile(folder + page)) _formats[name] = "regions";
}

bool BundleIndex::hasFile(const std::string& name) const {
    return !name.empty() && fs::is_regular_file(_bundle / name);
}

std::optional<Json> BundleIndex::readJson(const std::string& name) const {
    if (!hasFile(name)) return std::nullopt;
    Json json = Json::parse(readWhole(_bundle / name), nullptr, false);
    if (json.is_discarded()) return std::nullopt;
    return json;
}

bool BundleIndex::hasPicture(const std::string& name) const {
    return _frames.contains(name) || hasFile(name);
}

bool BundleIndex::hasRegion(const std::string& atlas, const std::string& region) const {
    const auto found = _regions.find(atlas);
    return found != _regions.end() && found->second.contains(region);
}

std::string BundleIndex::formatOf(const std::string& atlas) const {
    const auto found = _formats.find(atlas);
    return found == _formats.end() ? "" : found->second;
}

}  // namespace atelier
