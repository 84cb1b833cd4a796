#include "vandrel/ui/hud/parade/ParadeFinishedPopup.h"

#include "quarlo/audio/AudioService.h"
#include "quarlo/base/Random.h"
#include "quarlo/events/Events.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/localization/amounts.h"
#include "quarlo/rig/SlotTextBox.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/parade/Flotilla.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/Persona.h"
#include "vandrel/ui/base/fireworks.h"
#include "vandrel/ui/base/networks.h"
#include "vandrel/ui/base/pressable.h"
#include "vandrel/ui/hud/HudController.h"

#include <array>
#include <cmath>
#include <map>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;
using Cause = Flotilla::DeathCause;

struct Story {
    LocalizedString subtitle;
    std::vector<LocalizedString> headlines;
};

// clang-format off
Story storyOf(Cause cause) {
    switch (cause) {
        case Cause::time:
            return {tr("PARADE_STATS_SUBTITLE_TEXT_TIME", "What a parade!"),
                    {tr("PARADE_STATS_MAGAZINE_TEXT_TIME_1", "It\nWas\nFun!"),
                     tr("PARADE_STATS_MAGAZINE_TEXT_TIME_2", "Parade\nSuccess!"),
                     tr("PARADE_STATS_MAGAZINE_TEXT_TIME_3", "Fun\nGranted!"),
                     tr("PARADE_STATS_MAGAZINE_TEXT_TIME_4", "For\nThe\nAges!")}};
        case Cause::dead_end:
            return {tr("PARADE_STATS_SUBTITLE_TEXT_DEAD_END", "A dead end! Fun anyway."),
                    {tr("PARADE_STATS_MAGAZINE_TEXT_DEAD_END_1", "Parade\nLost\nIn City!"),
                     tr("PARADE_STATS_MAGAZINE_TEXT_DEAD_END_2", "Where's\nThe\nMayor?"),
                     tr("PARADE_STATS_MAGAZINE_TEXT_DEAD_END_3", "Bad\nCity\nRoads")}};
        case Cause::roadworks:
            return {tr("PARADE_STATS_SUBTITLE_TEXT_ROADWORKS", "Workers had some fun!"),
                    {tr("PARADE_STATS_MAGAZINE_TEXT_ROADWORKS_1", "Road\nWorks\nAhead!"),
                     tr("PARADE_STATS_MAGAZINE_TEXT_ROADWORKS_2", "Tough\nLuck!"),
                     tr("PARADE_STATS_MAGAZINE_TEXT_ROADWORKS_3", "Nuh-\nuh!")}};
        case Cause::hit_self:
            return {tr("PARADE_STATS_SUBTITLE_TEXT_HIT_SELF", "Fun overload!"),
                    {tr("PARADE_STATS_MAGAZINE_TEXT_HIT_SELF_1", "Parade\nHits\nItself!"),
                     tr("PARADE_STATS_MAGAZINE_TEXT_HIT_SELF_2", "Ouch!"),
                     tr("PARADE_STATS_MAGAZINE_TEXT_HIT_SELF_3", "Bad\nPlanning!")}};
        case Cause::cancelled:
            return {tr("PARADE_STATS_SUBTITLE_TEXT_CANCELLED", "Parade cancelled!"),
                    {tr("PARADE_STATS_MAGAZINE_TEXT_CANCELLED_1", "Mayor\nCancels\nParade!"),
                     tr("PARADE_STATS_MAGAZINE_TEXT_CANCELLED_2", "Wrong\nNumber!")}};
        case Cause::eaten:
            return {tr("PARADE_STATS_SUBTITLE_TEXT_EATEN", "Flotilla destroyed!"),
                    {tr("PARADE_STATS_MAGAZINE_TEXT_EATEN_1", "Eaten\nAlive!"),
                     tr("PARADE_STATS_MAGAZINE_TEXT_EATEN_2", "Parade\nDenied!")}};
        case Cause::mission_complete:
            break;
    }
    return {tr("PARADE_STATS_SUBTITLE_TEXT_MISSION_COMPLETE", "Mission Complete!"),
            {tr("PARADE_STATS_MAGAZINE_TEXT_MISSION_COMPLETE_1", "Amazing\nPerformance!"),
             tr("PARADE_STATS_MAGAZINE_TEXT_MISSION_COMPLETE_2", "That\nWas\nGreat!")}};
}

