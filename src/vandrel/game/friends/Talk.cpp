#include "vandrel/game/friends/Talk.h"

#include "quarlo/base/strings.h"
#include "quarlo/events/Events.h"
#include "vandrel/game/login/Credentials.h"

#include <algorithm>
#include <utility>

namespace vandrel {

bool Talk::say(const std::string& text) {
    if (quarlo::trim(text).empty() || !getPartner() || !canSend()) return false;
    send(text);
    return true;
}

void Talk::giveBackMissing(const std::vector<Sent>& sent, const ChatPage& page, int pageLength) const {
    const bool isFull = page.length > 0 && std::cmp_greater_equal(page.length, pageLength);
    const double begin = isFull ? page.begin : 0;
    const std::string& own = credentials().getUserId();
    for (const Sent& one : sent) {
        if (one.time <= begin) continue;
        const bool hasArrived = std::ranges::any_of(page.messages, [&](const ChatMessage& message) {
            return message.userId == own && message.text == one.text &&
                   message.time > one.time - clocksDiffer;
        });
        if (!hasArrived) giveBack(one.text);
    }
}

void Talk::giveBack(const std::string& text) const {
    quarlo::events().fire(ReturnedWords{getConversation(), text});
}

}  // namespace vandrel
