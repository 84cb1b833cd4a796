#include "vandrel/ui/hud/parade/ParadeFinishedPopup.h"

#include "quarlo/audio/AudioService.h"
#include "quarlo/base/Random.h"
#include "quarlo/base/textOf.h"
#include "quarlo/events/Events.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/rig/SlotTextBox.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/EventOf.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/parade/Flotilla.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/Persona.h"
#include "vandrel/ui/base/SoundInView.h"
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
using Cause = Flotilla::DEATH_CAUSES;

// clang-format off
/// The line under the title.
LocalizedString SUBTITLE_TEXTS(Cause cause) {
    switch (cause) {
        case Cause::TIME:
            return tr("PARADE_STATS_SUBTITLE_TEXT_TIME", "Great job on the outstanding parade!");
        case Cause::DEAD_END:
            return tr("PARADE_STATS_SUBTITLE_TEXT_DEAD_END", "It's fun anyway!");
        case Cause::ROADWORKS:
            return tr("PARADE_STATS_SUBTITLE_TEXT_ROADWORKS", "Workers had some fun!");
        case Cause::HIT_SELF:
            return tr("PARADE_STATS_SUBTITLE_TEXT_HIT_SELF", "Fun overload!");
        case Cause::CANCELLED:
            return tr("PARADE_STATS_SUBTITLE_TEXT_CANCELLED", "Parade cancelled!");
        case Cause::EATEN:
            return tr("PARADE_STATS_SUBTITLE_TEXT_EATEN", "Flotilla destroyed!");
        case Cause::MISSION_COMPLETE:
            break;
    }
    return tr("PARADE_STATS_SUBTITLE_TEXT_MISSION_COMPLETE", "Mission Complete!");
}

/// Headlines, of which the cover shows one.
std::vector<LocalizedString> MAGAZINE_TEXTS(Cause cause) {
    switch (cause) {
        case Cause::TIME:
            return {tr("PARADE_STATS_MAGAZINE_TEXT_TIME_1", "It\nWas\nFun!"),
                    tr("PARADE_STATS_MAGAZINE_TEXT_TIME_2", "Parade\nSuccess!"),
                    tr("PARADE_STATS_MAGAZINE_TEXT_TIME_3", "Fun\nGranted!"),
                    tr("PARADE_STATS_MAGAZINE_TEXT_TIME_4", "For\nThe\nAges!")};
        case Cause::DEAD_END:
            return {tr("PARADE_STATS_MAGAZINE_TEXT_DEAD_END_1", "Parade\nLost\nIn City!"),
                    tr("PARADE_STATS_MAGAZINE_TEXT_DEAD_END_2", "Where's\nThe\nMayor?"),
                    tr("PARADE_STATS_MAGAZINE_TEXT_DEAD_END_3", "Bad\nCity\nRoads")};
        case Cause::ROADWORKS:
            return {tr("PARADE_STATS_MAGAZINE_TEXT_ROADWORKS_1", "Road\nWorks\nAhead!"),
                    tr("PARADE_STATS_MAGAZINE_TEXT_ROADWORKS_2", "Tough\nLuck!"),
                    tr("PARADE_STATS_MAGAZINE_TEXT_ROADWORKS_3", "Nuh-\nuh!")};
        case Cause::HIT_SELF:
            return {tr("PARADE_STATS_MAGAZINE_TEXT_HIT_SELF_1", "Parade\nHits\nItself!"),
                    tr("PARADE_STATS_MAGAZINE_TEXT_HIT_SELF_2", "Ouch!"),
                    tr("PARADE_STATS_MAGAZINE_TEXT_HIT_SELF_3", "Bad\nPlanning!")};
        case Cause::CANCELLED:
            return {tr("PARADE_STATS_MAGAZINE_TEXT_CANCELLED_1", "Mayor\nCancels\nParade!"),
                    tr("PARADE_STATS_MAGAZINE_TEXT_CANCELLED_2", "Wrong\nNumber!")};
        case Cause::EATEN:
            return {tr("PARADE_STATS_MAGAZINE_TEXT_EATEN_1", "Eaten\nAlive!"),
                    tr("PARADE_STATS_MAGAZINE_TEXT_EATEN_2", "Parade\nDenied!")};
        case Cause::MISSION_COMPLETE:
            break;
    }
    return {tr("PARADE_STATS_MAGAZINE_TEXT_MISSION_COMPLETE_1", "Amazing\nPerformance!"),
            tr("PARADE_STATS_MAGAZINE_TEXT_MISSION_COMPLETE_2", "That\nWas\nGreat!")};
}
// clang-format on

