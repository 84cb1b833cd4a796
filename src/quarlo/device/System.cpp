/*
 * Answers questions about the device from the platform's data, with simulated or generated values
 * on the desktop, and relays pause, resume and memory warnings to registered callbacks. The
 * constructor hooks the object into the device, and each signal then runs its list in the order of
 * registration. The constructor's own memory callback is therefore first: memory is freed before a
 * game's save from setupGameCallbacks runs.
 */
#include "quarlo/device/System.h"

#include "pelk/Platform.h"
#include "quarlo/base/strings.h"
#include "quarlo/device/Host.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <memory>
#include <random>

namespace quarlo {
namespace {

/// Random, in the form 8-4-4-4-12.
std::string newGuid() {
    std::random_device random;
    std::string guid;
    for (const int digits : {8, 4, 4, 4, 12}) {
        if (!guid.empty()) guid += '-';
        // Every digit is drawn at random, so none marks a version or variant as in a standard
        // UUID.
        for (int i = 0; i < digits; ++i) guid += "0123456789abcdef"[random() % 16];
    }
    return guid;
}

template <class Callbacks, class... Values>
void callAll(const Callbacks& callbacks, Values... values) {
    // A callback may register another one.
    for (std::size_t i = 0; i < callbacks.size(); ++i) {
        // A copy, because registering another callback can move the vector's storage while this
        // one runs. The size is read anew each round, so the added one is still called in the same
        // pass.
        const auto callback = callbacks[i];
        callback(values...);
    }
}

}  // namespace

System::System() {
    pelk::Device& device = pelk::platform().device;
    device.onPause = [this] { callAll(_onPause); };
    device.onResume = [this] { callAll(_onResume); };
    device.onMemoryWarning = [this] { callAll(_onMemoryWarning); };
    addOnMemoryWarningCallback([this] {
        // The switch holds only for warnings; a direct call of freeMemory ignores it.
        if (_allowMemoryCleanup) freeMemory(MemoryNeed::urgent);
    });
}

System::~System() {
    pelk::Device& device = pelk::platform().device;
    // The hooks captured `this` and would otherwise call into a destroyed object.
    device.onPause = device.onResume = device.onMemoryWarning = nullptr;
}

std::string System::getPlatform() const {
    const std::string& brand = pelk::platform().device.osBrand;
    // A missing brand counts as iOS here, and as mobile in isDesktopPlatform, which reads the
    // brand itself.
    return brand.empty() ? ios : brand;
}

std::string System::getPlatformId() const { return getPlatform() == android ? "android" : "ios"; }

bool System::isDesktopPlatform() const {
    const std::string brand = toLower(pelk::platform().device.osBrand);
    return brand == "osx" || brand == "windows" || brand == "linux";
}

std::string System::getAppVersionCode() const {
    const std::string& version = pelk::platform().device.appVersionCode;
    return version.empty() ? "0" : version;
}

std::string System::getDeviceId() const {
    if (isDesktopPlatform()) return newGuid();
    const std::string& id = pelk::platform().device.id;
    return getPlatform() == android ? "android_" + id : id;
}

std::string System::getDeviceLanguage() const {
    const std::string& language = pelk::platform().device.language;
    return language.empty() ? "en" : language;
}

pelk::Size System::getScreenSize() {
    // Only the first call looks at the device or the simulated size, so the host's values must be
    // set before it.
    if (!_screenSize) {
        const Host::SimulatedDevice& simulated = host().simulated;
        _screenSize = isMobilePlatform() ? pelk::platform().device.screen
                                         : pelk::Size{simulated.screenWidth.value_or(800),
                                                      simulated.screenHeight.value_or(600)};
    }
    return *_screenSize;
}

double System::getDensityFactor() const {
    if (isDesktopPlatform()) return host().simulated.retina ? 2 : 1;
    const double dpi = pelk::platform().device.dpi;
    // Both limits are exclusive: 400 dpi still gives 2 and 240 gives 1.
    if (dpi > 400) return 3;
    return dpi > 240 ? 2 : 1;
}

void System::setupGameCallbacks(GameCallbacks game) {
    constexpr double secondsBetweenSaves = 30;
    addOnPauseCallback(std::move(game.stop));
    addOnResumeCallback(std::move(game.start));
    // `last` is shared because callAll runs a copy of each callback: a time kept in the lambda
    // itself would be lost with that copy, and every warning would save.
    addOnMemoryWarningCallback(
        [save = std::move(game.save), last = std::make_shared<std::optional<double>>()] {
            // Whole seconds: after a save at 100, a warning at 129 is skipped and one at 130 saves
            // again.
            const double now = std::floor(pelk::clock().wallTime());
            // Where the clock was set back, the last time says nothing.
            if (*last && now >= **last && now - **last < secondsBetweenSaves) return;
            *last = now;
            // The time is noted before this call, so a warning that arrives during the save
            // doesn't start a second one.
            save();
        });
}

void System::freeMemory(MemoryNeed need) { callAll(_onFreeMemory, need); }

}  // namespace quarlo
