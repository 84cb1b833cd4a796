/*
 * Turns a description into a tree of elements. Which settings are present decides the kind, and
 * the kind supplies the function that makes the element. Each element gets the factory's layer,
 * which may be null.
 */
#include "quarlo/ui/UIFactory.h"

#include "pelk/base/guard.h"
#include "quarlo/base/strings.h"
#include "quarlo/log/Logger.h"
#include "quarlo/ui/elements/Image.h"
#include "quarlo/ui/elements/List.h"
#include "quarlo/ui/elements/Rig.h"
#include "quarlo/ui/elements/Scroll.h"

namespace quarlo {
namespace {

constinit const Logger uiFactoryLog("quarlo.ui.UIFactory");

struct Kind {
    const char* typeId;
    std::shared_ptr<UIElement> (*make)(const UIDescription& description);
};

// One such function per class, all with the same signature, so that a Kind can hold it as a plain
// pointer.
template <class Element>
std::shared_ptr<UIElement> make(const UIDescription& description) {
    return std::make_shared<Element>(description);
}

constexpr Kind container{"container", make<UIElement>}, image{"image", make<Image>}, list{"list", make<List>},
    scroll{"scroll", make<Scroll>}, skeleton{"rig", make<Rig>};

// Each !! gives 0 or 1, so the sum counts the settings: a rig with a list makes 2 and breaks the
// rule. The order of the tests below ranks rig first, then image, list and scroll.
const Kind& kindOf(const UIDescription& description) {
    (void)pelk::expect(
        !!description.rig + !!description.image + !!description.list + !!description.scroll <= 1,
        "an element is of one kind");
    if (description.rig) return skeleton;
    if (description.image) return image;
    if (description.list) return list;
    return description.scroll ? scroll : container;
}

std::shared_ptr<UIElement> createElement(const Kind& kind, const UIDescription& description,
                                         std::shared_ptr<pelk::Layer> layer) {
    auto element = kind.make(description);
    element->setLayer(std::move(layer));
    uiFactoryLog.debug("Created UI element of type \"" + std::string(kind.typeId) + "\":", element->getId());
    return element;
}

}  // namespace

const UIFactory UIFactory::Instance;

std::shared_ptr<UIElement> UIFactory::createUI(const UIDescription& description) const {
    const auto element = createElement(kindOf(description), description, _layer);
    // A child is complete with its own children before it is added, and siblings are added in the
    // order of the description.
    for (const UIDescription& child : description.children) element->addElement(createUI(child));
    return element;
}

std::shared_ptr<UIElement> UIFactory::createUIById(const std::string& typeId) const {
    // The kind has to come from the name, since kindOf() would take the empty description for a
    // container.
    for (const Kind& kind : {image, list, scroll, skeleton, container}) {
        if (compareIgnoreCase(kind.typeId, typeId)) return createElement(kind, {}, _layer);
    }
    return nullptr;
}

}  // namespace quarlo
