#include "quarlo/startup/LocalConfig.h"

#include "pelk/Platform.h"
#include "pelk/base/Json.h"
#include "quarlo/config/Config.h"
#include "quarlo/events/Events.h"
#include "quarlo/log/Logger.h"
#include "quarlo/tools/FileHandler.h"

namespace quarlo {
namespace {

constinit const Logger localConfigLog(LocalConfig::kClassName);

constexpr const char* devicesTemplate = R"(// Allows different devices to be set up quickly for testing.
{"screenWidth": 1136, "screenHeight": 640, "resolutionClass": "DEVICE_MEDIUM", "retina": true}  // iPhone 5

// Others, to put in its place:
// {"screenWidth": 480, "screenHeight": 320, "resolutionClass": "DEVICE_SMALL", "retina": false}  // iPhone 3GS
// {"screenWidth": 960, "screenHeight": 640, "resolutionClass": "DEVICE_MEDIUM", "retina": true}  // iPhone 4
// {"screenWidth": 2048, "screenHeight": 1536, "resolutionClass": "DEVICE_LARGE", "retina": true}  // iPad retina
// {"screenWidth": 1024, "screenHeight": 768, "resolutionClass": "DEVICE_MEDIUM", "retina": false}  // iPad 2
// {"screenWidth": 1136, "screenHeight": 640, "resolutionClass": "DEVICE_MEDIUM", "retina": false}
// {"screenWidth": 1334, "screenHeight": 750, "resolutionClass": "DEVICE_LARGE", "retina": true}  // iPhone 6
// {"screenWidth": 1472, "screenHeight": 828, "resolutionClass": "DEVICE_LARGE", "retina": true}  // iPhone 6 plus
// {"screenWidth": 1280, "screenHeight": 720, "resolutionClass": "DEVICE_LARGE", "retina": true}  // Note II
// {"screenWidth": 960, "screenHeight": 540, "resolutionClass": "DEVICE_LARGE", "retina": true}  // half of 1080p
// {"screenWidth": 1920, "screenHeight": 1080, "resolutionClass": "DEVICE_LARGE", "retina": true}  // Note 3
// {"screenWidth": 1280, "screenHeight": 800, "resolutionClass": "DEVICE_LARGE", "retina": true}  // Note I
)";

constexpr const char* globalsTemp =
    R"(// Your own settings: those of "devices", "debug", "cheatPanel".
// This file is read again when Z is pressed in the running game.
{}
)";

template <class T>
void take(T& setting, const T& given, const std::optional<T>& local) {
    if (given == T{} && local) setting = *local;
}

template <class T>
void take(std::optional<T>& setting, const std::optional<T>& given, const std::optional<T>& local) {
    if (!given && local) setting = local;
}

}  // namespace

void Config::setupLocalConfiguration() const {
    if (!hasLocalConfig()) return;
    localConfig().init();
    localConfig().setupLocalConfig("devices", devicesTemplate);
    localConfig().setupLocalConfig("globals_temp", globalsTemp);
}

void LocalConfig::init() {
    if (!config().hasLocalConfig()) return;
    _given = host();
    _files.clear();
    _keyWatcher = GameLoop([this](double) {
        if (pelk::platform().input.wentDown(RELOAD_KEY)) reloadAll();
    });
}

void LocalConfig::setupLocalConfig(const std::string& name, const std::string& contentOfNewFile) {
    if (!config().hasLocalConfig()) return;
    _files.push_back(name);
    if (!fileHandler().fileExists(name, PathType::localConfig)) {
        localConfigLog.info("Creating new \"localconfig." + name + "\" file");
        // Without it everything keeps its defaults, and the log has told why.
        static_cast<void>(fileHandler().writeFile(name, contentOfNewFile, PathType::localConfig));
    }
    reloadLocalConfig(name);
}

void LocalConfig::reloadLocalConfig(const std::string& name) const {
    if (!config().hasLocalConfig()) return;
    const std::optional<std::string> text = fileHandler().readFile(name, PathType::localConfig);
    if (!text) return;
    const pelk::Json settings = pelk::Json::parse(*text, nullptr, false, true);
    if (!settings.is_object()) {
        localConfigLog.warn("Not JSON with comments:", name);
        return;
    }

    Host& host = quarlo::host();
    take(host.debug, _given.debug, pelk::readBool(settings, "debug"));
    take(host.cheatPanel, _given.cheatPanel, pelk::readBool(settings, "cheatPanel"));

    Host::SimulatedDevice& device = host.simulated;
    take(device.screenWidth, _given.simulated.screenWidth, pelk::readNumber(settings, "screenWidth"));
    take(device.screenHeight, _given.simulated.screenHeight, pelk::readNumber(settings, "screenHeight"));
    // The class in the file is that of its own screen; for another one the height decides.
    if (!_given.simulated.screenHeight) {
        take(device.resolutionClass, _given.simulated.resolutionClass,
             pelk::readText(settings, "resolutionClass"));
    }
    take(device.retina, _given.simulated.retina, pelk::readBool(settings, "retina"));
}

void LocalConfig::reloadAll() const {
    for (const std::string& name : _files) {
        reloadLocalConfig(name);
        localConfigLog.info("Reloaded config", name);
    }
    events().fire(reloaded);
}

}  // namespace quarlo
