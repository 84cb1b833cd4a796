#include "vandrel/config/frameworkSettings.h"

#include "quarlo/config/Config.h"
#include "quarlo/device/Host.h"
#include "quarlo/device/System.h"
#include "vandrel/config/GameTables.h"

#include <algorithm>
#include <string>
#include <string_view>

namespace vandrel {
namespace {

constexpr const char* serverOfThisMachine = "ws://127.0.0.1:8000";

/// The game server hands out the packs as well: "wss://town.example" has them at
/// "https://town.example/packs".
std::string packsOf(std::string_view server) {
    if (!server.starts_with("ws")) return "";
    server.remove_prefix(2);
    if (server.ends_with('/')) server.remove_suffix(1);
    return "http" + std::string(server) + "/packs";
}

}  // namespace

void configureLoading(quarlo::Config& config) {
    config.all.loadingTexture = "loading.png";
    // This tablet is too slow for the pictures that its height calls for.
    config.all.forcedResolutions = {{"ios", 1024, 768, "iPad", "DEVICE_SMALL"}};
}

void configureFramework(const GameTables& tables, quarlo::Config& config) {
    auto& sizeMultipliers = config.all.sizeMultipliers;
    sizeMultipliers["vertical_ui"] = [] { return quarlo::system().getScreenSize().height / 1536; };
    // The shop grows with the width of the screen, up to that of a wide phone: on a wider one it would cover
    // the player's coins.
    sizeMultipliers["market"] = [] {
        const pelk::Size screen = quarlo::system().getScreenSize();
        return quarlo::uiMultiplier({std::min(screen.width, screen.height * 16 / 9), screen.height});
    };

    const auto& palettes = tables.misc.customizations.types;
    config.all.palettes = {{"lightness", palettes.lightness.path + palettes.lightness.filename},
                           {"saturation", palettes.saturation.path + palettes.saturation.filename}};

    const quarlo::Host& host = quarlo::host();
    const std::string server = host.serverUrl.empty() ? serverOfThisMachine : host.serverUrl;
    for (auto& [name, environment] : config.environments) {
        environment.server.url = server;
        environment.packUrl = host.packUrl.empty() ? packsOf(server) : host.packUrl;
        environment.analyticsTrackingId = tables.services.analyticsTrackId;
    }
    config.crashReports = {.url = tables.services.crashReporterUrl,
                           .supportAddress = tables.services.supportAddress};

    config.camera.minZoom = 2;
    config.camera.maxZoom = 4;
    using enum quarlo::LogLevel;
    config.log.loggers = {{"", {warn, {"console"}}}};
    if (host.debug) {
        config.log.loggers = {{"", {info, {"console"}}}, {"quarlo", {info, {}}}, {"vandrel", {info, {}}}};
    }
    config.debug.debugWindowEnabled = tables.misc.debugWindowEnabled;

    config.fonts = tables.assets.fonts;
    for (const AtlasFile& file : tables.assets.atlases) config.atlases.push_back({file.atlas, file.cache});
}

BlurSettings blurSettings(double screenWidth) {
    return screenWidth > 1200 ? BlurSettings{4, 16} : BlurSettings{2, 8};
}

}  // namespace vandrel
