#pragma once

#include "vandrel/game/base/Updated.h"
#include "vandrel/game/base/WalkedList.h"

#include <memory>

namespace vandrel {

/// Calls its members in the order they came.
class UpdateList {
public:
    void add(Updated& object) { _objects.add(object._alive); }
    void remove(const Updated& object);
    void update(double seconds) const;

private:
    WalkedList<std::weak_ptr<Updated>> _objects;
};

}  // namespace vandrel
