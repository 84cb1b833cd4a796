#include "vandrel/ui/popups/DailyRewardPopup.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/system/Unpacker.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/ui/base/pressable.h"

#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

constexpr struct {
    int rows = 3, columns = 5;
} REWARDS_SIZE;
constexpr pelk::Size tileSize{254, 194};
/// The ribbon takes more of the window than its lower edge.
constexpr double belowMiddle = 82;

pelk::Size scaled(pelk::Size size) { return unpacker().unpack(popupMethod, size); }

UIDescription tileOf(int day, int today) {
    const std::vector<DailyReward>& prizes = tables().shops.dailyRewards;
    const auto place = static_cast<std::size_t>(day - 1);
    const DailyReward prize = place < prizes.size() ? prizes[place] : DailyReward();
    const bool isGems = prize.currency == Currency::gems;
    const std::string state = day > today ? "inactive" : day == today ? "claim" : "previously_claimed";

    RigSettings settings{
        .file = "ui/popups/popup_daily_rewards_tab.json",
        .skin = state + (isGems ? "_gems" : "_coins"),
        .animations = {{"idle", "idle"}},
        .strings = {{"DAY_NUMBER", format(tr("DAILY_REWARDS_DAY", "day ${day}"), {{"day", day}})},
                    {isGems ? "REWARD_AMOUNT_GEMS" : "REWARD_AMOUNT_COINS",
                     prize.amount > 0 ? LocalizedString(prize.amount) : ""},
                    {"BTN_GREEN_180", tr("QUEST_ITEM_CLAIM", "Claim")}}};
    if (day == today)
        settings.highlighting = {pressableArea("claim_clickable", {"claim_graphic", "claim_additive"})};
    return {.id = "claim_icon",
            .size = scaled(tileSize),
            .offset = {tileSize.width / 2, tileSize.height / 2},
            .method = popupMethod,
            .rig = rig(std::move(settings))};
}

UIDescription calendar(int today) {
    std::vector<UIDescription> weeks;
    for (int row = 0; row < REWARDS_SIZE.rows; ++row) {
        std::vector<UIDescription> tiles;
        for (int column = 1; column <= REWARDS_SIZE.columns; ++column)
            tiles.push_back(tileOf(column + row * REWARDS_SIZE.columns, today));
        weeks.push_back({.size = scaled({REWARDS_SIZE.columns * tileSize.width, tileSize.height}),
                         .list = ListSettings{},
                         .children = std::move(tiles)});
    }
    return {.id = "rewards_list",
            .position = {center, center},
            .size = scaled({REWARDS_SIZE.columns * tileSize.width,
                            REWARDS_SIZE.rows * tileSize.height + 2 * belowMiddle}),
            .depth = 2000,
            .list = ListSettings{.orientation = Orientation::vertical, .alignment = bottom},
            .children = std::move(weeks)};
}

}  // namespace

DailyRewardPopup::DailyRewardPopup(int today, std::function<void()> then)
    : Screen({.name = "Daily Reward Popup",
              .backdrop = Backdrop::big,
              .children = {
                  popupPanel({.file = "ui/popups/popup_daily_rewards.json",
                              .animations = {{"idle", "idle"}},
                              .strings = {{"POPUP_TITLE", tr("DAILY_REWARDS_TITLE", "Your daily rewards")},
                                          {"SUBTITLE", tr("DAILY_REWARDS_SUBTITLE",
                                                          "Log in each day to receive prizes!")}}}),
                  calendar(today)}}) {
    const auto week =
        view().getElementById("rewards_list")->getElements().at((today - 1) / REWARDS_SIZE.columns);
    const auto tile =
        std::static_pointer_cast<Rig>(week->getElements().at((today - 1) % REWARDS_SIZE.columns));
    tile->onTap("claim_clickable", [this, then = std::move(then)] {
        const auto keptAlive = shared_from_this();
        hide();
        then();
    });
}

}  // namespace vandrel
