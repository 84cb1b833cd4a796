#pragma once

#include "pelk/scene/Layer.h"
#include "quarlo/events/Events.h"
#include "quarlo/tools/Locks.h"
#include "quarlo/ui/Window.h"
#include "vandrel/ui/base/WindowController.h"
#include "vandrel/ui/hud/HelperLady.h"
#include "vandrel/ui/hud/HudNeighbours.h"
#include "vandrel/ui/hud/MainBottomHud.h"
#include "vandrel/ui/hud/ResourcesController.h"
#include "vandrel/ui/hud/UserController.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace vandrel {

/// What else the player can touch while a bottom HUD is on top.
struct Meanwhile {
    bool canSelect = true;  ///< structures on the map
};

/// What always stands round the city: panels at the top and a stack of bottom HUDs, of which the top one is
/// seen. The main buttons lie at its bottom; the shop, the tools for placing and the buttons of a selected
/// building come and go above them.
class HudController : public ScreenStack, public quarlo::EventHandler {
public:
    HudController(std::shared_ptr<pelk::Layer> layer, Listener onScreen);
    ~HudController() override;

    HudNeighbours neighbours;
    HelperLayouts helperLayouts;

    /// Puts a bottom HUD on top. It hides while others lie above it.
    void pushBottomHud(std::shared_ptr<quarlo::Window> hud, Meanwhile meanwhile = {});
    /// Takes the top one off, but never the main buttons.
    void popBottomHud();
    /// Takes one off, wherever in the stack it stands. One that isn't there changes nothing.
    void removeBottomHud(const quarlo::Window& hud);
    /// While a parade runs or another city is being loaded.
    void hideBottomHud();
    void showBottomHud();

    /// The panels at the top.
    void show();
    void hide();

    /// Whether structures answer, as far as the bottom HUD on top is concerned.
    [[nodiscard]] bool letsSelect() const { return _bottomHuds.back().meanwhile.canSelect; }
    [[nodiscard]] const quarlo::Window& getTopBottomHud() const { return *_bottomHuds.back().hud; }
    [[nodiscard]] MainBottomHud& getMainBottomHud() { return *_mainBottomHud; }
    [[nodiscard]] UserController& getUserController() { return _user; }
    [[nodiscard]] ResourcesController& getResourcesController() { return _resources; }
    [[nodiscard]] const std::shared_ptr<pelk::Layer>& getLayer() const { return _layer; }

    /// The windows in front of it. They must live longer.
    void setParent(WindowController& parent);
    void notifyAnalytics() override;
    /// For the statistics, in place of the name of the bottom HUD. It lasts until another one comes.
    void setScreen(std::string name);
    [[nodiscard]] std::string getScreen() const { return _screen.empty() ? "Game" : _screen; }

    bool handleTouch(const std::shared_ptr<quarlo::Touch>& touch);
    void handleEvent(const quarlo::Event& event) override;

private:
    struct Entry {
        std::shared_ptr<quarlo::Window> hud;
        Meanwhile meanwhile;
    };
    void showTop();

    std::shared_ptr<pelk::Layer> _layer;
    Listener _onScreen;
    WindowController* _parent = nullptr;
    std::shared_ptr<MainBottomHud> _mainBottomHud;
    UserController _user;
    ResourcesController _resources;
    std::vector<Entry> _bottomHuds;  // the top one last
    quarlo::Hold _selectorHold;
    std::string _screen;
};
[[nodiscard]] HudController& getHudController();

}  // namespace vandrel