LocalizedString whatIsMissing(const BookMissionController::Missing& missing) {
    using enum BookMissionController::Missing::What;
    const bool isOne = missing.count == 1;
    switch (missing.what) {
        case letters:
            return isOne ? tr("PARADE_STATS_SUBTITLE_TEXT_LETTER", "Nice try! One letter to go.")
                         : tr("PARADE_STATS_SUBTITLE_TEXT_LETTERS", "Nice try! ${count} letters to go.");
        case stars:
            return isOne ? tr("PARADE_STATS_SUBTITLE_TEXT_STAR", "Nice try! One star to go.")
                         : tr("PARADE_STATS_SUBTITLE_TEXT_STARS", "Nice try! ${count} stars to go.");
        case visits:
            break;
    }
    return isOne ? tr("PARADE_STATS_SUBTITLE_TEXT_VISIT", "Nice try! One visit to go.")
                 : tr("PARADE_STATS_SUBTITLE_TEXT_VISITS", "Nice try! ${count} visits to go.");
}

/// The words on the cover.
struct Words {
    LocalizedString subtitle;
    std::vector<LocalizedString> headlines;
};

Words wordsFor(const ParadeResult& result) {
    const Cause cause = result.flotilla->getDeathCause().value_or(Cause::CANCELLED);
    Words words{SUBTITLE_TEXTS(cause), MAGAZINE_TEXTS(cause)};
    if (!result.mission || !result.mission->missing || result.mission->won) return words;
    // A story that wasn't won is no success, whatever has ended the run.
    const auto& missing = *result.mission->missing;
    words.subtitle = format(whatIsMissing(missing), {{"count", missing.count}});
    if (cause == Cause::TIME)
        words.headlines = {tr("PARADE_STATS_MAGAZINE_TEXT_STORY_1", "To Be\nContinued!"),
                           tr("PARADE_STATS_MAGAZINE_TEXT_STORY_2", "Cliff-\nhanger!"),
                           tr("PARADE_STATS_MAGAZINE_TEXT_STORY_3", "Next\nTime,\nMayor!")};
    return words;
}

double popupLength(double length) { return unpacker().unpack(popupMethod, length); }

/// Of what the run has brought: `coins` were counted when it ended.
LocalizedString achievementOf(const Flotilla& flotilla, double coins) {
    if (flotilla.getLevelsEarned() > 0) return tr("PARADE_FINISHED_SHARE_ACHIEVEMENT_LEVEL", "I leveled up!");
    const std::vector<LocalizedString> lines = {
        format(tr("PARADE_FINISHED_SHARE_ACHIEVEMENT_FUN", "I spread ${fun} running it!"),
               {{"fun", std::floor(flotilla.getTotalFunSpread())}}),
        format(tr("PARADE_FINISHED_SHARE_ACHIEVEMENT_COINS", "I earned ${coins} running it!"),
               {{"coins", coins}}),
        format(tr("PARADE_FINISHED_SHARE_ACHIEVEMENT_SPEED", "My average parade speed was ${speed} m/s."),
               {{"speed", std::floor(flotilla.getAverageSpeed())}}),
        format(tr("PARADE_FINISHED_SHARE_ACHIEVEMENT_DISTANCE", "My travelled distance was ${distance} m."),
               {{"distance", flotilla.getDistanceTraveled()}}),
        format(tr("PARADE_FINISHED_SHARE_ACHIEVEMENT_PROTESTS", "I dispersed ${protests} protests!"),
               {{"protests", flotilla.getProtestersDispersed()}})};
    return randomSource().pickRandom(lines);
}

pelk::SocialStory postOf(const Flotilla& flotilla, double coins) {
    const std::vector<LocalizedString> captions = {
        tr("PARADE_FINISHED_SHARE_MESSAGE_1",
           "I have just run a vandrel parade in my city in Vandrel! ${achievement}"),
        tr("PARADE_FINISHED_SHARE_MESSAGE_2",
           "Another colorful vandrel parade my my Vandrel city even more fun to live in. ${achievement}"),
        tr("PARADE_FINISHED_SHARE_MESSAGE_3",
           "Fighting dullness with vandrel parades in Vandrel, another step forward! ${achievement}")};
    return {.name = trPlain("PARADE_FINISHED_SHARE_TITLE", "Vandrel Parade"),
            .caption = format(randomSource().pickRandom(captions),
                              {{"achievement", achievementOf(flotilla, coins).get()}})
                           .get(),
            .description = trPlain("PARADE_FINISHED_SHARE_LINKDESCRIPTION",
                                   "Official Vandrel Website that is totally great"),
            .link = trPlain("PARADE_FINISHED_SHARE_LINK", tables().reports.website)};
}

constexpr int keySlots = 5;

