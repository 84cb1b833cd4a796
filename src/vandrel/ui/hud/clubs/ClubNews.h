#pragma once

#include "pelk/time/Timer.h"
#include "quarlo/events/Events.h"

namespace vandrel {

/// Tells the player who has joined their clubs, and when a club that they were in has ended.
class ClubNews : public quarlo::EventHandler {
public:
    ClubNews();
    ~ClubNews() override { _patience.stop(); }

    void handleEvent(const quarlo::Event& event) override;

private:
    /// The news shows a face. It is drawn within a moment, unless the device can't.
    enum class Faces { drawn, asTheyAre };
    void tellWhoJoined(Faces faces);

    pelk::TimerHandle _patience;
};

}  // namespace vandrel
