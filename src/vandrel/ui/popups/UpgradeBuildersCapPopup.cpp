#include "vandrel/ui/popups/UpgradeBuildersCapPopup.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/system/Unpacker.h"
#include "vandrel/game/player/Crew.h"
#include "vandrel/game/player/paying.h"
#include "vandrel/ui/base/pressable.h"
#include "vandrel/ui/popups/NotEnoughPremiumPopup.h"

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

constexpr double helmetSize = 130;
struct HELMET_SKINS {
    static constexpr const char *Active = "active_builder", *PlusOne = "plus_one_builder";
};

UIDescription helmet(const char* skin, const char* text) {
    return {.id = "builder",
            .size = unpacker().unpack(popupMethod, pelk::Size{helmetSize, helmetSize}),
            .offset = {0, helmetSize / 2},
            .method = popupMethod,
            .comesAndGoes = true,
            .rig = rig({.file = "ui/popups/popup_hire_builder_icon.json",
                        .skin = skin,
                        .animations = {{"show", "appear"}, {"idle", "idle"}, {"hide", "hide"}},
                        .strings = {{"PLUS_ONE", text}}})};
}

UIDescription panelLayout() {
    return popupPanel(
        {.file = "ui/popups/popup_hire_builder.json",
         .strings = {{"POPUP_TITLE_HIRE_BUILDER", tr("UPGRADE_BUILDERS_CAP_TITLE", "Hire more builders")},
                     {"YOU_HAVE_X_BUILDERS",
                      format(tr("UPGRADE_BUILDERS_DESCRIPTION_1", "You have hired ${builders} builders"),
                             {{"builders", crew().getBuilders().total}})},
                     {"WOULD_YOU_LIKE_TO_ADD_MORE",
                      tr("UPGRADE_BUILDERS_DESCRIPTION_2", "Would you like to hire 1 more builder?")},
                     {"BTN_BUY", tr("UPGRADE_BUILDERS_HIRE", "Hire")},
                     {"DOGECOIN_COST", getBuilderPrice().value_or(0)}},
         .highlighting = {pressable("cancel", {"cancel_graphic"}),
                          pressableArea("buy_clickable", {"buy_graphic", "buy_clickable", "buy_additive"})}});
}

/// A helmet for each builder that was hired, and one for the next.
UIDescription helmets() {
    constexpr double middle = -36;
    const int builders = crew().getBuilders().total;
    std::vector<UIDescription> row(static_cast<std::size_t>(builders), helmet(HELMET_SKINS::Active, ""));
    row.push_back(helmet(HELMET_SKINS::PlusOne, "+1"));
    return {.id = "builders",
            .position = {center, renderService().getWindowSize().height / 2 -
                                     unpacker().unpack(popupMethod, middle + helmetSize / 2)},
            .depth = 2000,
            .list = ListSettings{.alignment = center},
            .children = std::move(row)};
}

}  // namespace

UpgradeBuildersCapPopup::UpgradeBuildersCapPopup()
    : Screen({.name = "Upgrade Builders Cap Popup", .children = {panelLayout(), helmets()}}) {
    onTap("buy_clickable", [this] { hire(); });
}

void UpgradeBuildersCapPopup::hire() {
    const auto keptAlive = shared_from_this();
    if (!isShowing()) return;
    hide();
    if (hireBuilder() == Gems::tooFew) Screen::open<NotEnoughPremiumPopup>();
}

}  // namespace vandrel
