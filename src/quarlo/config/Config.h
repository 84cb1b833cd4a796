#pragma once

#include "pelk/base/geometry.h"
#include "quarlo/config/AudioTable.h"
#include "quarlo/config/LogSettings.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace quarlo {

struct ServerSettings {
    double connectTimeout = 10;
    std::string url;
};

/// Screens of at least this height show the bundle's files with this suffix.
struct ResolutionClass {
    std::string name;
    double height = 0;
    std::string suffix;
};

/// A device that gets another resolution class than its height says.
struct ForcedResolution {
    std::string platform;
    double width = 0, height = 0;
    std::string model;
    std::string resolutionClass;
};

/// The factor that fits drawings to the screen.
using SizeMultiplier = std::function<double()>;

/// What holds everywhere.
struct CommonSettings {
    /// Bundle folder of the first city.
    std::string defaultPath = "default/";
    std::string defaultResolutionClass = "DEVICE_MEDIUM";
    std::string defaultTexture = "empty.png";
    std::string loadingTexture = "loading.jpg";
    std::vector<ResolutionClass> resolutionClasses = {
        {"DEVICE_LARGE", 1080, "--large"}, {"DEVICE_MEDIUM", 640, ""}, {"DEVICE_SMALL", 0, "--small"}};
    std::vector<ForcedResolution> forcedResolutions;
    std::map<std::string, SizeMultiplier> sizeMultipliers;
    /// Where the colours of "lightness" and "saturation" come from: names of pictures, with %d for the
    /// number.
    std::map<std::string, std::string> palettes;

    /// How parts of a dialog answer a finger.
    struct RigDialogs {
        double highlightAlpha = 0.5;
        double highlightDuration = 0.2;
        double unhighlightDelay = 1;
        double unhighlightDuration = 0.2;
        double zoomFactor = 1.2;
    } rigDialogs;
};

/// What differs between the desktop build and the phones. Paths may be relative to the working directory.
struct Environment {
    std::string bundlePath, cachePath, resourcesPath, documentsPath;
    bool localConfig = false;
    bool overrideResolutionClass = false;
    ServerSettings server;
    std::string packUrl;
    std::string analyticsTrackingId;
};

struct GameSettings : CommonSettings, Environment {};

/// The framework's own settings. The game keeps its tables in a configuration of its own and fills in here
/// what the framework needs of them, before `loadConfiguration`.
class Config {
public:
    Config();

    /// "development", "mobile_ios" or "mobile_android".
    [[nodiscard]] static std::string pickEnvironment();
    void loadConfiguration(const std::string& environment);
    /// Whether local files may change the development settings.
    [[nodiscard]] bool hasLocalConfig() const;
    /// Reads those files, and writes the ones that are missing. Call it once the services exist and before
    /// anyone asks for the screen size.
    void setupLocalConfiguration() const;

    // Absolute, ending in a separator.
    [[nodiscard]] std::string getBundlePath() const;
    [[nodiscard]] std::string getCachePath() const;
    [[nodiscard]] std::string getResourcesPath() const;
    [[nodiscard]] std::string getDocumentsPath() const;

    /// The settings in force: those of `all` with those of the chosen environment.
    GameSettings game;
    CommonSettings all;
    std::map<std::string, Environment> environments;

    LogSettings log;

    struct Debug {
        /// How fast the game runs, above everything else.
        bool debugWindowEnabled = false;
    } debug;

    AudioTable audio;

    /// Font files by key.
    std::map<std::string, std::string> fonts;

    struct Atlas {
        std::string atlas;
        /// Whether the atlas' texture is loaded at start and stays.
        bool cache = false;
    };
    std::vector<Atlas> atlases;

    /// Skeletons that stand on the ground, by their tile in the map's file.
    struct MapObjectRig {
        std::string file, atlas;
    };
    std::map<int, MapObjectRig> mapObjects;

    struct Camera {
        // How far the camera may pass its bounds before it swings back.
        double positionVariation = 500;
        double zoomVariation = 0.3;
        double scrollTime = 2;
        double speedPosition = 12;
        double speedZoom = 8;
        double minZoom = 1, maxZoom = 8;
        /// The screen for which the values above were chosen.
        pelk::Size scaleBase{1136, 640};
    } camera;

    struct CrashReports {
        /// Ends in "/". Without it phones offer a mail or a dialog.
        std::string url;
        std::string supportAddress;
    } crashReports;
};

[[nodiscard]] Config& config();

/// How much smaller than the drawings for a 2048×1536 screen the interface is.
[[nodiscard]] double uiMultiplier(pelk::Size screen);
/// Popups are larger on small devices, where they would be hard to read.
[[nodiscard]] double popupMultiplier(pelk::Size screen, const std::string& deviceModel);

}  // namespace quarlo