LocalizedString describe(const ParadeResult::Mission::Missing& missing) {
    const auto counted = [](int count, const LocalizedString& one, const LocalizedString& more) {
        return format(formatPlural(count, one, more), {{"count", count}});
    };
    if (missing.stars > 0)
        return counted(missing.stars, tr("PARADE_STATS_LOST_STAR", "Just one more star!"),
                       tr("PARADE_STATS_LOST_STARS", "${count} more stars, and it's won!"));
    if (missing.letters > 0)
        return counted(missing.letters, tr("PARADE_STATS_LOST_LETTER", "Just one more letter!"),
                       tr("PARADE_STATS_LOST_LETTERS", "${count} more letters, and it's won!"));
    if (missing.visits > 0)
        return counted(missing.visits, tr("PARADE_STATS_LOST_VISIT", "Just one more house!"),
                       tr("PARADE_STATS_LOST_VISITS", "${count} more houses, and it's won!"));
    return tr("PARADE_STATS_SUBTITLE_TEXT_LOST", "Time's up! The story isn't over yet.");
}

/// The time was for the mission, so its end is no success.
Story lostMission(const ParadeResult::Mission& mission) {
    return {describe(mission.missing),
            {tr("PARADE_STATS_MAGAZINE_TEXT_LOST_1", "Almost\nThere!"),
             tr("PARADE_STATS_MAGAZINE_TEXT_LOST_2", "To Be\nContinued!")}};
}
// clang-format on

std::string whole(double value) { return commaValue(std::floor(value)); }

/// The rows begin so far above the middle. The first two lie on tiles, with a line below them.
constexpr double statsTop = 277, tileHeight = 102, sourcesHeight = 40, rowHeight = 56;

double scaled(double length) { return unpacker().unpack(popupMethod, length); }

LocalizedString achievementOf(const Flotilla& flotilla) {
    if (flotilla.getLevelsEarned() > 0) return tr("PARADE_FINISHED_SHARE_ACHIEVEMENT_LEVEL", "I leveled up!");
    const std::vector<LocalizedString> lines = {
        format(tr("PARADE_FINISHED_SHARE_ACHIEVEMENT_FUN", "I spread ${fun} running it!"),
               {{"fun", whole(flotilla.getTotalFunSpread())}}),
        format(tr("PARADE_FINISHED_SHARE_ACHIEVEMENT_COINS", "I earned ${coins} running it!"),
               {{"coins", whole(flotilla.getCoinsEarned())}}),
        format(tr("PARADE_FINISHED_SHARE_ACHIEVEMENT_SPEED", "My average parade speed was ${speed} m/s."),
               {{"speed", whole(flotilla.getAverageSpeed())}}),
        format(tr("PARADE_FINISHED_SHARE_ACHIEVEMENT_DISTANCE", "My travelled distance was ${distance} m."),
               {{"distance", whole(flotilla.getDistanceTraveled())}}),
        format(tr("PARADE_FINISHED_SHARE_ACHIEVEMENT_PROTESTS", "I dispersed ${protests} protests!"),
               {{"protests", whole(flotilla.getProtestersDispersed())}})};
    return randomSource().pick(lines);
}

pelk::SocialStory postOf(const Flotilla& flotilla) {
    const std::vector<LocalizedString> captions = {
        tr("PARADE_FINISHED_SHARE_MESSAGE_1",
           "I have just run a vandrel parade in my city in Vandrel! ${achievement}"),
        tr("PARADE_FINISHED_SHARE_MESSAGE_2",
           "Another colorful vandrel parade my my Vandrel city even more fun to live in. ${achievement}"),
        tr("PARADE_FINISHED_SHARE_MESSAGE_3",
           "Fighting dullness with vandrel parades in Vandrel, another step forward! ${achievement}")};
    return {.name = trPlain("PARADE_FINISHED_SHARE_TITLE", "Vandrel Parade"),
            .caption =
                format(randomSource().pick(captions), {{"achievement", achievementOf(flotilla).get()}}).get(),
            .description = trPlain("PARADE_FINISHED_SHARE_LINKDESCRIPTION",
                                   "Official Vandrel Website that is totally great"),
            .link = trPlain("PARADE_FINISHED_SHARE_LINK", tables().reports.website)};
}

/// The first two numbers stand large on tiles of the cover, the others in plain rows below them.
constexpr std::size_t largeRows = 2;
constexpr double countingSeconds = 0.8;

UIDescription rowOf(std::size_t place, const LocalizedString& name) {
    const bool isLarge = place < largeRows;
    // The line about the coins' sources follows the large rows.
    const double height = isLarge ? tileHeight + (place + 1 == largeRows ? sourcesHeight : 0) : rowHeight;
    RigSettings row{.file = "ui/popups/mayors_house_stat_item.json",
                    .skin = place % 2 == 0 ? "odd" : "parade_finished_even",
                    .animations = {{"show", "appear"}, {"idle", "idle"}, {"hide", "hide"}},
                    .strings = {{"STAT_NAME", name}, {"STAT_VALUE", ""}}};
    if (isLarge) {
        row.textSize = {{"STAT_NAME", 50}, {"STAT_VALUE", 68}};
        row.offsets = {{"STAT_NAME", {80, 0}}, {"STAT_VALUE", {-14, 0}}};
        row.attachmentOverride = {{"row", ""}};
    }
    return {.size = {0, scaled(height)},
            .offset = {234, height - (isLarge ? tileHeight : rowHeight) / 2},
            .method = popupMethod,
            .comesAndGoes = true,
            .rig = rig(std::move(row))};
}

