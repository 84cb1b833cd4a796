#include "vandrel/game/friends/Talk.h"

#include "quarlo/base/strings.h"
#include "quarlo/events/Events.h"
#include "vandrel/game/Credentials.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

/// The clocks of device and server may differ by so many seconds.
constexpr double clocksDiffer = 60;

bool hasArrived(const Talk::Unsent& unsent, const std::vector<ChatMessage>& page) {
    return unsent.sentAt && std::ranges::any_of(page, [&](const ChatMessage& message) {
               return message.userId == credentials().getUserId() && message.text == unsent.text &&
                      message.time > *unsent.sentAt - clocksDiffer;
           });
}

}  // namespace

void Talk::say(const std::string& text) {
    if (quarlo::trim(text).empty() || !getPartner()) return;
    keepUnsent(*getPartner(), {text});
    sendAgain();
}

const std::deque<Talk::Unsent>& Talk::getUnsent() const {
    static const std::deque<Unsent> none;
    const auto found = getPartner() ? _unsent.find(*getPartner()) : _unsent.end();
    return found != _unsent.end() ? found->second : none;
}

void Talk::sendAgain() {
    if (!getPartner()) return;
    if (canSend()) {
        for (const Unsent& unsent : std::exchange(_unsent[*getPartner()], {})) send(unsent.text);
    }
    quarlo::events().fire(ChangedConversation{getConversation(), ChangedConversation::Change::said});
}

void Talk::keepUnsent(const std::string& partner, Unsent unsent) {
    constexpr std::size_t most = 20;
    std::deque<Unsent>& all = _unsent[partner];
    all.push_back(std::move(unsent));
    if (all.size() > most) all.pop_front();
}

void Talk::resume(const std::vector<ChatMessage>& page) {
    _unsent[*getPartner()] = takeUnsent(*getPartner(), page);
    if (!getUnsent().empty()) sendAgain();
}

std::deque<Talk::Unsent> Talk::takeUnsent(const std::string& partner, const std::vector<ChatMessage>& page) {
    std::deque<Unsent> unsent = std::exchange(_unsent[partner], {});
    std::erase_if(unsent, [&](const Unsent& one) { return hasArrived(one, page); });
    return unsent;
}

std::vector<std::string> Talk::getAwaited() const {
    std::vector<std::string> partners;
    for (const auto& [partner, unsent] : _unsent) {
        if (!unsent.empty()) partners.push_back(partner);
    }
    return partners;
}

}  // namespace vandrel
