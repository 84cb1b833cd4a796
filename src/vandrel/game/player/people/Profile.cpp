#include "vandrel/game/player/people/Profile.h"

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
    const auto found = pictures.find(mood);
    if (found != pictures.end()) return found->second;
    const auto nobodys = pictures.find(unknown);
    return nobodys != pictures.end() ? nobodys->second : "";
}

}  // namespace vandrel
