#pragma once

#include "quarlo/events/Events.h"

namespace vandrel {

/// Tells the player who has joined their clubs, and when a club that they were in has ended.
class ClubNews : public quarlo::EventHandler {
public:
    ClubNews();

    void handleEvent(const quarlo::Event& event) override;
};

}  // namespace vandrel
