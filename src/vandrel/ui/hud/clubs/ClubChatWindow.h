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
    void handleEvent(const quarlo::Event& event) override;

protected:
    [[nodiscard]] ChatWindowController::Beside takesBeside() const override {
        return ChatWindowController::Beside::allButItems;
    }

private:
    std::string _clubId;
};

}  // namespace vandrel
