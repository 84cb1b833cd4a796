/*
 * Builds the framework's settings and the scale factors for the interface. The constructor fills
 * in the paths of each environment and the size multipliers; loadConfiguration then copies the
 * common settings and one environment into `game`, from which the path getters read. Later changes
 * to `all` or `environments` don't reach `game` until it is loaded again.
 */
#include "quarlo/config/Config.h"

#include "pelk/Platform.h"
#include "pelk/base/findValue.h"
#include "quarlo/device/System.h"

#include <algorithm>
#include <filesystem>

namespace quarlo {
namespace {

std::string absoluteDirectory(const std::string& path) {
    // Resolved against the working directory at the time of the call: from /app/bin, "../userdata"
    // becomes /app/userdata. The ".." is removed in the text alone, without following links.
    std::string directory = std::filesystem::absolute(path).lexically_normal().string();
    if (!directory.ends_with('/')) directory += '/';
    return directory;
}

Environment desktop() {
    return {.bundlePath = "../resources/Bundle",
            .cachePath = "../userdata/cache",
            .resourcesPath = "../userdata/resources",
            .documentsPath = "../userdata",
            .localConfig = true,
            .overrideResolutionClass = true};
}

Environment phone(const std::string& cachePath) {
    const pelk::Device& device = pelk::platform().device;
    return {.bundlePath = "../Bundle",
            .cachePath = cachePath,
            .resourcesPath = device.cacheDirectory + "resources/",
            .documentsPath = device.documentsDirectory};
}

}  // namespace

Config::Config() {
    const pelk::Device& device = pelk::platform().device;
    environments["development"] = desktop();
    environments["mobile_ios"] = phone(device.cacheDirectory);
    environments["mobile_android"] = phone(device.documentsDirectory + "cache/");
    // Replaces the folder that phone() put under the device's cache directory; here resources and
    // cache lie side by side under the documents.
    environments["mobile_android"].resourcesPath = device.documentsDirectory + "resources/";

    // Asks for the screen only when called. getScreenSize keeps its first answer, so asking in
    // this constructor would fix the size before local settings could change it.
    const auto ui = [] { return uiMultiplier(system().getScreenSize()); };
    all.sizeMultipliers = {
        {"default", [] { return 1.0; }},
        {"ui_width", [] { return system().getScreenSize().width / 2048; }},
        {"ui", ui},
        {"shadow_scale", ui},
        {"popups", [] { return popupMultiplier(system().getScreenSize(), pelk::platform().device.model); }},
    };
}

std::string Config::pickEnvironment() {
    if (system().isDesktopPlatform()) return "development";
    return system().getPlatform() == System::ios ? "mobile_ios" : "mobile_android";
}

void Config::loadConfiguration(const std::string& environment) {
    // An unknown name gives a default Environment, with empty paths.
    game = {all, pelk::findValue(environments, environment).value_or(Environment{})};
}

// Looks at the platform's own environment and not at `game`, so it works before loadConfiguration.
// The constructor enters all three names that pickEnvironment can return; at() would throw for a
// missing one.
bool Config::hasLocalConfig() const { return environments.at(pickEnvironment()).localConfig; }

std::string Config::getBundlePath() const { return absoluteDirectory(game.bundlePath); }
std::string Config::getCachePath() const { return absoluteDirectory(game.cachePath); }
std::string Config::getResourcesPath() const { return absoluteDirectory(game.resourcesPath); }
std::string Config::getDocumentsPath() const { return absoluteDirectory(game.documentsPath); }

double uiMultiplier(pelk::Size screen) {
    const auto is = [screen](double width, double height) { return screen == pelk::Size{width, height}; };
    // Exact sizes come first because the formulas below would differ for some: 960×640 would get
    // 960 / 2048 = 0.469 and 480×320 would get 0.234.
    if (is(2048, 1536)) return 1;
    if (is(1024, 768) || is(960, 640) || is(1136, 640)) return 0.5;
    if (is(480, 320)) return 0.25;

    // Between the shapes of 1280×800 and 1408×720, both included.
    const double shape = screen.width / screen.height;
    // The limits lie just outside the two shapes, so that strict comparisons still let 1280 / 800
    // = 1.6 pass.
    const bool isWidePhone = shape > 1.5999999999999999 && shape < 1.9555555555555557;
    // 1920×1080 has the shape 1.78 and gets 0.5 * 1920 / 1136 = 0.845; by its width alone it would
    // get 0.938.
    return isWidePhone ? 0.5 * screen.width / 1136 : screen.width / 2048;
}

double popupMultiplier(pelk::Size screen, const std::string& deviceModel) {
    double enlarged = 1;
    if (deviceModel.starts_with("iPod") || deviceModel.starts_with("iPhone")) enlarged = 1.5;
    if (deviceModel.starts_with("iPad") && screen == pelk::Size{1024, 768}) enlarged = 1.25;
    // The largest popups are as wide and high as this. Wide phones are too low for the whole enlargement.
    constexpr pelk::Size largest{1480, 850};
    // An iPhone model with 1408×720 would get 1.5 * 0.62 = 0.93, but the height allows only 720 /
    // 850 = 0.847, which wins.
    const double fitting = std::min(screen.width / largest.width, screen.height / largest.height);
    return std::min(enlarged * uiMultiplier(screen), fitting);
}

}  // namespace quarlo
