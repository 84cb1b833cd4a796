#pragma once

#include "quarlo/base/GameLoop.h"
#include "quarlo/map/GameObject.h"
#include "quarlo/ui/elements/Rig.h"
#include "vandrel/game/map/manipulators/StructureBuyer.h"

#include <array>
#include <functional>
#include <memory>
#include <string>
#include <utility>

namespace vandrel {

/// The tools for placing a structure: a bubble that follows it, with buttons to build, turn and give up, and
/// an arrow at each of its sides. While something is being placed it is the bottom HUD.
class BuildController : public quarlo::Window, public std::enable_shared_from_this<BuildController> {
public:
    explicit BuildController(const std::shared_ptr<pelk::Layer>& hudLayer);
    ~BuildController() override;

    /// false while something else is being placed.
    bool startBuying(const std::string& id, const PlacementStart& where);

    // What the end of a placement calls. Whoever borrows the tools for one puts the old callback back.
    using OnBuy = std::function<void(const std::shared_ptr<Structure>&)>;
    void setOnBuyCallback(OnBuy callback) { _onBuy = std::move(callback); }
    [[nodiscard]] const OnBuy& getOnBuyCallback() const { return _onBuy; }
    void setOnCancelCallback(std::function<void()> callback) { _onCancel = std::move(callback); }

    // The three buttons. A place that doesn't do changes nothing.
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
    std::array<std::unique_ptr<quarlo::GameObject>, 4> _arrows;
    quarlo::GameLoop _following;
    OnBuy _onBuy;
    std::function<void()> _onCancel;
};

/// The game's only one; it must exist.
[[nodiscard]] BuildController& buildController();

/// Where the arrow at a side of a structure stands, at the sides +y, +x, -y and -x.
struct ArrowPlace {
    quarlo::Cell cell;
    pelk::Vec2 shift;  ///< in halves of a cell's half diagonal, where the side has no middle cell
};
[[nodiscard]] std::array<ArrowPlace, 4> arrowPlaces(quarlo::Cell anchor, quarlo::Footprint ground);

/// Where the bubble stands on the screen, y down: where it is wanted, or as near as its buttons stay in
/// reach. Those of a garland would be above the screen's edge.
[[nodiscard]] pelk::Vec2 bubblePlace(pelk::Vec2 wanted, pelk::Size screen, double unit);

}  // namespace vandrel
