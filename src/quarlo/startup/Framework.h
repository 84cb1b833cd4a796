#pragma once

#include "quarlo/animation/AnimationService.h"
#include "quarlo/audio/AudioService.h"
#include "quarlo/base/Random.h"
#include "quarlo/base/Steps.h"
#include "quarlo/base/YieldHelper.h"
#include "quarlo/config/Config.h"
#include "quarlo/device/Host.h"
#include "quarlo/device/System.h"
#include "quarlo/events/Events.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/log/Logging.h"
#include "quarlo/map/camera/CameraController.h"
#include "quarlo/network/BackgroundDownloader.h"
#include "quarlo/particles/ParticleFiles.h"
#include "quarlo/rig/SkeletonFiles.h"
#include "quarlo/shaders/GrayscaleShader.h"
#include "quarlo/shaders/HSVShader.h"
#include "quarlo/shaders/LightnessShader.h"
#include "quarlo/shaders/SaturationShader.h"
#include "quarlo/shaders/UIGrayscaleShader.h"
#include "quarlo/shaders/UIMaskShader.h"
#include "quarlo/startup/CrashHandler.h"
#include "quarlo/startup/LocalConfig.h"
#include "quarlo/system/Analytics.h"
#include "quarlo/system/Cache.h"
#include "quarlo/system/DeckService.h"
#include "quarlo/system/FontFactory.h"
#include "quarlo/system/ProTimer.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/tools/BundlePaths.h"
#include "quarlo/tools/FileHandler.h"
#include "quarlo/touches/TouchInputService.h"
#include "quarlo/ui/elements/ElementRegistry.h"

namespace quarlo {

/// The framework's services, in the order of their creation: each may use those above it while it is made.
/// Main makes one after the platform, and every test that needs services makes its own.
///
/// Everybody else includes the header of the service alone and calls its accessor: `events().fire("built")`.
/// A new service is a member here and an accessor in Framework.cpp.
struct Framework {
    explicit Framework(Host options = {});
    ~Framework();
    Framework(const Framework&) = delete;
    Framework& operator=(const Framework&) = delete;

private:
    /// Lets the accessors work while the members below are made.
    struct Registration {
        explicit Registration(Framework* framework);
        ~Registration();
    } _registration{this};

public:
    Host host;
    Random random{host.seed.value_or(std::random_device()())};
    Config config;
    Logging logging;
    Localization localization;
    Events events;
    AnimationService animationService;
    Steps steps;
    System system;
    Analytics analytics;
    ProTimer proTimer;
    BundlePaths bundlePaths;
    FileHandler fileHandler;
    LocalConfig localConfig;
    DeckService deckService;
    SkeletonFiles skeletonFiles;
    ParticleFiles particleFiles;
    AudioService audioService;
    FontFactory fontFactory;
    RenderService renderService;
    Unpacker unpacker;
    TouchInputService touchInputService;
    Cache cache;
    ElementRegistry elementRegistry;
    GrayscaleShader grayscaleShader;
    HSVShader hsvShader;
    LightnessShader lightnessShader;
    SaturationShader saturationShader;
    UIGrayscaleShader uiGrayscaleShader;
    UIMaskShader uiMaskShader;
    CameraController cameraController;
    YieldHelper yieldHelper;
    CrashHandler crashHandler;
    BackgroundDownloader backgroundDownloader;
};

}  // namespace quarlo
