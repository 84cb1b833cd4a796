#pragma once

#include "vandrel/config/reading/Catalogue.h"

#include <map>
#include <string>
#include <vector>

namespace vandrel {

class TableFolder;

struct AtlasFile {
    std::string atlas;
    bool cache = false;  ///< the texture is loaded at start and stays
};

/// Pictures that are fetched when the player comes near their level.
struct AssetPack {
    std::string id;
    int minLevel = 0;
    std::string pack;    ///< file name on the pack server
    std::string target;  ///< file name on the device
    std::string url;     ///< where it lies when not on the pack server
};

/// Shown in place of a skeleton that is still to be fetched.
struct PlaceholderRig {
    std::string skeleton, atlas;
};

/// Files of the bundle that start-up loads.
struct AssetTables {
    std::vector<AtlasFile> loadingAtlas;  ///< there before the first picture
    std::vector<AtlasFile> atlases;
    std::vector<std::string> textureCaches;
    std::vector<std::string> skeletonFolders;  ///< with nothing else in their .json files
    PlaceholderRig placeholder;
    Catalogue<AssetPack> packs;
    std::map<std::string, std::string> fonts;
};

[[nodiscard]] AssetTables loadAssets(TableFolder& tables);

}  // namespace vandrel
