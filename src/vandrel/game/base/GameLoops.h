#pragma once

#include "pelk/time/Timer.h"
#include "quarlo/map/GameObject.h"
#include "vandrel/game/base/ObjectList.h"
#include "vandrel/game/base/UpdateList.h"

#include <memory>

namespace vandrel {

/// Who takes part in the game's loops without belonging to the city: signs over the map, the parade's objects
/// and screens. The game controller runs them.
class GameLoops {
public:
    GameLoops() = default;
    GameLoops(const GameLoops&) = delete;
    GameLoops& operator=(const GameLoops&) = delete;

    // On the map: every frame.

    void addMapBubble(const std::shared_ptr<quarlo::GameObject>& bubble) { _mapBubbles.add(bubble); }
    void removeMapBubble(const quarlo::GameObject& bubble) { _mapBubbles.remove(bubble); }
    void updateMapBubbles(double seconds) const { _mapBubbles.update(seconds); }
    void addParadeObject(const std::shared_ptr<quarlo::GameObject>& object) { _paradeObjects.add(object); }
    void removeParadeObject(const quarlo::GameObject& object) { _paradeObjects.remove(object); }
    void updateParadeObjects(double seconds) const { _paradeObjects.update(seconds); }
    void destroyParadeObjects() { _paradeObjects.destroyAll(); }

    // Screens: once a second, or every frame.

    void addUIObject(Updated& object) { _uiObjects.add(object); }
    void removeUIObject(const Updated& object) { _uiObjects.remove(object); }
    /// Without seconds: shows new values at once.
    void updateUI(double seconds = 0) const { _uiObjects.update(seconds); }
    /// Some values have changed: shows them all in the next frame.
    void refreshUI() {
        if (!_refresh.isRunning()) _refresh = pelk::performAfterDelay(0, [this] { updateUI(); });
    }
    void addFastUIObject(Updated& object) { _fastUIObjects.add(object); }
    void removeFastUIObject(const Updated& object) { _fastUIObjects.remove(object); }
    void updateFastUI(double seconds) const { _fastUIObjects.update(seconds); }

private:
    ObjectList<quarlo::GameObject> _mapBubbles, _paradeObjects;
    UpdateList _uiObjects, _fastUIObjects;
    pelk::Timer _refresh;
};

[[nodiscard]] GameLoops& gameLoops();

}  // namespace vandrel