constexpr int keySlots = 5;

/// The slots for so many kinds of keys, so that they stand in the middle.
std::vector<int> keySlotsFor(std::size_t kinds) {
    static const std::vector<int> slots[] = {{}, {3}, {2, 4}, {2, 3, 4}, {1, 2, 3, 4}, {1, 2, 3, 4, 5}};
    return slots[std::min<std::size_t>(kinds, keySlots)];
}

void addKeys(RigSettings& cover, const std::map<std::string, int>& keys) {
    cover.strings["KEYS_ACQUIRED_TITLE"] =
        keys.empty() ? LocalizedString() : tr("POPUP_PARADE_FINISHED_KEYS_ACQUIRED", "Keys Acquired");
    for (int slot = 1; slot <= keySlots; ++slot) {
        cover.strings["KEY_" + std::to_string(slot) + "_VALUE"] = "";
        cover.attachmentOverride["key_icon_" + std::to_string(slot)] = "";
    }
    const std::vector<int> slots = keySlotsFor(keys.size());
    auto slot = slots.begin();
    for (const auto& [kind, count] : keys) {
        const KeyRecord* key = tables().keys.find(kind);
        if (!key || slot == slots.end()) continue;
        cover.strings["KEY_" + std::to_string(*slot) + "_VALUE"] = count;
        cover.attachmentOverride["key_icon_" + std::to_string(*slot++)] = key->texture;
    }
}

bool isLostStory(const ParadeResult& result) { return result.mission && !result.mission->won; }

/// The band of the front page is wide and low: its own lines would be too many.
std::string rewrapped(std::string headline) {
    for (std::size_t at = headline.find('\n'); at != std::string::npos; at = headline.find('\n', at)) {
        const bool isInWord = at > 0 && headline[at - 1] == '-';
        headline.replace(at, 1, isInWord ? "" : " ");
    }
    return headline;
}

/// Where the coins came from: "Story 500 + Found 12,000 + Happy houses 353". Empty when there is nothing to
/// tell apart.
std::string sourcesOf(const ParadeResult& result) {
    const double found = std::round(result.flotilla->getCoinsPickedUp());
    const double prize = result.mission ? std::round(result.mission->prize) : 0;
    const std::pair<LocalizedString, double> sources[] = {
        {tr("PARADE_STATS_COINS_STORY", "Story ${coins}"), prize},
        {tr("PARADE_STATS_COINS_FOUND", "Found ${coins}"), found},
        {tr("PARADE_STATS_COINS_HOUSES", "Happy houses ${coins}"),
         std::floor(result.flotilla->getCoinsEarned()) - found - prize}};
    std::string text;
    int count = 0;
    for (const auto& [source, coins] : sources) {
        if (std::floor(coins) <= 0) continue;
        text += (count++ > 0 ? "  +  " : "") + format(source.get(), {{"coins", whole(coins)}});
    }
    return count > 1 ? text : "";
}

UIDescription coverOf(const ParadeResult& result) {
    const Cause cause = result.flotilla->getDeathCause().value_or(Cause::cancelled);
    const bool isLost = isLostStory(result);
    const Story story = isLost && cause == Cause::time ? lostMission(*result.mission) : storyOf(cause);
    const std::string mood = isLost ? "_lost" : "";
    RigSettings cover{
        .file = "ui/popups/popup_parade_finished.json",
        .animations = {{"show", "appear" + mood}, {"idle", "idle" + mood}, {"hide", "hide" + mood}},
        .strings = {{"POPUP_TITLE_PARADE_FINISHED", tr("POPUP_PARADE_FINISHED_TITLE", "Parade Finished")},
                    {"POPUP_TXT", story.subtitle},
                    {"MAGAZINE_WORDS", rewrapped(randomSource().pick(story.headlines).get())},
                    {"COINS_FROM", sourcesOf(result)},
                    {"BTN_OK", tr("POPUP_PARADE_FINISHED_BUTTON_GREAT", "Great")},
                    {"SHARE_WITH_FRIENDS", tr("POPUP_LEVELUP_SHARE", "Share with friends")}},
        .highlighting = {closeButton(),
                         {.tappable = {"ok_clickable"},
                          .highlight = {"ok_additive"},
                          .zoom = {"ok_graphic", "ok_additive"},
                          .sound = {"click"}},
                         {.tappable = {"share_clickable"},
                          .highlight = {"share_additive"},
                          .zoom = {"share_graphic", "share_additive"},
                          .sound = {"click"}}}};
    addKeys(cover, result.flotilla->getKeysCollected());
    return popupPanel(std::move(cover), "parade_finished_popup");
}

