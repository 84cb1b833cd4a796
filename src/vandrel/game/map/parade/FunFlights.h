#pragma once

#include "pelk/scene/Layer.h"
#include "pelk/scene/Prop.h"
#include "vandrel/game/map/Passage.h"

#include <array>
#include <cstddef>
#include <memory>

namespace vandrel {

/// Hearts that fly from the floats into the houses that they please. There are only so many, made once: when
/// all are on their way the eldest turns round.
class FunFlights {
public:
    explicit FunFlights(std::shared_ptr<pelk::Layer> layer);
    ~FunFlights();

    void send(pelk::Vec2 from, pelk::Vec2 to, double priority);
    void update(double seconds);

private:
    struct Heart {
        pelk::Prop picture;
        pelk::Vec2 from, to;
        Passage<double> part;  // of the way, from 0 to 1
    };

    std::shared_ptr<pelk::Layer> _layer;
    std::array<Heart, 32> _hearts;
    std::size_t _next = 0;
};

}  // namespace vandrel
