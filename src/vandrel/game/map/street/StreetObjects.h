#pragma once

#include "vandrel/game/map/street/StreetObject.h"

#include <algorithm>
#include <memory>
#include <vector>

namespace vandrel {

/// What one controller has put on the streets.
template <class Object>
class StreetObjects {
public:
    /// false where something stands; then nothing has happened.
    bool place(const std::shared_ptr<Object>& object, quarlo::Cell cell, StreetDepth depth = {}) {
        if (!placeOnStreet(object, cell, depth)) return false;
        _objects.push_back(object);
        return true;
    }
    /// For good. Gives back what has left; nullptr when it was not there.
    std::shared_ptr<Object> remove(const Object& object) {
        const auto found = std::ranges::find(_objects, &object, &std::shared_ptr<Object>::get);
        if (found == _objects.end()) return nullptr;
        const std::shared_ptr<Object> gone = *found;
        _objects.erase(found);
        takeOffStreet(gone);
        return gone;
    }
    void clear() {
        while (!_objects.empty()) remove(*_objects.back());
    }

    [[nodiscard]] const std::vector<std::shared_ptr<Object>>& all() const { return _objects; }

private:
    std::vector<std::shared_ptr<Object>> _objects;
};

}  // namespace vandrel
