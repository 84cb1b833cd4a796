#include "vandrel/ui/popups/UpgradeBuildersCapPopup.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/system/Unpacker.h"
#include "vandrel/game/Game.h"
#include "vandrel/game/player/paying.h"
#include "vandrel/ui/popups/NotEnoughPremiumPopup.h"

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

UIDescription helmet(const char* skin, const char* text) {
    return {.id = "builder",
            .size = unpacker().unpack("popups", pelk::Size{130, 130}),
            .method = "popups",
            .rig = rig({.file = "ui/popups/popup_hire_builder_icon.json",
                        .skin = skin,
                        .animations = {{"show", "appear"}, {"idle", "idle"}, {"hide", "hide"}},
                        .strings = {{"PLUS_ONE", text}}})};
}

UIDescription layout() {
    constexpr double listHeight = -20;
    const int builders = player().getBuilders().total;
    std::vector<UIDescription> helmets(static_cast<std::size_t>(builders), helmet("active_builder", ""));
    helmets.push_back(helmet("plus_one_builder", "+1"));
    return popupScreen(
        {popupPanel({.file = "popup_hire_builder",
                     .strings = {{"POPUP_TITLE_HIRE_BUILDER",
                                  tr("UPGRADE_BUILDERS_CAP_TITLE", "Hire more builders")},
                                 {"YOU_HAVE_X_BUILDERS", format(tr("UPGRADE_BUILDERS_DESCRIPTION_1",
                                                                   "You have hired ${builders} builders"),
                                                                {{"builders", builders}})},
                                 {"WOULD_YOU_LIKE_TO_ADD_MORE", tr("UPGRADE_BUILDERS_DESCRIPTION_2",
                                                                   "Would you like to hire 1 more builder?")},
                                 {"BTN_BUY", tr("UPGRADE_BUILDERS_HIRE", "Hire")},
                                 {"DOGECOIN_COST", getBuilderPrice().value_or(0)}},
                     .buttons = {pressable("cancel", {"cancel_graphic"}),
                                 {.tappable = {"buy_clickable"},
                                  .highlight = {"buy_additive"},
                                  .zoom = {"buy_clickable", "buy_additive", "buy_graphic"},
                                  .sound = {"click"}}}}),
         {.position = {center,
                       renderService().getWindowSize().height / 2 - unpacker().unpack("popups", listHeight)},
          .depth = 2000,
          .list = ListSettings{.alignment = center},
          .children = std::move(helmets)}});
}

}  // namespace

UpgradeBuildersCapPopup::UpgradeBuildersCapPopup() : PopupWindow(layout(), "Upgrade Builders Cap Popup") {
    closeOn("cancel");
    panel().onTap("buy_clickable", [this] { hire(); });
}

void UpgradeBuildersCapPopup::hire() {
    const auto keptAlive = shared_from_this();
    if (!isShowing()) return;
    close();
    if (hireBuilder() == Gems::tooFew) NotEnoughPremiumPopup::open();
}

}  // namespace vandrel
