#pragma once

#include "pelk/base/geometry.h"

#include <functional>
#include <string>
#include <vector>

namespace pelk {

/// What the device is and what happens to the app. Filled by the start-up; tests fill it as they like.
class Device {
public:
    /// "iOS", "Android", "Windows", "Linux" or "OSX".
    std::string osBrand = "Linux";
    std::string model;
    std::string id;
    /// Two letters, for example "en".
    std::string language = "en";
    std::string appVersionCode = "1";
    double dpi = 160;
    Size screen{1136, 640};

    // Folders, each ending in a separator.
    std::string documentsDirectory, cacheDirectory;

    std::function<void()> onPause, onResume, onMemoryWarning;
    /// The button of Android devices that leads back.
    std::function<void()> onBackButton;

    /// A plain window of the operating system; without one a log line.
    std::function<void(const std::string& title, const std::string& text, const std::string& button)>
        showMessage;
    std::function<void()> quit;
    /// The operating system's own question, which ends the game when the player says yes.
    std::function<void(const std::string& title, const std::string& text)> askToLeave;
};

}  // namespace pelk
