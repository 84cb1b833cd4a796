#include "vandrel/ui/hud/market/ShopScrollAdapter.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/shaders/UIGrayscaleShader.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "quarlo/ui/elements/Rig.h"
#include "vandrel/game/base/localized.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/manipulators/purchases.h"
#include "vandrel/ui/base/IconLoader.h"
#include "vandrel/ui/base/onDeliberateTap.h"
#include "vandrel/ui/hud/market/marketCard.h"

#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;

/// A card, its picture, and the lock that lies over both while the player's level is too low.
class StructureCard : public Rig {
public:
    StructureCard(const StructureRecord& record, const UIDescription& description)
        : Rig(description), _record(record) {
        const bool isBanner = record.type == StructureType::banner;
        _icon = UIFactory().createUI(IconLoader::getStructureIcon(
            record.id,
            {.method = marketMethod, .scale = isBanner ? 0.7 : 1, .offset = {0, isBanner ? -35.0 : 0.0}}));
        setAttachment("market_icon", "market_icon", std::shared_ptr<SlotGuest>(_icon));
    }

    void refresh() {
        const bool isLocked = whyNotBuy(_record) == Refusal::playerLevel;
        if (isLocked == (_lock != nullptr)) return;
        const std::shared_ptr<pelk::Shader> look = isLocked ? uiGrayscaleShader().getShader() : nullptr;
        setShader(look);
        _icon->setShader(look);
        if (!isLocked) return removeElement(std::exchange(_lock, nullptr));
        _lock = UIFactory().createUI(lockOver());
        addElement(_lock);
    }

private:
    [[nodiscard]] UIDescription lockOver() const {
        constexpr double aboveIcon = 1000;
        return {.size = getSize(),
                .depth = aboveIcon,
                .offset = {260, 300},
                .method = marketMethod,
                .rig = rig({.file = "ui/market/market_item_locked.json",
                            .animations = {{"idle", "animation"}, {"show", "appear"}},
                            .strings = {{"MARKET_ITEM_LOCKED",
                                         format(tr("SHOP_ITEM_LOCKED", "Unlocked at level ${level}"),
                                                {{"level", _record.minLevel}})}}})};
    }

    const StructureRecord& _record;
    std::shared_ptr<UIElement> _icon, _lock;
};

}  // namespace

void ShopScrollAdapter::setElements(const std::vector<std::string>& ids) {
    _records.clear();
    for (const std::string& id : ids) {
        if (const StructureRecord* record = tables().structures.find(id)) _records.push_back(record);
    }
    reportChange();
}

double ShopScrollAdapter::getElementLength(std::size_t /*index*/) const {
    return unpacker().unpack(marketMethod, marketCardSize.width);
}

std::shared_ptr<UIElement> ShopScrollAdapter::createElement(const std::string& id) {
    const StructureRecord& record = *tables().structures.find(id);
    const auto card = std::make_shared<StructureCard>(
        record, marketCard(id, "normal_item",
                           {.strings = {{"MARKET_ITEM_NAME", localized(record.name)},
                                        {"MARKET_ITEM_DESCRIPTION", localized(record.description)},
                                        {"MARKET_ITEM_STAT_FUN", format(tr("SHOP_ITEM_FUN", "+${fun}"),
                                                                        {{"fun", record.funImprovement}})},
                                        {"MARKET_ITEM_STAT_RANGE", format(tr("SHOP_ITEM_RADIUS", "${radius}"),
                                                                          {{"radius", record.funRadius}})},
                                        {"MARKET_ITEM_PRICE", record.price}},
                            .nameOffset = -50}));
    onDeliberateTap(*card, "market_shop_item", [this, id] { _onBuy(id); });
    return card;
}

void ShopScrollAdapter::fillElement(UIElement& element, std::size_t /*index*/) {
    static_cast<StructureCard&>(element).refresh();
}

}  // namespace vandrel
