#include "vandrel/ui/hud/residents/playerCard.h"

#include "vandrel/game/player/people/maskedPicture.h"

namespace vandrel {

using quarlo::LocalizedString;

void showPlayer(quarlo::RigSettings& card, const Profile& profile) {
    card.strings.insert(
        {{"USERNAME", profile.name},
         {"USER_STATUS", profile.status},
         {"USER_LVL", profile.level > 0 ? LocalizedString(profile.level) : LocalizedString()}});
    card.textboxscale.insert({{"USERNAME", {1.5, 1}}, {"USER_STATUS", {0.3, 2}}});
    card.offsets.insert({"USER_STATUS", {0, 20}});
    if (profile.level <= 0) card.attachmentOverride["level"] = "";
    if (!profile.picture.empty()) card.attachmentOverride["avatar_icon"] = maskedFace(profile.picture);
    if (!profile.mood.empty())
        card.attachmentOverride["mood_image_temp_rounded"] = maskedPicture(moodPicture(profile.mood));
}

}  // namespace vandrel
