#pragma once

#include "quarlo/events/Events.h"
#include "quarlo/ui/elements/ListDataAdapter.h"
#include "vandrel/game/friends/Talk.h"

#include <functional>
#include <string>
#include <vector>

namespace vandrel {

/// What was said in a chat, the newest on top, with the time where the talk had paused. It asks for older
/// messages as the player comes to the last one.
class ChatScrollAdapter : public quarlo::ListDataAdapter, public quarlo::EventHandler {
public:
    struct Look {
        std::string file;      ///< of a message
        double origin = 0;     ///< of its skeleton, from the list's left edge
        std::string font{};    ///< the game's own when empty
        double textShift = 0;  ///< of what others say
        double lineSpacing = 0;
        /// Names and faces beside it, where there are several.
        bool showsSenders = false;
    };
    ChatScrollAdapter(Talk& talk, Look look);

    [[nodiscard]] std::size_t getElementCount() const override { return _hasTime.size(); }
    [[nodiscard]] double getElementLength(std::size_t index) const override;

    void handleEvent(const quarlo::Event& event) override;

protected:
    /// The skin of the message.
    [[nodiscard]] std::string getElementKind(std::size_t index) const override;
    std::shared_ptr<quarlo::UIElement> createElement(const std::string& skin) override;
    void fillElement(quarlo::UIElement& element, std::size_t index) override;
    void postInsertion(std::size_t index) override;

private:
    [[nodiscard]] bool isOwn(std::size_t index) const;
    void findPauses();

    Talk& _talk;
    Look _look;
    /// By message. The oldest one keeps none when still older ones come: nothing in view may move.
    std::vector<bool> _hasTime;
};

}  // namespace vandrel
