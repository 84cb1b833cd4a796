#pragma once

#include "quarlo/events/Events.h"
#include "quarlo/network/BackgroundDownloader.h"

namespace vandrel {

/// Fetches the pictures that the app came without, before the player's level needs them. Until they are there
/// placeholders stand in their places.
class AssetDownloader : public quarlo::EventHandler {
public:
    /// A pack of pictures has arrived: what stood in for them gives way.
    static constexpr const char* NEW_PICTURES = "newPictures";

    AssetDownloader();
    ~AssetDownloader();

    /// Asks for all packs up to this level. Those that are there already answer at once.
    void evaluate(int level);

    /// Whenever a city is there, and when the player advances.
    void handleEvent(const quarlo::Event& event) override;

private:
    quarlo::BackgroundDownloader _downloader;
};

[[nodiscard]] AssetDownloader& assetDownloader();

}  // namespace vandrel
