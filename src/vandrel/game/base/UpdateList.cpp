#include "vandrel/game/base/UpdateList.h"

namespace vandrel {

void UpdateList::remove(const Updated& object) {
    _objects.removeIf([&object](const std::weak_ptr<Updated>& entry) {
        const auto living = entry.lock();
        return !living || living.get() == &object;
    });
}

void UpdateList::update(double seconds) const {
    _objects.forEach([seconds](const std::weak_ptr<Updated>& entry) {
        if (const auto object = entry.lock()) object->update(seconds);
    });
}

}  // namespace vandrel
