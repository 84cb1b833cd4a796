#include "vandrel/config/assets.h"

#include "vandrel/config/reading/TableFolder.h"

namespace vandrel {

static void readFields(TableRow& row, AtlasFile& file) {
    row.require({{"atlas", file.atlas}, {"cache", file.cache}});
}

static void readFields(TableRow& row, AssetPack& pack) {
    row.require({{"min_level", pack.minLevel}, {"pack", pack.pack}, {"target", pack.target}});
    row.read("url", pack.url);
}

static void readFields(TableRow& row, PlaceholderRig& placeholder) {
    row.require({{"bundle", placeholder.skeleton}, {"atlas", placeholder.atlas}});
}

static void readFields(TableRow& row, AssetTables& assets) {
    row.require({{"loading_atlas", assets.loadingAtlas},
                 {"atlases", assets.atlases},
                 {"texture_caches", assets.textureCaches},
                 {"skeleton_folders", assets.skeletonFolders},
                 {"fonts", assets.fonts},
                 {"rig_download_placeholder", assets.placeholder},
                 {"dlpacks", assets.packs}});
}

AssetTables loadAssets(TableFolder& tables) { return tables.readSettings<AssetTables>("assets.json"); }

}  // namespace vandrel
