#include "vandrel/game/UpdateList.h"

namespace vandrel {

void UpdateList::remove(const Updated& object) {
    std::erase_if(_objects, [&object](const std::weak_ptr<Updated>& entry) {
        const auto living = entry.lock();
        return !living || living.get() == &object;
    });
}

void UpdateList::update(double seconds) {
    const std::vector<std::weak_ptr<Updated>> walked = _objects;
    for (const std::weak_ptr<Updated>& entry : walked) {
        if (const auto object = entry.lock()) object->update(seconds);
    }
    std::erase_if(_objects, [](const std::weak_ptr<Updated>& entry) { return entry.expired(); });
}

}  // namespace vandrel
