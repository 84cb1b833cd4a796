#include "vandrel/ui/fitTexts.h"

#include "quarlo/rig/SlotTextBox.h"

#include <cmath>

namespace vandrel {
namespace {

void fit(pelk::TextBox& box) {
    constexpr double step = 0.94, smallest = 0.5;
    const double room = std::abs(box.getRect().height()), width = std::abs(box.getRect().width());
    const double usual = box.getTextSize();
    for (double size = usual; size >= usual * smallest; size *= step) {
        box.setTextSize(size);
        const pelk::Size text = box.getStringSize();
        if (text.height <= room && text.width <= width) return;
    }
}

}  // namespace

void fitTexts(quarlo::Rig& element, std::vector<std::string> tags) {
    element.addStateCallback(quarlo::Rig::State::show,
                             [tags = std::move(tags)](quarlo::SkeletonObject& skeleton) {
                                 // Its texts take their places with its first pose.
                                 skeleton.forceUpdate();
                                 for (const std::string& tag : tags) {
                                     if (auto* box = skeleton.getTextBox(tag)) fit(*box);
                                 }
                             });
}

}  // namespace vandrel
