#include "vandrel/ui/hud/clubs/FriendsClubChatAdapter.h"

#include "quarlo/ui/elements/Rig.h"
#include "vandrel/game/clubs/ClubChat.h"
#include "vandrel/game/clubs/FriendsClub.h"
#include "vandrel/game/login/Credentials.h"
#include "vandrel/game/player/people/Profile.h"
#include "vandrel/game/player/people/maskedPicture.h"

namespace vandrel {

FriendsClubChatAdapter::FriendsClubChatAdapter()
    : ChatScrollAdapter(clubChat(), {.file = "ui/friends/chat/club_chat_text_box.json",
                                     .origin = 720,
                                     .textShift = -30,
                                     .lineSpacing = -12,
                                     // The sender's name takes a line.
                                     .mostLetters = 40,
                                     .mostOwnLetters = 66}) {}

void FriendsClubChatAdapter::fillElement(quarlo::UIElement& element, std::size_t index) {
    ChatScrollAdapter::fillElement(element, index);
    const std::string& senderId = messageAt(index).userId;
    if (senderId == credentials().getUserId()) return;
    const FriendRecord* sender = clubs().getMember(senderId);
    const Profile profile = profileOf(sender ? *sender : FriendRecord());
    auto& bubble = static_cast<quarlo::Rig&>(element);
    bubble.setString("CLUBS_NAME", profile.name);
    bubble.setAttachment("avatar_image_temp_rounded", "mood_img", maskedFaceIfAny(profile.picture));
}

}  // namespace vandrel
