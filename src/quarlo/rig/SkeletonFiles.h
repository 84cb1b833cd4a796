#pragma once

#include "pelk/base/WhileAlive.h"
#include "pelk/scene/Layer.h"
#include "pelk/skeleton/SkeletonModel.h"

#include <deque>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace quarlo {

class Skeleton;
struct RigSettings;

/// The skeletons of the bundle by their names. Each file is read once, and again after `freeMemory` found
/// that nobody used it.
class SkeletonFiles {
public:
    static constexpr const char* kClassName = "quarlo.rig.SkeletonFiles";

    SkeletonFiles();
    ~SkeletonFiles();

    /// Reads all skeletons in these folders of the bundle and below beside the game, so that no frame waits
    /// for one. They stay until the device runs short of memory.
    void readAhead(std::vector<std::string> folders);

    /// `scale` multiplies its lengths. nullptr, and an error, when the file is missing or has a mistake.
    [[nodiscard]] std::shared_ptr<const pelk::SkeletonData> load(const std::string& file, double scale);

    /// Reads a skeleton with the pictures that the text atlas names.
    [[nodiscard]] std::shared_ptr<const pelk::SkeletonModel> load(const std::string& file,
                                                                  const std::string& atlas, double scale);

    /// What stands in for skeletons whose atlas is still to be downloaded: bundle names of a skeleton with
    /// the animation "idle", and of its atlas.
    struct PlaceholderOverride {
        std::string file, atlas;
    };
    void setPlaceholderOverride(PlaceholderOverride placeholder) { _placeholder = std::move(placeholder); }
    [[nodiscard]] const PlaceholderOverride& getPlaceholder() const { return _placeholder; }

    /// A skeleton in its setup pose, which may have waited in the pool. nullptr, and an error, as above.
    [[nodiscard]] std::unique_ptr<Skeleton> rigSkeleton(const std::string& file,
                                                        const std::shared_ptr<pelk::Layer>& layer,
                                                        const std::shared_ptr<RigSettings>& options,
                                                        double scale);

    // Skeletons of screens that nobody shows now. The next one with the same key is taken from here.

    void queueSkeleton(std::unique_ptr<Skeleton> skeleton);
    /// The skeleton that has waited longest; nullptr when there is none.
    [[nodiscard]] std::unique_ptr<Skeleton> dequeueSkeleton(const std::string& key);
    /// Drops the waiting skeletons of one key, or of all.
    void purgeSkeletonPool(const std::optional<std::string>& key = {});

private:
    void dropUnused();
    [[nodiscard]] std::shared_ptr<const pelk::SkeletonData> asDrawn(const std::string& path) const;

    struct Key {
        std::string path, atlasPath;
        double scale;
        friend auto operator<=>(const Key&, const Key&) = default;
    };

    using ByPath = std::map<std::string, std::shared_ptr<const pelk::SkeletonData>>;

    ByPath _ahead;
    std::map<Key, std::shared_ptr<const pelk::SkeletonData>> _data;
    /// Textures may go when nobody shows them.
    std::map<Key, std::weak_ptr<const pelk::SkeletonModel>> _models;
    PlaceholderOverride _placeholder;
    std::map<std::string, std::deque<std::unique_ptr<Skeleton>>> _pool;
    pelk::WhileAlive _whileAlive;
};

[[nodiscard]] SkeletonFiles& skeletonFiles();

}  // namespace quarlo
