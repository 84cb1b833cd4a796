#include "vandrel/game/AssetDownloader.h"

#include "quarlo/config/Config.h"
#include "vandrel/game/base/tables.h"

namespace vandrel {

AssetDownloader::AssetDownloader() {
    const std::string& folder = quarlo::config().game.packUrl;
    if (folder.empty()) return;
    for (AssetPack& pack : tablesToChange().assets.packs) {
        if (pack.url.empty()) pack.url = folder + "/" + pack.pack;
    }
}

void AssetDownloader::evaluate(int level, const Callback& callback) {
    for (const AssetPack& pack : tables().assets.packs) {
        if (pack.minLevel <= level && !pack.url.empty())
            quarlo::backgroundDownloader().addDownloadPack({pack.url, pack.target}, callback);
    }
}

}  // namespace vandrel
