#pragma once

#include "vandrel/game/clubs/Club.h"
#include "vandrel/ui/hud/friends/ChatWindow.h"

#include <string>

namespace vandrel {

/// Where the members of a club talk.
class ClubChatWindow : public ChatWindow, public quarlo::EventHandler {
public:
    explicit ClubChatWindow(const Club& club);
    ~ClubChatWindow() override;

    void show(std::shared_ptr<pelk::Layer> layer = nullptr) override;
    /// There is news of a club.
    void handleEvent(const quarlo::Event& event) override;

protected:
    [[nodiscard]] bool ignoresTapsBeside() const override { return true; }

private:
    std::string _clubId;
};

}  // namespace vandrel
