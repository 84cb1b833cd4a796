#pragma once

#include "quarlo/base/GameLoop.h"
#include "quarlo/device/Host.h"

#include <string>
#include <vector>

namespace quarlo {

/// Settings that each developer keeps in the folder `localconfig`: the device that the desktop build pretends
/// to be, and switches. Pressing Z reads them again. Phones have none of this.
class LocalConfig {
public:
    static constexpr const char* kClassName = "quarlo.startup.LocalConfig";
    static constexpr const char* RELOAD_KEY = "z";
    /// Fired after they were read again.
    static constexpr const char* reloaded = "local_config_reloaded";

    /// From here on the key is watched. No file is known yet.
    void init();
    /// Reads this file now and whenever the key is pressed. A missing one is written first.
    void setupLocalConfig(const std::string& name, const std::string& contentOfNewFile);
    /// Reads it again.
    void reloadLocalConfig(const std::string& name) const;

private:
    void reloadAll() const;

    Host _given;  // what the command line decided stays
    std::vector<std::string> _files;
    GameLoop _keyWatcher;
};

[[nodiscard]] LocalConfig& localConfig();

}  // namespace quarlo
