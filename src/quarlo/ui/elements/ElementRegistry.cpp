#include "quarlo/ui/elements/ElementRegistry.h"

#include "quarlo/ui/elements/UIElement.h"

#include <utility>

namespace quarlo {

std::shared_ptr<UIElement> ElementRegistry::find(const std::string& globalId) const {
    const auto found = _globals.find(globalId);
    if (found == _globals.end()) return nullptr;
    for (auto shown = found->second.rbegin(); shown != found->second.rend(); ++shown) {
        if (auto element = shown->lock()) return element;
    }
    return nullptr;
}

void ElementRegistry::enter(const std::string& globalId, const std::shared_ptr<UIElement>& element) {
    _globals[globalId].push_back(element);
}

// A new screen may show the same id before the old one is hidden, and the cards of a list come with the ids
// of what they showed before.
void ElementRegistry::leave(const std::string& globalId, const UIElement& element) {
    const auto found = _globals.find(globalId);
    if (found == _globals.end()) return;
    std::erase_if(found->second, [&](const auto& shown) {
        const auto other = shown.lock();
        return !other || other.get() == &element;
    });
    if (found->second.empty()) _globals.erase(found);
}

void ElementRegistry::updatePlaceholders() {
    for (const auto& waiting : std::exchange(_placeholders, {})) {
        const auto element = waiting.lock();
        if (element && !element->updatePlaceholder()) addPlaceholder(element);
    }
}

}  // namespace quarlo
