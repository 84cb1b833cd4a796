#include "vandrel/ui/hud/parade/planningLayout.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/system/RenderService.h"
#include "vandrel/ui/base/pressable.h"
#include "vandrel/ui/hud/floats/floatCards.h"

#include <utility>

namespace vandrel {

using namespace quarlo;
using enum Anchor;

UIDescription planningLayout(RigSettings buttons, RigSettings text) {
    buttons.file = floatPictures + std::string("route_planning_buttons.json");
    buttons.animations = {{"idle", "animation"}};
    buttons.strings.insert({{"BOTTOM_MENU", tr("ROAD_DESIGNER_CANCEL", "Cancel")},
                            {"BOTTOM_MENU3", tr("ROAD_DESIGNER_START", "Start")}});
    buttons.highlighting.insert(buttons.highlighting.end(),
                                {pressable("cancel", {"cancel_icon"}), pressable("start", {"start_icon"})});
    text.file = floatPictures + std::string("route_planning_info.json");
    text.animations = {{"idle", "animation"}};
    return {.size = renderService().getWindowSize(),
            .children = {
                {.id = "parade_buttons",
                 .globalId = "parade_buttons",
                 .position = {center, bottom},
                 .depth = 100,
                 .method = "ui",
                 .rig = rig(std::move(buttons))},
                {.id = "text", .position = {left, bottom}, .method = "ui", .rig = rig(std::move(text))}}};
}

}  // namespace vandrel
