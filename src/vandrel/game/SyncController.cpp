#include "vandrel/game/SyncController.h"

#include "vandrel/game/Game.h"

namespace vandrel {

SyncController::SyncController() = default;
SyncController::~SyncController() = default;

void SyncController::addService(SavedService service) { _services.push_back(std::move(service)); }

void SyncController::start() {}
void SyncController::stop() {}
void SyncController::save() {}

void SyncController::updateServerTime(double seconds) {
    if (_serverTime) *_serverTime += seconds;
}

}  // namespace vandrel
