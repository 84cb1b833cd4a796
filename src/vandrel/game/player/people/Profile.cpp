#include "vandrel/game/player/people/Profile.h"

#include "pelk/base/findValue.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/people/FriendManager.h"

namespace vandrel {

Profile profileOf(const FriendRecord& record) {
    const SocialInfo* facebook = findFacebook(record.socialInfo);
    return {.name = FriendManager::retrieveName(facebook, record),
            .picture = FriendManager::retrieveImage(facebook, record),
            .mood = record.mood,
            .status = record.status,
            .level = record.level};
}

std::string portraitOf(const Profile& profile) {
    return profile.picture.empty() ? FriendManager::getDefaultAvatar() : profile.picture;
}

std::string moodPicture(const std::string& mood, const std::string& unknown) {
    const auto& pictures = tables().social.mood.textures;
    const auto* found = pelk::findIn(pictures, mood);
    return found ? *found : pelk::findValue(pictures, unknown).value_or("");
}

}  // namespace vandrel
