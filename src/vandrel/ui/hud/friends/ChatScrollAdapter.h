#pragma once

#include "quarlo/events/Events.h"
#include "quarlo/ui/elements/ListDataAdapter.h"
#include "vandrel/game/friends/Talk.h"

#include <cstddef>
#include <string>
#include <vector>

namespace vandrel {

/// What was said in a chat, the newest on top, with the time where the talk had paused. It asks for older
/// messages as the player comes to the last one.
class ChatScrollAdapter : public quarlo::ListDataAdapter, public quarlo::EventHandler {
public:
    struct Look {
        std::string file;      ///< the skeleton of a message
        double origin = 0;     ///< where the skeleton stands, from the list's left edge
        std::string font{};    ///< empty for the game's default
        double textShift = 0;  ///< moves the texts of others to the side
        double lineSpacing = 0;
        double youngest = 0;  ///< the least age that a message tells, in seconds
        /// Messages of more letters get a bubble with room for a line more: others' and the player's.
        std::size_t mostLetters = 0, mostOwnLetters = 0;
    };
    ChatScrollAdapter(Talk& talk, Look look);

    [[nodiscard]] std::size_t getElementCount() const override { return _hasTime.size(); }
    [[nodiscard]] double getElementLength(std::size_t index) const override;

    void handleEvent(const quarlo::Event& event) override;

protected:
    /// The name of the skin that the message needs.
    [[nodiscard]] std::string getElementKind(std::size_t index) const override;
    std::shared_ptr<quarlo::UIElement> createElement(const std::string& skin) override;
    void fillElement(quarlo::UIElement& element, std::size_t index) override;
    void postInsertion(std::size_t index, std::size_t place, quarlo::UIElement& element) override;
    [[nodiscard]] const ChatMessage& messageAt(std::size_t index) const;

private:
    void readMessages();

    Talk& _talk;
    Look _look;
    /// Whether a message shows its time. The oldest has none, and gets none when still older ones come,
    /// because nothing in view may move.
    std::vector<bool> _hasTime;
};

}  // namespace vandrel
