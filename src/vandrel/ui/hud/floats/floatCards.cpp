#include "vandrel/ui/hud/floats/floatCards.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/localized.h"
#include "vandrel/ui/base/IconLoader.h"

namespace vandrel {

using namespace quarlo;

void showFloat(Rig& card, const FloatRecord& record, std::optional<int> uses, FloatCardParts parts) {
    card.setString(parts.name, localized(record.name));
    card.setString("FLOAT_STATS", format(tr(parts.funFormat, "+${fun}"), {{"fun", record.funAmount}}));
    card.setString("FLOAT_STATS2",
                   format(tr(parts.reachFormat, "${radius}"), {{"radius", record.funRadius}}));
    card.setString("FLOAT_USE_NUMBER", uses ? LocalizedString(*uses) : "");
    card.setString(parts.uses, tr("FLOTILLA_DESIGNER_USES", "uses"));
    card.setAttachment("infinite_uses", "infinite_uses",
                       uses ? std::string() : floatPictures + std::string("infinity_symbol.png"));
    const auto icon = UIFactory().createUI(
        IconLoader::getFlotillaIcon(record.id, {.method = floatMethod, .scale = parts.scale, .depth = 1}));
    card.setAttachment("float_item_thumbnail", parts.icon, std::shared_ptr<SlotGuest>(icon));
}

}  // namespace vandrel
