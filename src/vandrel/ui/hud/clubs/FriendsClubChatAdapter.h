#pragma once

#include "vandrel/ui/hud/friends/ChatScrollAdapter.h"

namespace vandrel {

/// What was said in a club: each message of others stands beside its sender's name and picture.
class FriendsClubChatAdapter : public ChatScrollAdapter {
public:
    static constexpr const char* kClassName = "vandrel.ui.hud.friends.FriendsClubChatAdapter";

    FriendsClubChatAdapter();

protected:
    void fillElement(quarlo::UIElement& element, std::size_t index) override;
};

}  // namespace vandrel
