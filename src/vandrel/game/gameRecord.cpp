#include "quarlo/system/System.h"
#include "vandrel/game/Game.h"

namespace vandrel {

pelk::Json GameController::serialize() const {
    return {{"player", quarlo::saved(player())},
            {"defaultClub", quarlo::saved(*game().defaultClub)},
            {"versionCode", quarlo::system().getAppVersionCode()},
            {"time", getTime()}};
}

void GameController::deserialize(const quarlo::SavedRecord& record) {
    std::shared_ptr<Player> savedPlayer;
    record.read("defaultClub", game().defaultClub);
    if (record.read("player", savedPlayer)) setPlayer(std::move(savedPlayer));
    record.read("time", _savedTime);
}

}  // namespace vandrel
