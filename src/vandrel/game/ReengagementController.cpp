#include "vandrel/game/ReengagementController.h"

#include "pelk/Platform.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/log/Logger.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/localized.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/Venue.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/player/Player.h"

#include <cmath>
#include <set>

namespace vandrel {
namespace {

using quarlo::tr;

constinit const quarlo::Logger reengagementControllerLog(ReengagementController::kClassName);

constexpr double reminderAfter = 22 * 3600;

std::string withName(const quarlo::LocalizedString& text, const std::string& name) {
    return quarlo::format(text.get(), {{"building_name", name}});
}

void addUpgrade(const Structure& structure, std::vector<Notice>& notices) {
    if (!structure.isConstructing()) return;
    notices.push_back({.category = "BUILDING_UPGRADED",
                       .priority = 2,
                       .time = structure.getTimeToUpgrade(),
                       .singularMessage = withName(tr("LOCALNOTIF_BUILDING_UPGRADE_FINISHED",
                                                      "${building_name} has finished upgrading."),
                                                   localized(structure.getRecord().name)),
                       .pluralMessage = tr("LOCALNOTIF_BUILDING_UPGRADES_FINISHED",
                                           "${upgraded_amount} buildings have finished upgrading."),
                       .count = "upgraded_amount"});
}

void addVenue(const Venue& venue, std::set<std::string>& told, std::vector<Notice>& notices) {
    // A building site earns nothing, and what is built there begins with an empty till.
    const bool earns = venue.isWorking() && !venue.isConstructing();
    const double seconds = earns ? std::floor(venue.timeTillFillup().value_or(0)) : 0;
    if (seconds <= 0 || !told.insert(venue.getId()).second) return;
    const std::string name = localized(venue.getRecord().name);
    reengagementControllerLog.info(venue.getId(), ":", name, "reengagement in", seconds, "seconds");
    notices.push_back(
        {.category = "FULL_VENUES",
         .priority = 1,
         .time = seconds,
         .singularMessage = withName(tr("LOCALNOTIF_VENUEFULL",
                                        "Your ${building_name} is filled with coins! Come back to "
                                        "collect 'em!"),
                                     name),
         .pluralMessage = tr("LOCALNOTIF_VENUEFULL_MULTIPLE",
                             "${building_amount} of your Venues are filled with coins! Come back to "
                             "collect 'em!"),
         .count = "building_amount"});
}

void addStamina(std::vector<Notice>& notices) {
    const double seconds = std::floor(getPlayer().timeTillStaminaRefill(Player::Refill::allPoints));
    if (seconds <= 0) return;
    reengagementControllerLog.info("Player reengagement in", seconds, "seconds");
    notices.push_back({.category = "PARADE_REFRESH",
                       .priority = 2,
                       .time = seconds,
                       .singularMessage = tr("LOCALNOTIF_STAMINAREFILL",
                                             "Your parade stamina is full! Launch some parades!")});
}

}  // namespace

ReengagementController::ReengagementController() {
    quarlo::events().addEventHandler(*this, {LeavingCity::name, GameEvents::STARTUP, CameOnline::name});
}

void ReengagementController::scheduleReengagements() {
    withdraw();
    reengagementControllerLog.info("Setting up reengagement notifications");
    if (!getPlayer().isGuesting()) {
        _leftAtHome = noticesOfOwnCity();
        _leftAt = gameClock().getTime();
    }
    std::vector<Notice> notices;
    for (Notice notice : _leftAtHome) {
        notice.time -= gameClock().getTime() - _leftAt;
        if (notice.time > 0) notices.push_back(std::move(notice));
    }
    addStamina(notices);
    notices.push_back({.category = "GAME_REMINDER",
                       .priority = 100,
                       .time = reminderAfter,
                       .singularMessage = "Your city is getting sad! Come back to spread some fun!"});

    const MiscSettings& misc = tables().misc;
    NoticeQueue queue(misc.localNotificationsCoolDown);
    for (const Notice& notice : notices) queue.addToQueue(notice);
    for (const TimedText& notice : queue.timetable(misc.initialLocalNotifCoolDown)) {
        pelk::platform().outside.notifications->notify(notice.text, notice.seconds);
    }
}

void ReengagementController::withdraw() {
    pelk::Notifications& notifications = *pelk::platform().outside.notifications;
    notifications.cancelAll();
    notifications.badge(0);
}

std::vector<Notice> ReengagementController::noticesOfOwnCity() const {
    // Houses out of view live on only when somebody asks.
    city().updateAllMapObjects(0);
    std::vector<Notice> notices;
    std::set<std::string> toldVenues;
    for (const auto& structure : city().getMapObjects()) {
        addUpgrade(*structure, notices);
        if (const auto* venue = dynamic_cast<const Venue*>(structure.get())) {
            addVenue(*venue, toldVenues, notices);
        }
    }
    return notices;
}

void ReengagementController::registerForPush() {
    pelk::platform().outside.notifications->registerForPush(
        tables().services.pushSenderId, _whileAlive([](const std::string& token) {
            if (!token.empty()) gameClient().registerRemoteNotification(token);
        }));
}

void ReengagementController::handleEvent(const quarlo::Event& event) {
    // While the next city is being loaded, the player may leave the game, too.
    if (event == LeavingCity::name) return scheduleReengagements();
    if (event == CameOnline::name) return registerForPush();
    withdraw();
}

}  // namespace vandrel
