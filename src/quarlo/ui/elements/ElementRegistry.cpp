#include "quarlo/ui/elements/ElementRegistry.h"

#include "quarlo/ui/elements/UIElement.h"

#include <utility>

namespace quarlo {

std::shared_ptr<UIElement> ElementRegistry::find(const std::string& globalId) const {
    const auto found = _shown.find(globalId);
    return found == _shown.end() ? nullptr : found->second.lock();
}

void ElementRegistry::enter(const std::string& globalId, const std::shared_ptr<UIElement>& element) {
    _shown[globalId] = element;
}

// A new screen may show the same id before the old one is hidden.
void ElementRegistry::leave(const std::string& globalId, const UIElement& element) {
    if (find(globalId).get() == &element) _shown.erase(globalId);
}

void ElementRegistry::updatePlaceholders() {
    for (const auto& waiting : std::exchange(_placeholders, {})) {
        const auto element = waiting.lock();
        if (element && !element->updatePlaceholder()) addPlaceholder(element);
    }
}

}  // namespace quarlo
