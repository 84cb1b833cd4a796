#pragma once

#include "pelk/scene/Layer.h"
#include "pelk/time/Timer.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/ui/Window.h"
#include "quarlo/ui/elements/UIElement.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace vandrel {

/// One of the stacks of screens that lie over each other. Together they know what the player sees.
class ScreenStack {
public:
    /// Hears the name of the screen that the player sees, for the statistics.
    using Listener = std::function<void(const std::string& screen)>;

    virtual ~ScreenStack() = default;
    /// Tells what the player sees of this stack, or else of those below it. Nothing while one above covers
    /// it.
    virtual void notifyAnalytics() = 0;
};

/// A stack of windows, of which the top one is seen.
class WindowController : public ScreenStack {
public:
    struct Options {
        std::string layerName = "WINDOW";
        /// Darkens what lies behind.
        bool tint = true;
        /// Lets touches through that the window doesn't want.
        bool passTouches = false;
        /// It answers while the loading picture stands. Others wait meanwhile, as during a parade: nobody may
        /// press a button that he can't see.
        bool answersDuringLoading = false;
    };
    /// `onScreen` isn't told when a window shows again because the one above it was removed.
    WindowController(const std::shared_ptr<pelk::BlurLayer>& blur, const Options& options,
                     Listener onScreen = {});

    /// Puts a window on top, and holds it until it is taken off. It always shows on the stack's layer, or on
    /// the one that is given here.
    void push(std::shared_ptr<quarlo::Window> window, std::shared_ptr<pelk::Layer> layer = nullptr);
    /// The window that was on top, or nullptr.
    std::shared_ptr<quarlo::Window> pop();
    /// Takes off all windows but the urgent ones, which have a layer of their own. They are handed over, the
    /// top one first: some still have something to finish.
    std::vector<std::shared_ptr<quarlo::Window>> clear();
    /// Takes a window off, wherever in the stack it stands. One that isn't there changes nothing.
    void remove(const quarlo::Window& window);

    /// Holds windows back, such as popups during a parade. The last one shows when that is over. Those with a
    /// layer of their own are urgent and show all the same.
    void setQueueing(bool queueing);
    /// The loading picture has gone: the last window that came behind it shows.
    void finishLoading();
    /// The stack in front of this one. It must live longer.
    void setParent(WindowController& parent) {
        _parent = &parent;
        parent.setChild(*this);
    }
    /// The stack behind this one, which calls this itself.
    void setChild(ScreenStack& child) { _child = &child; }
    void notifyAnalytics() override;
    /// The window on top, also where another stack covers it; nullptr while there is none.
    [[nodiscard]] quarlo::Window* getShown();
    /// Whether a window of this stack is what the player sees now: there is one, and no other stack covers
    /// it.
    [[nodiscard]] bool isShowing() { return getShown() && !(_parent && _parent->isShowing()); }
    /// Whether the player sees neither a window of this stack nor one in front of it.
    [[nodiscard]] bool isClear() { return !getShown() && (!_parent || _parent->isClear()); }
    /// Whether there are no windows here, and none are held back.
    [[nodiscard]] bool isEmpty() const { return _windows.empty(); }
    /// The one on which the windows show.
    [[nodiscard]] quarlo::LayerList getLayers() const { return {_layer}; }

    bool handleTouch(const std::shared_ptr<quarlo::Touch>& touch);

private:
    struct Entry {
        std::shared_ptr<quarlo::Window> window;
        std::shared_ptr<pelk::Layer> layer;  // of its own
        bool wasShown = false;
    };

    static void hide(Entry& entry);
    [[nodiscard]] bool isHeldBack() const;
    [[nodiscard]] Entry* findTop();
    void update();
    void showTint();

    std::shared_ptr<pelk::Layer> _layer;
    std::shared_ptr<quarlo::UIElement> _tint;
    bool _passTouches, _answersDuringLoading;
    Listener _onScreen;
    std::vector<Entry> _windows;                            // the top one last
    std::map<int, std::weak_ptr<quarlo::Window>> _touched;  ///< by each finger as it went down
    WindowController* _parent = nullptr;
    ScreenStack* _child = nullptr;
    bool _queueing = false;
    pelk::Timer _hiding;
};

// The stacks that there are, the foremost first.
[[nodiscard]] WindowController& getTutorialController();
[[nodiscard]] WindowController& getPopupController();  ///< messages, questions and rewards, above the windows
[[nodiscard]] WindowController& getWindowController();

/// The dark veil over all that isn't important now.
[[nodiscard]] quarlo::UIDescription screenTint();
/// A part of the screen where the city behind is blurred.
[[nodiscard]] quarlo::UIDescription blurredArea(quarlo::UIPosition position, pelk::Size size);

}  // namespace vandrel
