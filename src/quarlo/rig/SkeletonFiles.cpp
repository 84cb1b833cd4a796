#include "quarlo/rig/SkeletonFiles.h"

#include "pelk/files/files.h"
#include "pelk/skeleton/SkeletonReader.h"
#include "quarlo/device/System.h"
#include "quarlo/log/Logger.h"
#include "quarlo/system/DeckService.h"

namespace quarlo {
namespace {

constinit const Logger logger(SkeletonFiles::kClassName);

}  // namespace

SkeletonFiles::SkeletonFiles() {
    system().addOnFreeMemoryCallback([this](MemoryNeed) { dropUnused(); });
}

void SkeletonFiles::dropUnused() {
    std::erase_if(_models, [](const auto& entry) { return entry.second.expired(); });
    std::erase_if(_data, [](const auto& entry) { return entry.second.use_count() == 1; });
}

std::shared_ptr<const pelk::SkeletonData> SkeletonFiles::load(const std::string& file, double scale) {
    const std::string path = deckService().pathForBundleFile(file);
    const Key key{path, "", scale};
    if (const auto known = _data.find(key); known != _data.end()) return known->second;

    const std::optional<std::string> text =
        pelk::files::exists(path) ? pelk::files::read(path) : std::nullopt;
    if (!text) {
        logger.error("Skeleton file not found at", path);
        return nullptr;
    }
    const std::optional<pelk::Json> document = pelk::parseJson(*text);
    if (!document) {
        logger.error("Invalid JSON:", path);
        return nullptr;
    }
    const auto data = pelk::readSkeleton(path, *document, scale);
    if (data) _data[key] = data;
    return data;
}

std::shared_ptr<const pelk::SkeletonModel> SkeletonFiles::load(const std::string& file,
                                                               const std::string& atlas, double scale) {
    const std::string atlasPath = deckService().pathForBundleFile(atlas);
    const Key key{deckService().pathForBundleFile(file), atlasPath, scale};
    if (const auto known = _models[key].lock()) return known;

    const auto data = load(file, scale);
    if (!data) return nullptr;
    const std::optional<std::string> text = pelk::files::read(atlasPath);
    if (!text) return nullptr;
    const pelk::RegionAtlas regions = pelk::RegionAtlas::read(*text);
    const std::string folder = atlasPath.substr(0, atlasPath.rfind('/') + 1);
    const auto model = std::make_shared<pelk::SkeletonModel>(
        data, regions,
        deckService().getTextureData(folder + regions.page, Keep::whileUsed, Decode::later).texture);
    _models[key] = model;
    return model;
}

}  // namespace quarlo
