#include "vandrel/ui/hud/floats/floatCards.h"

#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/localized.h"
#include "vandrel/ui/base/IconLoader.h"
#include "vandrel/ui/base/framedPicture.h"

namespace vandrel {

using namespace quarlo;

void showFloat(Rig& card, const FloatRecord& record, std::optional<int> uses, FloatCardParts parts) {
    card.setString(parts.name, localized(record.name));
    const bool isFirst = record.level <= 1;
    card.setString(
        "FLOAT_LEVEL",
        isFirst ? LocalizedString() : format(tr("FLOAT_LEVEL", "Level ${level}"), {{"level", record.level}}));
    card.setAttachment("level", "level", isFirst ? std::optional<SlotPicture>("") : std::nullopt);
    card.setString("FLOAT_STATS",
                   format(tr("FLOTILLA_DESIGNER_SHOP_FUN_AMOUNT", "+${fun}"), {{"fun", record.funAmount}}));
    card.setString("FLOAT_STATS2", format(tr("FLOTILLA_DESIGNER_SHOP_FUN_RADIUS", "${radius}"),
                                          {{"radius", record.funRadius}}));
    card.setString("FLOAT_USE_NUMBER", uses ? LocalizedString(*uses) : "");
    card.setString(parts.uses,
                   uses == 1 ? tr("FLOTILLA_DESIGNER_USE", "use") : tr("FLOTILLA_DESIGNER_USES", "uses"));
    card.setAttachment("infinite_uses", "infinite_uses",
                       uses ? std::string() : floatPictures + std::string("infinity_symbol.png"));
    const auto icon =
        framedPicture(IconLoader::getFlotillaIcon(record.id, {.method = floatMethod, .depth = 1}),
                      floatMethod, parts.stage);
    card.setAttachment("float_item_thumbnail", parts.icon, std::shared_ptr<SlotGuest>(icon));
}

}  // namespace vandrel
