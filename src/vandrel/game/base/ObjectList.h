#pragma once

#include "quarlo/map/GameObject.h"
#include "vandrel/game/base/WalkedList.h"

#include <memory>

namespace vandrel {

/// Objects of the map that are updated together.
template <class Object>
class ObjectList : public WalkedList<std::shared_ptr<Object>> {
public:
    void remove(const quarlo::GameObject& removed) {
        this->removeIf([&removed](const auto& object) { return object.get() == &removed; });
    }
    void update(double seconds) const {
        this->forEach([seconds](const auto& object) { object->update(seconds); });
    }
    void destroyAll() {
        this->forEach([](const auto& object) { object->destroy(); });
        this->clear();
    }
};

}  // namespace vandrel
