#pragma once

#include "quarlo/network/BackgroundDownloader.h"

namespace vandrel {

/// Fetches the pictures that the app came without, before the player's level needs them. Until they are there
/// placeholders stand in their places.
class AssetDownloader {
public:
    using Callback = quarlo::BackgroundDownloader::Callback;

    AssetDownloader();

    /// Asks for all packs up to this level. Those that are there already answer at once.
    void evaluate(int level, const Callback& callback);
};

[[nodiscard]] AssetDownloader& assetDownloader();

}  // namespace vandrel
