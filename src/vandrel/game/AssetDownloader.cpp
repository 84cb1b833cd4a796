#include "vandrel/game/AssetDownloader.h"

#include "quarlo/config/Config.h"
#include "quarlo/system/DeckService.h"
#include "quarlo/tools/BundlePaths.h"
#include "quarlo/ui/elements/ElementRegistry.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/game/player/currentPlayer.h"

#include <string>
#include <vector>

namespace vandrel {
namespace {

/// The game server hands the packs out, too: "wss://town/" has them below "https://town/packs/".
std::string packFolder() {
    std::string url = quarlo::config().game.server.url;
    if (!url.starts_with("ws")) return "";
    url.replace(0, 2, "http");
    return url + (url.ends_with('/') ? "packs/" : "/packs/");
}

void showNewAssets(const std::vector<std::string>& files) {
    quarlo::deckService().updateAtlases(files);
    for (const auto& structure : city().getMapObjects()) structure->updatePlaceholder();
    quarlo::elementRegistry().updatePlaceholders();
    quarlo::events().fire(AssetDownloader::NEW_PICTURES);
}

}  // namespace

AssetDownloader::AssetDownloader() {
    quarlo::bundlePaths().packFolders = [this] { return _downloader.getPaths(); };
    quarlo::events().addEventHandler(*this, {GameEvents::STARTUP, AdvancedLevel::name});
}

AssetDownloader::~AssetDownloader() { quarlo::bundlePaths().packFolders = nullptr; }

void AssetDownloader::handleEvent(const quarlo::Event& /*event*/) { evaluate(playerLevel()); }

void AssetDownloader::evaluate(int level) {
    const std::string folder = packFolder();
    if (folder.empty()) return;
    for (const AssetPack& pack : tables().assets.packs) {
        if (pack.minLevel > level) continue;
        _downloader.addItem(folder + pack.pack, pack.pack, [](bool success, const auto& files) {
            if (success) showNewAssets(files);
        });
    }
}

}  // namespace vandrel
