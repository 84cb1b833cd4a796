#pragma once

#include "pelk/base/WhileAlive.h"
#include "quarlo/base/GameLoop.h"
#include "quarlo/events/Events.h"
#include "quarlo/ui/elements/Rig.h"
#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/ui/hud/buildings/BottomButton.h"

#include <memory>
#include <optional>
#include <vector>

namespace vandrel {

/// The row of buttons of the selected structure: what can be done with it now.
class SelectionController : public quarlo::EventHandler {
public:
    explicit SelectionController(const std::shared_ptr<pelk::Layer>& hudLayer);

    void handleEvent(const quarlo::Event& event) override;

private:
    void show(const std::shared_ptr<Structure>& structure);
    void hide();
    void addButtons(const std::shared_ptr<Structure>& structure);
    void addCompleteButton(const std::shared_ptr<Structure>& structure);
    void refreshPrice(const Structure& structure);

    std::shared_ptr<quarlo::UIElement> _view;
    std::vector<BottomButton> _buttons;
    std::shared_ptr<quarlo::Rig> _completeButton;
    std::optional<int> _shownPrice;
    quarlo::GameLoop _priceLoop;
    pelk::WhileAlive _whileAlive;
};

}  // namespace vandrel