/// The slots for so many kinds of keys, so that they stand in the middle.
std::vector<int> keySlotsFor(std::size_t kinds) {
    static const std::vector<int> KEY_SLOT_LOOKUP[] = {{},        {3},          {2, 4},
                                                       {2, 3, 4}, {1, 2, 3, 4}, {1, 2, 3, 4, 5}};
    return KEY_SLOT_LOOKUP[std::min<std::size_t>(kinds, keySlots)];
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

UIDescription coverOf(const ParadeResult& result) {
    const Words words = wordsFor(result);
    RigSettings cover{
        .file = "ui/popups/popup_parade_finished.json",
        .animations = {{"idle", "idle"}},
        .strings = {{"POPUP_TITLE_PARADE_FINISHED", tr("POPUP_PARADE_FINISHED_TITLE", "Parade Finished")},
                    {"POPUP_TXT", words.subtitle},
                    {"MAGAZINE_WORDS", randomSource().pickRandom(words.headlines)},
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

constexpr double rowHeight = 64;
constexpr int rowCount = 6;

std::vector<UIDescription> layout(const ParadeResult& result) {
    return {coverOf(result),
            {.id = "stats",
             .position = {center, center},
             .size = {0, popupLength(rowCount * rowHeight)},
             .depth = 300,
             .list = ListSettings{.orientation = Orientation::vertical}},
            fireworks(100)};
}

}  // namespace

ParadeFinishedPopup::ParadeFinishedPopup(const ParadeResult& result, std::function<void()> then)
    : Screen({.name = "Parade Finished Popup",
              .backdrop = Backdrop::small,
              .openSound = "",
              .closeSound = "",
              .children = layout(result)}),
      _flotilla(result.flotilla),
      _coins(std::floor(result.flotilla->getCoinsEarned())),
      _then(std::move(then)) {
    watchView();
    addStatistics();
    onCancel = [this] {
        hide();
        _then();
    };
    onTap("ok_clickable", [this] {
        const auto keptAlive = shared_from_this();
        cancel();
        if (_isSharing) share(postOf(*_flotilla, _coins));
    });
    onTap("share_clickable", [this] {
        _isSharing = !_isSharing;
        persona().setParadeSharing(_isSharing);
        showSharing();
    });
    // Another prize may be seen first.
    panel().addStateCallback(Rig::StateType::show, [this](SkeletonObject& cover) {
        cover.setAnimationCallback("magazine_sfx", "appear", 0.7,
                                   [] { audioService().playSound("parade_finished_magazine"); });
        if (SlotTextBox* headline = panel().getTextBox("MAGAZINE_WORDS")) headline->extraPriority = 1000;
    });
}

void ParadeFinishedPopup::addStatistics() {
    const std::pair<LocalizedString, std::string> rows[rowCount] = {
        {tr("PARADE_STATS_FUN", "Fun spread"), numberText(std::floor(_flotilla->getTotalFunSpread()))},
        {tr("PARADE_STATS_COINS", "Coins earned"), numberText(_coins)},
        {tr("PARADE_STATS_AVERAGE_SPEED", "Average speed"),
         numberText(std::floor(_flotilla->getAverageSpeed())) + " m/s"},
        {tr("PARADE_STATS_DISTANCE", "Distance"), numberText(_flotilla->getDistanceTraveled()) + " m"},
        {tr("PARADE_STATS_POWERUPS_PICKED_UP", "Powerups picked up"),
         numberText(_flotilla->getPowerupsPickedUp())},
        {tr("PARADE_STATS_PROTESTS_DISPERSED", "Protests dispersed"),
         numberText(_flotilla->getProtestersDispersed())},
    };
    const auto list = view().getElementById("stats");
    bool isEven = false;
    for (const auto& [name, value] : rows) {
        list->addElement(UIFactory().createUI(
            {.size = {0, popupLength(rowHeight)},
             .offset = {230, 66},
             .method = popupMethod,
             .comesAndGoes = true,
             .rig = rig({.file = "ui/popups/mayors_house_stat_item.json",
                         .skin = isEven ? "parade_finished_even" : "odd",
                         .animations = {{"show", "appear"}, {"idle", "idle"}, {"hide", "hide"}},
                         .strings = {{"STAT_NAME", name}, {"STAT_VALUE", value}}})}));
        isEven = !isEven;
    }
}

/// Another prize may cover it, and then it comes anew.
void ParadeFinishedPopup::watchView() {
    const auto watch = std::make_shared<SoundInView>();
    watch->onCome = [this] {
        panel().setAttachment("avatar_thumbnail", "avatar_thumbnail",
                              getHudController().neighbours.getAvatarPicture());
        _isSharing = hasTrigger(PermanentTriggers::CAN_SHARE_PARADE_RESULT) && persona().getParadeSharing();
        showSharing();
    };
    watch->onLeave = [this] {
        events().fire(EventOf<ParadeFinishedPopup, EVENTS::ClosedParadeFinishedPopup>{*this});
    };
    view().addElement(watch);
}

void ParadeFinishedPopup::showSharing() { panel().setSkin(_isSharing ? "checkbox_on" : "checkbox_off"); }

}  // namespace vandrel
