#pragma once

#include "quarlo/events/Events.h"
#include "quarlo/ui/elements/Rig.h"

#include <memory>
#include <string>

namespace vandrel {

/// How many houses of the running parade mission are reached.
class ParadeMissionHud : public quarlo::EventHandler {
public:
    static constexpr const char* kClassName = "vandrel.ui.hud.parade.ParadeMissionHud";

    explicit ParadeMissionHud(const std::shared_ptr<pelk::Layer>& layer);

    void handleEvent(const std::string& event, const quarlo::EventValues& values) override;

private:
    void showProgress();

    std::shared_ptr<quarlo::Rig> _counter;
};

}  // namespace vandrel
