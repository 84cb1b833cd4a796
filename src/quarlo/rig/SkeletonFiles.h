#pragma once

#include "pelk/base/WhileAlive.h"
#include "pelk/skeleton/SkeletonModel.h"

#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace quarlo {

/// The skeletons of the bundle by their names. Each file is read once, and again after `freeMemory` found
/// that nobody used it.
class SkeletonFiles {
public:
    static constexpr const char* kClassName = "quarlo.rig.SkeletonFiles";

    SkeletonFiles();

    /// Reads all skeletons in these folders of the bundle and below beside the game, so that no frame waits
    /// for one. They stay until the device runs short of memory.
    void readAhead(std::vector<std::string> folders);

    /// `scale` multiplies its lengths. nullptr, and an error, when the file is missing or has a mistake.
    [[nodiscard]] std::shared_ptr<const pelk::SkeletonData> load(const std::string& file, double scale);

    /// With the pictures that the text atlas names.
    [[nodiscard]] std::shared_ptr<const pelk::SkeletonModel> load(const std::string& file,
                                                                  const std::string& atlas, double scale);

    /// What stands in for skeletons whose atlas is still to be downloaded: bundle names of a skeleton with
    /// the animation "idle", and of its atlas.
    struct Placeholder {
        std::string file, atlas;
    };
    void setPlaceholder(Placeholder placeholder) { _placeholder = std::move(placeholder); }
    [[nodiscard]] const Placeholder& getPlaceholder() const { return _placeholder; }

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
    Placeholder _placeholder;
    pelk::WhileAlive _whileAlive;
};

[[nodiscard]] SkeletonFiles& skeletonFiles();

}  // namespace quarlo
