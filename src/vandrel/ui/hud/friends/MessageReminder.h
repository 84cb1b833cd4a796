#pragma once

#include "pelk/base/WhileAlive.h"
#include "quarlo/events/Events.h"
#include "vandrel/game/base/Updated.h"
#include "vandrel/game/online/ServerListener.h"
#include "vandrel/ui/hud/HelperLady.h"

#include <memory>

namespace vandrel {

/// Nell tells once a login that friends have written, when the player hasn't opened their strip for long.
class MessageReminder : public Updated, public quarlo::EventHandler {
public:
    MessageReminder();

    /// The server has listed chats that wait to be read.
    void handleEvent(const quarlo::Event& event) override;
    /// She makes room for whatever the player opens, and goes once the strip was open.
    void update(double seconds) override;

private:
    [[nodiscard]] static bool isDue();
    void remind();

    std::shared_ptr<HelperLady> _helper = std::make_shared<HelperLady>();
    bool _hasReminded = false;  ///< since the last login
    ServerListener _server;
    pelk::WhileAlive _whileAlive;
};

}  // namespace vandrel
