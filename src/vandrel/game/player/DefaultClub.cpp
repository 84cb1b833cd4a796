#include "vandrel/game/player/DefaultClub.h"

namespace vandrel {

pelk::Json DefaultClub::serialize() const {
    return {{"hasJoinedClub", _hasJoined}, {"hasBuiltBillboard", _hasBuilt}};
}

void DefaultClub::deserialize(const quarlo::SavedRecord& record) {
    _hasJoined = _hasBuilt = false;
    record.read("hasJoinedClub", _hasJoined);
    record.read("hasBuiltBillboard", _hasBuilt);
}

}  // namespace vandrel
