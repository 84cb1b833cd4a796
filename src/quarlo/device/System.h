#pragma once

#include "pelk/base/geometry.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace quarlo {

/// Why memory is wanted back.
enum class MemoryNeed {
    /// A good moment to tidy up, for example between two cities.
    tidy,
    /// The device runs short: also what was to stay for the whole run goes, as soon as nobody shows it.
    urgent,
};

/// Answers every question about the device, and passes on what happens to the app.
class System {
public:
    static constexpr const char* ios = "iOS";
    static constexpr const char* android = "Android";

    System();
    ~System();
    System(const System&) = delete;
    System& operator=(const System&) = delete;

    /// The name of the operating system.
    [[nodiscard]] std::string getPlatform() const;
    /// "ios" or "android", as the server and the tables name it; the desktop counts as "ios".
    [[nodiscard]] std::string getPlatformId() const;
    [[nodiscard]] bool isDesktopPlatform() const;
    [[nodiscard]] bool isMobilePlatform() const { return !isDesktopPlatform(); }
    /// "0" when the build has none.
    [[nodiscard]] std::string getAppVersionCode() const;
    /// The device's id; on the desktop a new one at each call.
    [[nodiscard]] std::string getDeviceId() const;
    [[nodiscard]] std::string getDeviceLanguage() const;
    /// The screen's size in pixels; taken at the first call and the same ever after.
    [[nodiscard]] pelk::Size getScreenSize();
    /// How many times finer than a plain screen this one is: 1, 2 or 3.
    [[nodiscard]] double getDensityFactor() const;

    void addOnPauseCallback(std::function<void()> callback) { _onPause.push_back(std::move(callback)); }
    void addOnResumeCallback(std::function<void()> callback) { _onResume.push_back(std::move(callback)); }
    void addOnMemoryWarningCallback(std::function<void()> callback) {
        _onMemoryWarning.push_back(std::move(callback));
    }
    /// What most games want: they stand still while the app is away, and save when memory runs short, but at
    /// most every 30 seconds.
    struct GameCallbacks {
        std::function<void()> stop, start, save;
    };
    void setupGameCallbacks(GameCallbacks game);

    /// Drops what nobody uses and can be loaded again. A memory warning does it by itself.
    void freeMemory(MemoryNeed need = MemoryNeed::tidy);
    /// Who holds such things tells here how to drop them.
    void addOnFreeMemoryCallback(std::function<void(MemoryNeed)> callback) {
        _onFreeMemory.push_back(std::move(callback));
    }
    /// Whether a memory warning frees any. Off while a parade runs: loading again would make it stutter.
    void setAllowMemoryCleanup(bool allow) { _allowMemoryCleanup = allow; }

private:
    using Callbacks = std::vector<std::function<void()>>;

    Callbacks _onPause, _onResume, _onMemoryWarning;
    std::vector<std::function<void(MemoryNeed)>> _onFreeMemory;
    std::optional<pelk::Size> _screenSize;
    bool _allowMemoryCleanup = true;
};

[[nodiscard]] System& system();

}  // namespace quarlo
