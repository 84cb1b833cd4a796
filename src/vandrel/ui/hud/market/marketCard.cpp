#include "vandrel/ui/hud/market/marketCard.h"

#include "quarlo/system/Unpacker.h"

namespace vandrel {

quarlo::UIDescription marketCard(const std::string& id, const std::string& skin, MarketCardTexts texts) {
    return {
        .id = id,
        .globalId = id,
        .size = quarlo::unpacker().unpack(marketMethod, marketCardSize),
        .offset = {260, 300},
        .method = marketMethod,
        .rig = quarlo::rig({.file = "ui/market/market_item.json",
                            .skin = skin,
                            .animations = {{"idle", "animation"}},
                            .strings = std::move(texts.strings),
                            .offsets = {{"MARKET_ITEM_NAME", {0, texts.nameOffset}},
                                        {"DISCOUNT_PERCENT_OFF_TEXT", {0, -50}},
                                        {"MARKET_ITEM_IAP_PRICE", {0, 10}},
                                        {"MARKET_ITEM_IAP_AMOUNT", {0, 10}},
                                        {"MARKET_ITEM_DESCRIPTION", {0, skin == "normal_item" ? 0.0 : 5.0}}},
                            .textboxscale = {{"MARKET_ITEM_NAME", {0.3, 2}},
                                             {"MARKET_ITEM_DESCRIPTION", {0.15, 2.3}},
                                             {"DISCOUNT_PERCENT_OFF_TEXT", {0.2, 1}}},
                            .attachmentOverride = {{"market_icon", ""}},
                            .highlighting = {{.tappable = {"market_shop_item"}, .sound = {"click"}}}})};
}

}  // namespace vandrel
