#pragma once

#include "pelk/base/WhileAlive.h"
#include "quarlo/events/Events.h"
#include "quarlo/ui/elements/ListDataAdapter.h"
#include "vandrel/game/friends/Talk.h"

#include <functional>
#include <set>
#include <string>
#include <vector>

namespace quarlo {
class Rig;
}

namespace vandrel {

/// What was said in a chat, the newest on top, with the time where the talk had paused. What could not be
/// sent stands above all. It asks for older messages as the player comes to the last one.
class ChatScrollAdapter : public quarlo::ListDataAdapter, public quarlo::EventHandler {
public:
    struct Look {
        std::string file;      ///< the skeleton of a message
        double origin = 0;     ///< where the skeleton stands, from the list's left edge
        std::string font{};    ///< empty for the game's default
        double textShift = 0;  ///< moves the texts of others to the side
        double lineSpacing = 0;
        /// Shows the sender's name and face beside each message.
        bool showsSenders = false;
        /// The player accepts an invitation. Without it invitations look like other messages.
        std::function<void(const ClubInvitation&)> onJoin{};
    };
    ChatScrollAdapter(Talk& talk, Look look);

    [[nodiscard]] std::size_t getElementCount() const override { return _unsent.size() + _hasTime.size(); }
    [[nodiscard]] double getElementLength(std::size_t index) const override;

    void handleEvent(const quarlo::Event& event) override;

protected:
    /// The name of the skin that the message needs.
    [[nodiscard]] std::string getElementKind(std::size_t index) const override;
    std::shared_ptr<quarlo::UIElement> createElement(const std::string& skin) override;
    void fillElement(quarlo::UIElement& element, std::size_t index) override;
    void postInsertion(std::size_t index) override;

private:
    [[nodiscard]] const ChatMessage& messageAt(std::size_t index) const;
    [[nodiscard]] bool hasTime(std::size_t index) const { return _hasTime[index - _unsent.size()]; }
    [[nodiscard]] bool isTicket(std::size_t index) const { return _isTicket[index - _unsent.size()]; }
    struct Height {
        double message = 0, below = 0;
    };
    [[nodiscard]] Height heightOf(const std::string& kind) const;
    void readMessages();
    void fillUnsent(quarlo::Rig& bubble, std::size_t index);
    void fillInvitation(quarlo::Rig& ticket, const ClubInvitation& invitation);

    Talk& _talk;
    Look _look;
    std::vector<std::string> _unsent;  ///< the newest first
    /// Whether a message shows its time, in the order of messages. The oldest has none, and gets none when
    /// still older ones come, because nothing in view may move.
    std::vector<bool> _hasTime;
    /// Whether a message is shown as a ticket to a club: of several invitations there only the newest is.
    std::vector<bool> _isTicket;
    std::set<std::string> _invitedTo;   ///< the clubs of all tickets
    std::set<std::string> _askedClubs;  ///< the server was asked what they are like
    pelk::WhileAlive _whileAlive;
};

}  // namespace vandrel
