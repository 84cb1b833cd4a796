#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace quarlo {

/// Finds the best file for a bundle name: the one made for the screen's resolution class, else the plain one;
/// in the bundle first, then in the folders of downloaded asset packs.
class BundlePaths {
public:
    static constexpr const char* kClassName = "quarlo.tools.BundlePaths";

    /// Chooses the resolution class, once.
    void init();
    [[nodiscard]] const std::string& bundlePath() const { return _bundlePath; }
    [[nodiscard]] const std::string& resolutionClass() const { return _resolutionClass; }

    /// The plain name's path in the bundle when there is no file at all.
    [[nodiscard]] std::string find(const std::string& name) const;

    /// The bundle name behind a path that `find` gave, without the resolution class; other names stay as they
    /// are.
    [[nodiscard]] std::string plainName(const std::string& nameOrPath) const;

    /// The name of a picture's form for graphics chips; nothing where devices have no use for that.
    [[nodiscard]] static std::optional<std::string> twinOf(const std::string& picture);

    /// Folders of the asset packs, each ending in a separator.
    std::function<std::vector<std::string>()> packFolders;

private:
    [[nodiscard]] std::optional<std::string> findWithSuffix(const std::string& name,
                                                            const std::string& suffix) const;

    std::string _bundlePath;
    std::string _resolutionClass;
    std::string _suffix;
};

[[nodiscard]] BundlePaths& bundlePaths();

}  // namespace quarlo