std::vector<UIDescription> layout(const ParadeResult& result) {
    std::vector<UIDescription> parts = {coverOf(result),
                                        {.id = "stats",
                                         .position = {center, center},
                                         .size = {0, scaled(2 * statsTop)},
                                         .depth = 300,
                                         .list = ListSettings{.orientation = Orientation::vertical}}};
    if (!isLostStory(result)) parts.push_back(fireworks(100));
    return parts;
}

}  // namespace

ParadeFinishedPopup::ParadeFinishedPopup(const ParadeResult& result, std::function<void()> then)
    : Screen({.name = "Parade Finished Popup", .backdrop = Backdrop::small, .children = layout(result)}),
      _flotilla(result.flotilla),
      _then(std::move(then)) {
    addStatistics();
    const std::string avatar = hudController().neighbours.getAvatarPicture();
    if (!avatar.empty()) panel().setAttachment("avatar_thumbnail", "avatar_thumbnail", avatar);
    onCancel = [this] {
        const Rig& coins = *_numbers[1].row;
        if (const auto* number = coins.getTextBox("STAT_VALUE")) {
            hudController().getResourcesController().getCoinFlights().leaveFrom(
                coins.getLayer()->worldToWnd(number->getWorldLoc()));
        }
        hide();
        _then();
    };
    onTap("ok_clickable", [this] {
        const auto keptAlive = shared_from_this();
        cancel();
        if (_isSharing) shareWithFriends(postOf(*_flotilla));
    });
    onTap("share_clickable", [this] {
        _isSharing = !_isSharing;
        persona().setParadeSharing(_isSharing);
        showSharing();
    });
    // Another prize may be seen first.
    panel().addStateCallback(Rig::State::show, [this](SkeletonObject& cover) { comeIntoView(cover); });
}

void ParadeFinishedPopup::addStatistics() {
    _numbers = {{.name = tr("PARADE_STATS_FUN", "Fun spread"), .value = _flotilla->getTotalFunSpread()},
                {.name = tr("PARADE_STATS_COINS", "Coins earned"), .value = _flotilla->getCoinsEarned()},
                {.name = tr("PARADE_STATS_AVERAGE_SPEED", "Average speed"),
                 .value = _flotilla->getAverageSpeed(),
                 .unit = " m/s"},
                {.name = tr("PARADE_STATS_DISTANCE", "Distance"),
                 .value = static_cast<double>(_flotilla->getDistanceTraveled()),
                 .unit = " m"},
                {.name = tr("PARADE_STATS_POWERUPS_PICKED_UP", "Powerups picked up"),
                 .value = static_cast<double>(_flotilla->getPowerupsPickedUp())},
                {.name = tr("PARADE_STATS_PROTESTS_DISPERSED", "Protests dispersed"),
                 .value = static_cast<double>(_flotilla->getProtestersDispersed())}};
    const auto list = view().getElementById("stats");
    for (std::size_t i = 0; i < _numbers.size(); ++i) {
        Number& number = _numbers[i];
        number.row = UIFactory().createUI<Rig>(rowOf(i, number.name));
        list->addElement(number.row);
    }
    showNumbers(0);
}

/// `part`: how far the first two have been counted.
void ParadeFinishedPopup::showNumbers(double part) {
    for (std::size_t i = 0; i < _numbers.size(); ++i) {
        const Number& number = _numbers[i];
        number.row->setString("STAT_VALUE", whole(number.value * (i < largeRows ? part : 1)) + number.unit);
    }
}

void ParadeFinishedPopup::update(double seconds) {
    showNumbers(_counting.update(seconds));
    if (!_counting.isBusy()) gameLoops().removeFastUIObject(*this);
}

void ParadeFinishedPopup::show(std::shared_ptr<pelk::Layer> layer) {
    Screen::show(std::move(layer));
    _isSharing = hasTrigger(PermanentTriggers::CAN_SHARE_PARADE_RESULT) && persona().getParadeSharing();
    showSharing();
}

void ParadeFinishedPopup::comeIntoView(SkeletonObject& cover) {
    for (const char* landing : {"appear", "appear_lost"}) {
        cover.setAnimationCallback(landing, landing, 0.7,
                                   [] { audioService().playSound("parade_finished_magazine"); });
    }
    if (!_counting.isBusy()) gameLoops().addFastUIObject(*this);
    _counting.start(0, 1, countingSeconds);
}

void ParadeFinishedPopup::hide() {
    gameLoops().removeFastUIObject(*this);
    Screen::hide();
    events().fire(EVENTS::ClosedParadeFinishedPopup);
}

void ParadeFinishedPopup::showSharing() { panel().setSkin(_isSharing ? "checkbox_on" : "checkbox_off"); }

}  // namespace vandrel
