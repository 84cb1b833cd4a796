#pragma once

#include "quarlo/events/Events.h"
#include "quarlo/ui/elements/Rig.h"

#include <memory>
#include <string>

namespace vandrel {

/// Tells of the city's parade mission: how many houses the run has reached, what it asks for, what it
/// brought.
class ParadeMissionHud : public quarlo::EventHandler {
public:
    explicit ParadeMissionHud(const std::shared_ptr<pelk::Layer>& layer);

    void show();
    void hide();
    /// So many houses of the round are reached.
    void pick(int count, int total);

    void handleEvent(const quarlo::Event& event) override;

private:
    std::shared_ptr<quarlo::Rig> _counter;
};

}  // namespace vandrel
