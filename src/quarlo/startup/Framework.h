#pragma once

#include "quarlo/config/Config.h"
#include "quarlo/events/Events.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/log/Logging.h"
#include "quarlo/startup/CrashHandler.h"
#include "quarlo/startup/Host.h"
#include "quarlo/startup/LocalConfig.h"
#include "quarlo/system/ProTimer.h"
#include "quarlo/system/System.h"
#include "quarlo/tools/FileHandler.h"
#include "quarlo/tools/YieldHelper.h"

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
    Config config;
    Logging logging;
    Localization localization;
    Events events;
    System system;
    ProTimer proTimer;
    FileHandler fileHandler;
    LocalConfig localConfig;
    YieldHelper yieldHelper;
    CrashHandler crashHandler;
};

}  // namespace quarlo
