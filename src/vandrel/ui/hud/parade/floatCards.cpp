#include "vandrel/ui/hud/parade/floatCards.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/localized.h"
#include "vandrel/ui/hud/IconLoader.h"

namespace vandrel {

using namespace quarlo;

void showFloat(Rig& card, const FloatRecord& record, std::optional<int> uses, FloatCardParts parts) {
    card.setString(parts.name, localized(record.name));
    card.setString("FLOAT_LEVEL", record.level);
    card.setString("FLOAT_STATS",
                   format(tr("FLOTILLA_DESIGNER_SHOP_FUN_AMOUNT", "+${fun}"), {{"fun", record.funAmount}}));
    card.setString("FLOAT_STATS2", format(tr("FLOTILLA_DESIGNER_SHOP_FUN_RADIUS", "${radius}"),
                                          {{"radius", record.funRadius}}));
    card.setString("FLOAT_USE_NUMBER", uses ? LocalizedString(*uses) : "");
    card.setAttachment("infinite_uses", "infinite_uses",
                       uses ? std::string() : floatPictures + std::string("infinity_symbol.png"));
    card.setAttachment("float_item_thumbnail", parts.icon,
                       UIFactory().createUI(IconLoader::getFlotillaIcon(
                           record.id, {.method = floatMethod, .scale = 0.7, .depth = 1})));
}

}  // namespace vandrel
