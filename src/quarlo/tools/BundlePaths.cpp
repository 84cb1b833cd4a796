#include "quarlo/tools/BundlePaths.h"

#include "pelk/Platform.h"
#include "pelk/files/files.h"
#include "quarlo/config/Config.h"
#include "quarlo/device/Host.h"
#include "quarlo/device/System.h"
#include "quarlo/log/Logger.h"

#include <algorithm>

namespace quarlo {
namespace {

constinit const Logger bundlePathsLog(BundlePaths::kClassName);

bool isThisDevice(const ForcedResolution& forced, pelk::Size screen) {
    return forced.platform == system().getPlatformId() && forced.width == screen.width &&
           forced.height == screen.height && forced.model == pelk::platform().device.model;
}

std::string chooseResolutionClass(const GameSettings& game) {
    if (game.overrideResolutionClass && host().simulated.resolutionClass)
        return *host().simulated.resolutionClass;

    const pelk::Size screen = system().getScreenSize();
    for (const ForcedResolution& forced : game.forcedResolutions) {
        if (isThisDevice(forced, screen)) return forced.resolutionClass;
    }
    const ResolutionClass* best = nullptr;
    for (const ResolutionClass& candidate : game.resolutionClasses) {
        if (candidate.height <= screen.height && (!best || candidate.height > best->height))
            best = &candidate;
    }
    return best ? best->name : game.defaultResolutionClass;
}

/// Before the last dot of the last component; behind the whole name when it has none.
std::size_t findExtension(const std::string& name) {
    const std::size_t dot = name.find_last_of('.');
    const std::size_t separator = name.find_last_of("/\\");
    const bool hasExtension = dot != std::string::npos && (separator == std::string::npos || dot > separator);
    return hasExtension ? dot : name.size();
}

/// On iPhones a picture may have a twin beside it that their graphics chip reads as it is.
std::optional<std::string> findFile(std::string path) {
    if (const auto twin = BundlePaths::twinOf(path); twin && pelk::files::exists(*twin)) return twin;
    return pelk::files::exists(path) ? std::optional(std::move(path)) : std::nullopt;
}

}  // namespace

std::optional<std::string> BundlePaths::twinOf(const std::string& picture) {
    constexpr std::string_view ending = "png";
    if (!picture.ends_with(ending) || system().getPlatform() != System::ios) return std::nullopt;
    return picture.substr(0, picture.size() - ending.size()) + "pvr";
}

void BundlePaths::init() {
    const GameSettings& game = config().game;
    _bundlePath = config().getBundlePath();
    _resolutionClass = chooseResolutionClass(game);
    const auto chosen = std::find_if(game.resolutionClasses.begin(), game.resolutionClasses.end(),
                                     [this](const ResolutionClass& c) { return c.name == _resolutionClass; });
    _suffix = chosen != game.resolutionClasses.end() ? chosen->suffix : "";
    bundlePathsLog.info("Selected resolution class", _resolutionClass);
}

std::string BundlePaths::find(const std::string& name) const {
    if (!_suffix.empty()) {
        if (const auto path = findWithSuffix(name, _suffix)) return *path;
    }
    return findWithSuffix(name, "").value_or(_bundlePath + name);
}

std::string BundlePaths::plainName(const std::string& nameOrPath) const {
    std::string name = nameOrPath;
    if (name.starts_with(_bundlePath)) name.erase(0, _bundlePath.size());
    const std::string_view stem(name.data(), findExtension(name));
    if (!_suffix.empty() && stem.ends_with(_suffix)) name.erase(stem.size() - _suffix.size(), _suffix.size());
    return name;
}

std::optional<std::string> BundlePaths::findWithSuffix(const std::string& name,
                                                       const std::string& suffix) const {
    std::string tail = name;
    tail.insert(findExtension(name), suffix);
    if (auto path = findFile(_bundlePath + tail)) return path;
    if (!packFolders) return std::nullopt;
    for (const std::string& folder : packFolders()) {
        if (auto path = findFile(folder + tail)) return path;
    }
    return std::nullopt;
}

}  // namespace quarlo
