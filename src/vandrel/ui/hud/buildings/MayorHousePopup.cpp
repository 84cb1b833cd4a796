#include "vandrel/ui/hud/buildings/MayorHousePopup.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/system/Unpacker.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/ui/base/SoundInView.h"

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

struct Stat {
    LocalizedString name, value;
};

std::vector<Stat> countCity() {
    City& city = vandrel::city();
    city.countStats();
    double value = 0;
    for (const auto& structure : city.getMapObjects()) value += structure->getBoughtForCoins();
    return {{tr("MAYOR_STATS_RESIDENCES", "Residences"), city.getStat("residence") + city.getStat("friend")},
            {tr("MAYOR_STATS_VENUES", "Venues"), city.getStat("venue")},
            {tr("MAYOR_STATS_IMPROVEMENTS", "Improvements"), city.getStat("improvement")},
            {tr("MAYOR_STATS_POPULATION", "Population"), "5"},
            {tr("MAYOR_STATS_ELITERESIDENTS", "Elite residents"), city.getStat("friend")},
            {tr("MAYOR_STATS_CITYVALUE", "City value"), value},
            {tr("MAYOR_STATS_GRAYBUILDINGS", "Gray Buildings"), city.getStat("grey")}};
}

UIDescription panelLayout() {
    return popupPanel(
        {.file = "ui/popups/popup_mayors_house.json",
         .animations = {{"idle", "idle"}},
         .strings = {{"POPUP_MAYORS_TITLE", tr("POPUP_MAYORS_HOUSE_TITLE", "Mayor's House")},
                     {"POPUP_TXT", tr("POPUP_MAYORS_HOUSE_DESC",
                                      "It's your residence. Here you can check out your city stats etc.")}},
         .highlighting = {closeButton()}},
        "mayor_popup");
}

UIDescription statsLayout() {
    constexpr pelk::Size row{900, 66};
    constexpr double middle = -90;
    const auto scaled = [](double length) { return unpacker().unpack(popupMethod, length); };
    std::vector<UIDescription> rows;
    for (const Stat& stat : countCity()) {
        rows.push_back({.size = {scaled(row.width), scaled(row.height)},
                        .offset = {row.width / 2, row.height / 2},
                        .method = popupMethod,
                        .comesAndGoes = true,
                        .rig = rig({.file = "ui/popups/mayors_house_stat_item.json",
                                    .skin = rows.size() % 2 == 0 ? "odd" : "even",
                                    .animations = {{"show", "appear"}, {"idle", "idle"}, {"hide", "hide"}},
                                    .strings = {{"STAT_NAME", stat.name}, {"STAT_VALUE", stat.value}}})});
    }
    const double height = scaled(row.height) * static_cast<double>(rows.size());
    const double top = renderService().getWindowSize().height / 2 - scaled(middle) - height / 2;
    return {.id = "stats",
            .position = {center, top},
            .size = {scaled(row.width), height},
            .depth = 2000,
            .list = ListSettings{.orientation = Orientation::vertical},
            .children = std::move(rows)};
}

}  // namespace

MayorHousePopup::MayorHousePopup()
    : Screen({.name = "Mayor House Popup",
              .stack = Stack::windows,
              .backdrop = Backdrop::small,
              .openSound = "",
              .closeSound = "",
              .children = {panelLayout(), statsLayout()}}) {
    view().addElement(std::make_shared<SoundInView>());
}

}  // namespace vandrel
