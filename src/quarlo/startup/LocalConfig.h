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
    static constexpr const char* reloadKey = "z";
    /// Fired after they were read again.
    static constexpr const char* reloaded = "local_config_reloaded";

    /// Call it once the services exist and before anyone asks for the screen size.
    void init();

private:
    void setupLocalConfig(const std::string& name, const std::string& contentOfNewFile);
    void load(const std::string& name) const;
    void reloadAll() const;

    Host _given;  // what the command line decided stays
    std::vector<std::string> _files;
    GameLoop _keyWatcher;
};

[[nodiscard]] LocalConfig& localConfig();

}  // namespace quarlo
