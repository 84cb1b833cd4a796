#include "vandrel/game/AssetDownloader.h"

#include "quarlo/config/Config.h"
#include "quarlo/tools/BundlePaths.h"
#include "vandrel/game/base/tables.h"

namespace vandrel {

AssetDownloader::AssetDownloader() {
    quarlo::bundlePaths().packFolders = [this] { return _downloader.getPaths(); };
    const std::string& folder = quarlo::config().game.packUrl;
    if (folder.empty()) return;
    for (AssetPack& pack : tablesToChange().assets.packs) {
        if (pack.url.empty()) pack.url = folder + "/" + pack.pack;
    }
}

AssetDownloader::~AssetDownloader() { quarlo::bundlePaths().packFolders = nullptr; }

void AssetDownloader::evaluate(int level, const Callback& callback) {
    for (const AssetPack& pack : tables().assets.packs) {
        if (pack.minLevel <= level && !pack.url.empty()) _downloader.addItem(pack.url, pack.target, callback);
    }
}

}  // namespace vandrel
