#include "vandrel/ui/fitPicture.h"

#include "quarlo/ui/elements/Rig.h"

#include <algorithm>
#include <vector>

namespace vandrel {
namespace {

using quarlo::Rig;

/// Of all its skeletons, which stand on one spot.
pelk::Rect areaOf(const std::vector<std::shared_ptr<Rig>>& parts) {
    std::optional<pelk::Rect> area;
    for (const auto& part : parts) {
        part->forceUpdate();
        const auto bounds = part->getSkeleton()->getMainProp().bounds();
        if (!bounds) continue;
        const pelk::Rect own = bounds->ordered();
        if (!area) area = own;
        area = {std::min(area->xMin, own.xMin), std::min(area->yMin, own.yMin),
                std::max(area->xMax, own.xMax), std::max(area->yMax, own.yMax)};
    }
    return area.value_or(pelk::Rect());
}

}  // namespace

void fitPicture(const std::shared_ptr<quarlo::UIElement>& picture, pelk::Size frame) {
    std::vector<std::shared_ptr<Rig>> parts;
    if (const auto rig = std::dynamic_pointer_cast<Rig>(picture)) parts.push_back(rig);
    for (const auto& element : picture->getElements()) {
        if (const auto rig = std::dynamic_pointer_cast<Rig>(element)) parts.push_back(rig);
    }
    if (parts.empty()) return;
    const auto last = parts.back();
    std::vector<std::weak_ptr<Rig>> waiting(parts.begin(), parts.end());
    last->addStateCallback(Rig::State::show, [waiting, frame](quarlo::SkeletonObject&) {
        std::vector<std::shared_ptr<Rig>> shown;
        for (const auto& part : waiting) {
            if (const auto rig = part.lock(); rig && rig->getSkeleton()) shown.push_back(rig);
        }
        const pelk::Rect area = areaOf(shown);
        if (area.height() <= 0) return;
        const double scale = std::min({1.0, frame.width / area.width(), frame.height / area.height()});
        for (const auto& part : shown) {
            part->getSkeleton()->getMainProp().setScl(scale);
            part->getSkeleton()->getMainProp().setLoc(area.center() * -scale);
        }
    });
}

}  // namespace vandrel
