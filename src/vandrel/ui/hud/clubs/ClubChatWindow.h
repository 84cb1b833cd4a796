#pragma once

#include "vandrel/game/clubs/Club.h"
#include "vandrel/ui/hud/friends/ChatWindow.h"

#include <string>

namespace vandrel {

/// Where the members of a club talk.
class ClubChatWindow : public ChatWindow {
public:
    explicit ClubChatWindow(const Club& club);

    void show(std::shared_ptr<pelk::Layer> layer = nullptr) override;

protected:
    [[nodiscard]] ChatWindowController::Beside takesBeside() const override {
        return ChatWindowController::Beside::allButItems;
    }
    [[nodiscard]] std::string itemOfStrip() const override { return _clubId; }

private:
    std::string _clubId;
};

}  // namespace vandrel
