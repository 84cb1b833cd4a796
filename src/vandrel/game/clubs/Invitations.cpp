#include "vandrel/game/clubs/Invitations.h"

#include "vandrel/game/friends/Chats.h"
#include "vandrel/game/online/GameClient.h"

#include <utility>

namespace vandrel {

void Invitations::send(const std::vector<std::string>& friendIds, const Text& text) {
    constexpr double secondsBetween = 0.05;
    for (const std::string& friendId : friendIds) _letters.push_back({friendId, text});
    if (!_letters.empty() && !_sending.isBusy())
        _sending = quarlo::GameLoop(secondsBetween, [this](double) { sendNext(); });
}

void Invitations::sendNext() {
    if (_letters.empty()) return _sending.stop();
    const auto [friendId, text] = std::move(_letters.front());
    _letters.pop_front();
    if (text.push == Push::yes) gameClient().sendPushv1(friendId, GameClient::PUSH_TYPES::INVITE_TO_CLUB);
    chats().invite(friendId, text.said, text.invitation);
}

}  // namespace vandrel
