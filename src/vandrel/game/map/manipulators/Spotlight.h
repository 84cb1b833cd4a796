#pragma once

#include "pelk/scene/Prop.h"
#include "quarlo/map/Cell.h"
#include "vandrel/game/map/structures/Structure.h"

#include <memory>
#include <vector>

namespace vandrel {

/// Makes what is being placed the star: it floats over its cells like a sticker, the town around it dims,
/// free cells nearby glow, and whoever gains by it wears a heart.
class Spotlight {
public:
    Spotlight();
    ~Spotlight();

    struct Scene {
        std::shared_ptr<Structure> star;
        bool fits = false;                             ///< where it stands now
        std::vector<quarlo::Cell> freeCells;           ///< where it could stand as well
        std::vector<std::shared_ptr<Structure>> glad;  ///< who gains by it
    };
    void show(Scene scene);
    /// The town is as before.
    void hide();

private:
    void drawFreeCells(pelk::Painter& painter) const;
    void drawStage(pelk::Painter& painter) const;
    void drawHearts(pelk::Painter& painter) const;
    void drawEdge(pelk::Painter& painter) const;
    void land();

    Scene _scene;
    std::shared_ptr<pelk::Deck> _cell, _shadow, _heart;
    pelk::Prop _freeCells, _dim, _stage, _edge, _hearts;  ///< from the lowest to the highest
    pelk::Move _dimming;
};

}  // namespace vandrel
