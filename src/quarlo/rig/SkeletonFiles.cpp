/*
 * Reads skeleton data from JSON files and hands out skeletons and models made from it. Data is
 * looked for in _data by file and scale, then among what readAhead() brought in, and only then on
 * disk. rigSkeleton() prefers a waiting skeleton from the pool to a new one; queueSkeleton() is
 * the way back into the pool. Low memory empties the pool and drops data that nobody else holds.
 */
#include "quarlo/rig/SkeletonFiles.h"

#include "pelk/files/FileWorker.h"
#include "pelk/files/files.h"
#include "pelk/skeleton/SkeletonReader.h"
#include "quarlo/device/System.h"
#include "quarlo/log/Logger.h"
#include "quarlo/rig/Skeleton.h"
#include "quarlo/system/DeckService.h"
#include "quarlo/tools/BundlePaths.h"

namespace quarlo {
namespace {

constinit const Logger skeletonFilesLog(SkeletonFiles::kClassName);

/// nullptr, and an error, when there is none or it has a mistake.
std::shared_ptr<const pelk::SkeletonData> readSkeletonDataFile(const std::string& path) {
    const std::optional<std::string> text =
        pelk::files::exists(path) ? pelk::files::read(path) : std::nullopt;
    if (!text) {
        skeletonFilesLog.error("Skeleton file not found at", path);
        return nullptr;
    }
    const std::optional<pelk::Json> document = pelk::parseJson(*text);
    if (!document) {
        skeletonFilesLog.error("Invalid JSON:", path);
        return nullptr;
    }
    return pelk::readSkeletonData(path, *document);
}

template <class Skeletons>
void readFolder(const std::string& folder, Skeletons& skeletons) {
    for (const std::string& name : pelk::files::listFiles(folder)) {
        // A file with a mistake is entered as nullptr, and asDrawn() then returns that without
        // reading it again. Lookups succeed only if pathForBundleFile() spells the path in the
        // same way.
        if (name.ends_with(".json"))
            skeletons[folder + "/" + name] = readSkeletonDataFile(folder + "/" + name);
    }
    for (const std::string& name : pelk::files::listDirectories(folder)) {
        readFolder(folder + "/" + name, skeletons);
    }
}

}  // namespace

SkeletonFiles::SkeletonFiles() {
    system().addOnFreeMemoryCallback([this](MemoryNeed need) {
        // Has to come before dropUnused(): at scale 1 _ahead and _data share the same object, so
        // its use count would be 2 and it would stay.
        if (need == MemoryNeed::urgent) _ahead.clear();
        dropUnused();
    });
}

SkeletonFiles::~SkeletonFiles() = default;

std::unique_ptr<Skeleton> SkeletonFiles::rigSkeleton(const std::string& file,
                                                     const std::shared_ptr<pelk::Layer>& layer,
                                                     const std::shared_ptr<RigSettings>& options,
                                                     double scale) {
    // Asked for even if a skeleton is waiting: without data there is none at all.
    const auto data = load(file, scale);
    if (!data) return nullptr;
    auto skeleton = dequeueSkeleton(Skeleton::cacheKeyOf(file, scale));
    if (!skeleton) return std::make_unique<Skeleton>(data, layer, options, scale);
    skeleton->reuse(layer, options);
    return skeleton;
}

void SkeletonFiles::queueSkeleton(std::unique_ptr<Skeleton> skeleton) {
    if (!skeleton) return;
    skeleton->removeFromLayer();
    _pool[skeleton->getCacheKey()].push_back(std::move(skeleton));
}

std::unique_ptr<Skeleton> SkeletonFiles::dequeueSkeleton(const std::string& key) {
    const auto waiting = _pool.find(key);
    if (waiting == _pool.end()) return nullptr;
    // front() needs a queue that isn't empty. That holds because queueSkeleton() adds to each
    // queue it creates, and the last one taken removes the queue below.
    auto skeleton = std::move(waiting->second.front());
    waiting->second.pop_front();
    if (waiting->second.empty()) _pool.erase(waiting);
    return skeleton;
}

void SkeletonFiles::purgeSkeletonPool(const std::optional<std::string>& key) {
    if (key) {
        _pool.erase(*key);
    } else {
        _pool.clear();
    }
}

// The pool goes first, since waiting skeletons were given shared data and could keep it in use. A
// count of 1 means that only _data still holds it.
void SkeletonFiles::dropUnused() {
    purgeSkeletonPool();
    std::erase_if(_models, [](const auto& entry) { return entry.second.expired(); });
    std::erase_if(_data, [](const auto& entry) { return entry.second.use_count() == 1; });
}

void SkeletonFiles::readAhead(std::vector<std::string> folders) {
    const auto skeletons = std::make_shared<ByPath>();
    // The job fills a map of its own, and _ahead is replaced as a whole when it is done. A second
    // call therefore drops what the first one brought.
    pelk::pictureReader().run(
        [skeletons, bundle = bundlePaths().bundlePath(), folders = std::move(folders)] {
            for (const std::string& folder : folders) readFolder(bundle + folder, *skeletons);
            return true;
        },
        _whileAlive([this, skeletons](bool) { _ahead = std::move(*skeletons); }));
}

std::shared_ptr<const pelk::SkeletonData> SkeletonFiles::asDrawn(const std::string& path) const {
    const auto known = _ahead.find(path);
    return known != _ahead.end() ? known->second : readSkeletonDataFile(path);
}

std::shared_ptr<const pelk::SkeletonData> SkeletonFiles::load(const std::string& file, double scale) {
    // By its name: to look for the file takes longer than all the rest.
    const Key key{file, "", scale};
    if (const auto known = _data.find(key); known != _data.end()) return known->second;

    const auto drawn = asDrawn(deckService().pathForBundleFile(file));
    if (!drawn) return nullptr;
    // At scale 1 the data is shared as it is; 0.5, say, gets a scaled copy of its own. Failures
    // return earlier and are not entered, so a later call tries again.
    return _data[key] = scale == 1 ? drawn : pelk::scaled(*drawn, scale);
}

std::shared_ptr<const pelk::SkeletonModel> SkeletonFiles::load(const std::string& file,
                                                               const std::string& atlas, double scale) {
    const Key key{file, atlas, scale};
    const auto known = _models.find(key);
    // _models holds weak pointers: a model lives as long as somebody uses it, and an expired entry
    // is simply replaced below.
    if (const auto model = known != _models.end() ? known->second.lock() : nullptr) return model;

    const std::string atlasPath = deckService().pathForBundleFile(atlas);
    if (!pelk::files::exists(atlasPath)) return nullptr;
    const auto data = load(file, scale);
    if (!data) return nullptr;
    const std::optional<std::string> text = pelk::files::read(atlasPath);
    if (!text) return nullptr;
    const pelk::Atlas regions = pelk::Atlas::read(*text);
    // Keeps the slash: "ui/menu.atlas" gives "ui/". Without any slash npos + 1 wraps to 0, and the
    // page is looked for by its name alone.
    const std::string folder = atlasPath.substr(0, atlasPath.rfind('/') + 1);
    const auto model = std::make_shared<pelk::SkeletonModel>(
        data, regions,
        deckService().getTextureData(folder + regions.page, Keep::whileUsed, Decode::later).texture);
    _models[key] = model;
    return model;
}

}  // namespace quarlo
