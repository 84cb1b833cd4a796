#include "vandrel/game/player/Profile.h"

#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/tables.h"

namespace vandrel {

using pelk::Json;
using pelk::readText;

Profile profileOf(const Json& playerRecord) {
    static const Json none;
    const Json* networks = pelk::findMember(playerRecord, "socialInfo");
    const Json* facebook = networks ? pelk::findMember(*networks, "fb") : nullptr;
    const Json& social = facebook ? *facebook : none;

    const std::string anonymous = quarlo::tr("ANONYMOUS", "Anonymous");
    return {.name = readText(social, "uname").value_or(readText(playerRecord, "name").value_or(anonymous)),
            .picture = readText(social, "image").value_or(""),
            .mood = readText(playerRecord, "mood").value_or(""),
            .status = readText(playerRecord, "status").value_or(""),
            .level = pelk::readInt(playerRecord, "level").value_or(0)};
}

std::string moodPicture(const std::string& mood) {
    const auto& pictures = tables().social.mood.textures;
    const auto found = pictures.find(mood);
    if (found != pictures.end()) return found->second;
    const auto nobodys = pictures.find("mood_default");
    return nobodys != pictures.end() ? nobodys->second : "";
}

}  // namespace vandrel
