#pragma once

#include "pelk/scene/Prop.h"

namespace vandrel {

class Structure;

/// Before its mayor has put up anything, a town doesn't remember its colours. Only his own house has kept
/// them. It wakes when this is gone.
class SleepingTown {
public:
    explicit SleepingTown(Structure& mayorsHouse);

    /// From 1, where it sleeps, to 0, where it has all colours that its fun gives it.
    void fade(float asleep);

private:
    pelk::Prop _pale, _light;
};

}  // namespace vandrel
