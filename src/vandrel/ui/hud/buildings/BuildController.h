#pragma once

#include "quarlo/base/GameLoop.h"
#include "quarlo/map/GameObject.h"
#include "quarlo/ui/elements/Rig.h"
#include "vandrel/game/map/manipulators/StructureBuyer.h"

#include <array>
#include <functional>
#include <memory>
#include <string>

namespace vandrel {

/// The tools for placing a structure: a bubble that follows it, with buttons to build, turn and give up, and
/// an arrow at each of its sides. While something is being placed it is the bottom HUD.
class BuildController : public quarlo::Window, public std::enable_shared_from_this<BuildController> {
public:
    explicit BuildController(const std::shared_ptr<pelk::Layer>& hudLayer);
    ~BuildController() override;

    /// What the end of this placement calls.
    struct Callbacks {
        std::function<void(const std::shared_ptr<Structure>&)> onBuy = [](const auto&) {};
        std::function<void()> onCancel = [] {};
    };
    /// false while something else is being placed.
    bool startBuying(const std::string& id, const PlacementStart& where, Callbacks callbacks);

    // The three buttons.
    void confirm();
    void rotate();
    void abort();

    void show(std::shared_ptr<pelk::Layer> layer) override;
    void hide() override;
    /// Also moves the structure.
    bool handleTouch(const std::shared_ptr<quarlo::Touch>& touch) override;

private:
    void bindButtons();
    void follow();
    void placeArrows();
    void showArrows(bool shown);

    std::shared_ptr<quarlo::UIElement> _confirmView;
    std::shared_ptr<quarlo::Rig> _bubble;
    bool _keepsClear = false;  // of the only place where the structure may go
    std::array<std::unique_ptr<quarlo::GameObject>, 4> _arrows;
    quarlo::GameLoop _following;
    Callbacks _callbacks;
};

/// The game's only one; it must exist.
[[nodiscard]] BuildController& buildController();

/// Where the arrow at a side of a structure stands, at the sides +y, +x, -y and -x.
struct ArrowPlace {
    quarlo::Cell cell;
    pelk::Vec2 shift;  ///< in halves of a cell's half diagonal, where the side has no middle cell
};
[[nodiscard]] std::array<ArrowPlace, 4> arrowPlaces(quarlo::Cell anchor, quarlo::Footprint ground);

}  // namespace vandrel
