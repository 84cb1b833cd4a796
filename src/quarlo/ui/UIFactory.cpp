#include "quarlo/ui/UIFactory.h"

#include "pelk/base/guard.h"
#include "quarlo/ui/elements/Image.h"
#include "quarlo/ui/elements/List.h"
#include "quarlo/ui/elements/Rig.h"
#include "quarlo/ui/elements/Scroll.h"

namespace quarlo {
namespace {

std::shared_ptr<UIElement> createElement(const UIDescription& description) {
    (void)pelk::expect(
        !!description.rig + !!description.image + !!description.list + !!description.scroll <= 1,
        "an element is of one kind");
    if (description.rig) return std::make_shared<Rig>(description);
    if (description.image) return std::make_shared<Image>(description);
    if (description.list) return std::make_shared<List>(description);
    if (description.scroll) return std::make_shared<Scroll>(description);
    return std::make_shared<UIElement>(description);
}

}  // namespace

std::shared_ptr<UIElement> UIFactory::createUI(const UIDescription& description) const {
    const auto element = createElement(description);
    element->setLayer(_layer);
    for (const UIDescription& child : description.children) element->addElement(createUI(child));
    return element;
}

}  // namespace quarlo
