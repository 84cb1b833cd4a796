#pragma once

#include "vandrel/game/Updated.h"

#include <memory>
#include <vector>

namespace vandrel {

/// Calls its members in the order they came. They may come and go while it walks.
class UpdateList {
public:
    void add(Updated& object) { _objects.push_back(object._alive); }
    void remove(const Updated& object);
    void update(double seconds);

private:
    std::vector<std::weak_ptr<Updated>> _objects;
};

}  // namespace vandrel
