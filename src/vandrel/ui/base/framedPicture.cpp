#include "vandrel/ui/base/framedPicture.h"

#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "quarlo/ui/elements/Rig.h"

#include <algorithm>
#include <optional>

namespace vandrel {
namespace {

using quarlo::Rig;
using quarlo::UIElement;

/// All parts of a picture stand on one spot.
pelk::Rect areaOf(const UIElement& picture) {
    std::optional<pelk::Rect> area;
    for (const auto& part : picture.getElements()) {
        Rig& rig = static_cast<Rig&>(*part);
        rig.forceUpdate();
        const auto bounds = rig.getSkeleton() ? rig.getSkeleton()->getMainProp().getBounds() : std::nullopt;
        if (!bounds) continue;
        const pelk::Rect own = bounds->ordered();
        if (!area) area = own;
        area = {std::min(area->xMin, own.xMin), std::min(area->yMin, own.yMin),
                std::max(area->xMax, own.xMax), std::max(area->yMax, own.yMax)};
    }
    return area.value_or(pelk::Rect());
}

void fit(const UIElement& picture, const pelk::Rect& frame) {
    const pelk::Rect area = areaOf(picture);
    if (area.width() <= 0 || area.height() <= 0) return;
    const double scale = std::min({1.0, frame.width() / area.width(), frame.height() / area.height()});
    const double lowest = frame.yMin - area.yMin * scale, highest = frame.yMax - area.yMax * scale;
    const pelk::Vec2 place{frame.center().x - area.center().x * scale,
                           std::clamp(0.0, lowest, std::max(lowest, highest))};
    for (const auto& part : picture.getElements()) {
        pelk::Prop& prop = static_cast<Rig&>(*part).getSkeleton()->getMainProp();
        prop.setScl(scale);
        prop.setLoc(place);
    }
}

}  // namespace

std::shared_ptr<UIElement> framedPicture(const quarlo::UIDescription& picture, const std::string& method,
                                         pelk::Rect frame) {
    const double unit = quarlo::unpacker().multiplier(method);
    frame = {frame.xMin * unit, frame.yMin * unit, frame.xMax * unit, frame.yMax * unit};
    // A slot keeps its guest in its middle, so the picture moves within a container.
    const auto container = quarlo::UIFactory().createUI(
        picture.rig ? quarlo::UIDescription{.id = picture.id, .children = {picture}} : picture);
    if (container->getElements().empty()) return container;
    const auto last = std::static_pointer_cast<Rig>(container->getElements().back());
    last->addStateCallback(Rig::State::show,
                           [waiting = std::weak_ptr(container), frame](quarlo::SkeletonObject&) {
                               if (const auto shown = waiting.lock()) fit(*shown, frame);
                           });
    return container;
}

}  // namespace vandrel
