#include "vandrel/game/Ambience.h"

#include "quarlo/audio/AudioService.h"
#include "quarlo/map/camera/CameraController.h"

#include <algorithm>

namespace vandrel {
namespace {

constexpr const char* streets = "noise";

void setStreetVolume() {
    const auto noise = quarlo::audioService().getSecondaryBGM(streets);
    if (!noise) return;
    const quarlo::CameraController& camera = quarlo::cameraController();
    const double distance =
        (camera.getZoomValue() - camera.getZoomMin()) / (camera.getZoomMax() - camera.getZoomMin());
    const double volume = std::clamp(1 - distance, 0.0, 1.0);
    if (noise->getVolume() != volume) noise->setVolume(volume);
}

}  // namespace

void Ambience::play() {
    quarlo::audioService().setBGMPlaylist({"main_music"});
    quarlo::audioService().playBGM();
    quarlo::audioService().playSecondaryBGM(streets);
    _volume = quarlo::GameLoop([](double) { setStreetVolume(); });
}

}  // namespace vandrel
