#pragma once

#include "quarlo/events/EventValue.h"

namespace vandrel {

/// A running parade, as quests count it.
class ParadeCounts : public virtual quarlo::Object {
public:
    /// The floats that it still has, with the mayor's.
    [[nodiscard]] virtual int getSectionCount() const = 0;
    /// The pickups whose power is at work.
    [[nodiscard]] virtual int getModifierCount() const = 0;
};

/// One of its floats: the source of the fun and coins that it brings.
class ParadeFloat : public virtual quarlo::Object {
public:
    [[nodiscard]] virtual const ParadeCounts& getFlotilla() const = 0;
};

}  // namespace vandrel
