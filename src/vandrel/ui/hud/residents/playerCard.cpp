#include "vandrel/ui/hud/residents/playerCard.h"

#include "quarlo/events/Events.h"
#include "vandrel/game/player/people/faces.h"
#include "vandrel/game/player/people/maskedPicture.h"

namespace vandrel {

using quarlo::Events, quarlo::LocalizedString;

void showPlayer(quarlo::RigSettings& card, const Profile& profile) {
    card.strings.insert(
        {{"USERNAME", profile.name},
         {"USER_STATUS", profile.status},
         {"USER_LVL", profile.level > 0 ? LocalizedString(profile.level) : LocalizedString()}});
    card.textboxscale.insert({{"USERNAME", {1.5, 1}}, {"USER_STATUS", {0.3, 2}}});
    card.offsets.insert({"USER_STATUS", {0, 20}});
    if (profile.level <= 0) card.attachmentOverride["level"] = "";
    if (!profile.picture.empty()) card.attachmentOverride["avatar_icon"] = maskedPicture(profile.picture);
    if (!profile.mood.empty())
        card.attachmentOverride["mood_image_temp_rounded"] = maskedPicture(moodPicture(profile.mood));
}

void awaitFace(const std::shared_ptr<quarlo::Rig>& card, const FriendRecord& record) {
    if (!profileOf(record).picture.empty()) return;
    quarlo::events().listen({FACES_DRAWN}, [waiting = std::weak_ptr(card), record](const quarlo::Event&) {
        const auto shown = waiting.lock();
        if (!shown) return Events::Then::stop;
        const std::string picture = profileOf(record).picture;
        if (picture.empty()) return Events::Then::listenOn;
        shown->setAttachment("avatar_icon", "ui/main_screen/user/avatar_icon", maskedPicture(picture));
        return Events::Then::stop;
    });
}

}  // namespace vandrel
