#include "vandrel/ui/hud/residents/ResidentSelectionPopup.h"

#include "pelk/Platform.h"
#include "pelk/base/contains.h"
#include "quarlo/base/Random.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/log/Logger.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/Message.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/online/notConnected.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendMarks.h"
#include "vandrel/game/player/people/Persona.h"
#include "vandrel/game/player/people/roughly.h"
#include "vandrel/ui/base/SoundInView.h"
#include "vandrel/ui/base/popupPlace.h"
#include "vandrel/ui/base/pressable.h"
#include "vandrel/ui/hud/residents/QuizPopup.h"
#include "vandrel/ui/hud/residents/ResidentSelector.h"
#include "vandrel/ui/notifications/SpinnerNotification.h"

#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;
using pelk::Json;

constinit const Logger residentSelectionPopupLog(ResidentSelectionPopup::kClassName);

constexpr const char* nearby = "nearby";
bool canSearchNearby() { return tables().misc.userLocationFunctionality; }

UIDescription panelLayout() {
    UIDescription panel =
        popupPanel({.file = "ui/popups/popup_invite_resident.json",
                    .animations = {{"hide", "fade"}},
                    .strings = {{"BTN_GREEN_180", tr("SEARCH", "Search")},
                                {"SEARCHTITLE", tr("SEARCH_FOR", "Search for:")},
                                {"POPUP_TITLE", tr("RESIDENT_SELECT_ADD_TITLE", "Add a Resident")},
                                {"SUBTITLE", tr("RESIDENT_SELECT_ADD_SUBTITLE", "for your new residence")},
                                {"RESIDENCES_DESCRIPTION", tr("RESIDENT_SELECT_ADD_DESCRIPTION",
                                                              "Pick a player to live in this house")}},
                    .highlighting = {closeButton(), pressable("search_btn", {"search_icon"})}});
    panel.globalId = "resident_selection_popup";
    return panel;
}

/// In front of everything.
UIDescription filterLayout() {
    return {.id = "filter_checkboxes",
            .position = popupPlace(370, 200),
            .size = popupSize(50, 400),
            .depth = 3000,
            .list = ListSettings{.orientation = Orientation::vertical}};
}

void tellNoPermission() {
    screens().showMessage(
        {.title = tr("RESIDENT_SELECTION_POPUP_NO_PERMISSIONS_TITLE", "Permission needed"),
         .text = tr("RESIDENT_SELECTION_POPUP_NO_PERMISSIONS_DESC",
                    "Please go to your device settings and change the\nlocation permissions for Vandrel"),
         .buttons = {{.title = tr("RESIDENT_SELECTION_POPUP_NO_PERMISSIONS_OK", "OK"), .id = "location_ok"}},
         .closeButton = false});
}

}  // namespace

std::span<const ResidentSelectionPopup::Option> ResidentSelectionPopup::CHECKBOXES() {
    static constexpr Option all[] = {{"male", "INVITE_FRIENDS_FILTER_CHECKBOX_MALE", "Him", true},
                                     {"female", "INVITE_FRIENDS_FILTER_CHECKBOX_FEMALE", "Her", true},
                                     {"their", "INVITE_FRIENDS_FILTER_CHECKBOX_THEIR", "Their", true},
                                     {nearby, "INVITE_FRIENDS_FILTER_CHECKBOX_NEARBY", "Nearby", false}};
    return all;
}

ResidentSelectionPopup::ResidentSelectionPopup()
    : ResidentPicker({.name = "Resident Selection Popup",
                      .backdrop = Backdrop::big,
                      .openSound = "",
                      .closeSound = "",
                      .children = {panelLayout(), rowLayout({-649, 201}, 920), filterLayout()}}) {
    view().setId("friends_selector_container");
    view().addElement(std::make_shared<SoundInView>());
    friendMarks().setFriendsFilterOption(nearby, false);
    for (const Option& option : CHECKBOXES()) {
        if (option.isGender || canSearchNearby()) addCheckbox(option);
    }
    onTap("cancel", [this] { close(); });
    onTap("search_btn", [this] {
        if (!_isLocating) search();
    });
    _server.on(ServerEvents::RND_PLAYERS, [this](const Json& answer) { hearPlayers(answer["list"]); });
}

void ResidentSelectionPopup::show(std::shared_ptr<pelk::Layer> layer) {
    ResidentPicker::show(std::move(layer));
    if (!hasTrigger(PermanentTriggers::FIRST_TIME_RESIDENT_FETCH)) search();
}

void ResidentSelectionPopup::hide() {
    setFetching(false);
    ResidentPicker::hide();
}

void ResidentSelectionPopup::select(const Candidate& candidate) {
    const auto keptAlive = shared_from_this();
    if (isShowing()) events().fire(EVENTS::selected_friend);
    ResidentPicker::select(candidate);
}

/// The tutorial waits for a search, a choice and a quiz. Who closes the list has none of them, so it is told
/// that they are over.
void ResidentSelectionPopup::close() {
    const auto keptAlive = shared_from_this();
    if (!hasTrigger(PermanentTriggers::FIRST_TIME_RESIDENT_FETCH)) {
        for (const char* event : {EVENTS::search, EVENTS::selected_friend, QuizPopup::EVENTS::choice_selected,
                                  ResidentSelector::EVENTS::QuizFinished})
            events().fire(event);
    }
    cancel();
}

// The search

void ResidentSelectionPopup::search() {
    if (isSearching()) return;
    events().fire(EVENTS::search);
    removeCards();
    setFetching(true);

    GameClient::Strangers wanted{.number = USER_COUNT};
    for (const Option& option : CHECKBOXES()) {
        if (option.isGender && friendMarks().getFriendsFilterOption(option.id))
            wanted.genders.emplace_back(option.id);
    }
    if (wanted.genders.empty()) wanted.genders = {"other"};
    if (_location) wanted.near = {.latitude = _location->latitude, .longitude = _location->longitude};
    gameClient().getRndPlayers(wanted);
}

void ResidentSelectionPopup::setFetching(bool fetching) {
    if (!fetching) {
        _spinner = nullptr;
    } else if (!_spinner) {
        showSpinner();
    }
}

void ResidentSelectionPopup::showSpinner() {
    const auto spinner = _spinner = std::make_shared<SpinnerNotification>();
    const auto searchOf = [popup = weak_from_this(), spinner = spinner.get()] {
        const auto open = std::static_pointer_cast<ResidentSelectionPopup>(popup.lock());
        return open && open->_spinner.get() == spinner ? open : nullptr;
    };
    spinner->turnWhile([searchOf] { return searchOf() != nullptr; });
    spinner->setAutoCloseCallback([searchOf](SpinnerNotification&) {
        if (const auto open = searchOf()) {
            open->setFetching(false);
            open->_isLocating = false;
            (void)showNotConnectedPopup();
        }
    });
    spinner->queue();
}

void ResidentSelectionPopup::hearPlayers(const Json& list) {
    if (!isSearching()) return;
    std::vector<std::string> userIds;
    for (const Json& entry : list) {
        const std::string userId = entry["userid"];
        const bool isNew = !pelk::contains(userIds, userId);
        if (isNew && userId != tables().services.defaultClub.ownerId && userIds.size() < USER_COUNT)
            userIds.push_back(userId);
    }
    if (userIds.empty()) return;  // the spinner ends the search
    _lookup.emplace().find(userIds, [this, userIds](const auto& records) { hearRecords(userIds, records); });
}

void ResidentSelectionPopup::hearRecords(const std::vector<std::string>& userIds,
                                         const PlayerLookup::Records& records) {
    if (!isSearching()) return;
    std::vector<std::string> shuffled = userIds;
    randomSource().shuffle(shuffled);
    for (const std::string& userId : shuffled) {
        const auto record = records.find(userId);
        if (record != records.end()) {
            addCard({userId, record->second});
        } else {
            residentSelectionPopupLog.warn("player data is missing!!");
        }
    }
    setFetching(false);
}

// The filter

void ResidentSelectionPopup::addCheckbox(const Option& option) {
    // The panel's heading takes the upper part of the first row.
    constexpr pelk::Vec2 middle{120, -8};
    const bool isOn = friendMarks().getFriendsFilterOption(option.id);
    const auto checkbox = UIFactory().createUI<Rig>(
        {.id = option.id,
         .size = popupSize(150, 80),
         .offset = middle,
         .method = popupMethod,
         .comesAndGoes = true,  // with the panel, also when a message over it closes
         .rig = rig({.file = "ui/popups/popup_invite_resident_search_option.json",
                     .skin = isOn ? "checkbox_on" : "checkbox_off",
                     .animations = {{"idle", "idle"}},
                     .strings = {{"SEARCHOPTION1", tr(option.textKey, option.text)}},
                     .highlighting = {{.tappable = {"settings_sound", "settings_sound_checkbox"},
                                       .highlight = {"settings_sound_additive"},
                                       .zoom = {"settings_sound_additive"},
                                       .sound = {"click"}}}})});
    checkbox->onTap("settings_sound", [this, &option] { toggle(option); });
    view().getElementById("filter_checkboxes")->addElement(checkbox);
}

void ResidentSelectionPopup::setOption(const std::string& option, bool on) {
    friendMarks().setFriendsFilterOption(option, on);
    view().getElementById<Rig>(option)->setSkin(on ? "checkbox_on" : "checkbox_off");
}

void ResidentSelectionPopup::toggle(const Option& option) {
    const bool on = !friendMarks().getFriendsFilterOption(option.id);
    setOption(option.id, on);
    if (option.isGender) return;
    _location.reset();
    if (on) askWhere();
}

void ResidentSelectionPopup::askWhere() {
    using Answer = pelk::Location::Answer;
    pelk::Location& sensor = *pelk::platform().outside.location;
    if (!sensor.available()) return setOption(nearby, false);
    _isLocating = true;
    sensor.request([popup = weak_from_this()](Answer answer, double latitude, double longitude) {
        const auto open = std::static_pointer_cast<ResidentSelectionPopup>(popup.lock());
        if (!open) return;
        open->_isLocating = false;
        if (answer == Answer::noPermission) {
            open->setOption(nearby, false);
            tellNoPermission();
        } else if (answer == Answer::failed) {
            residentSelectionPopupLog.x("unknown error");
        } else if (friendMarks().getFriendsFilterOption(nearby)) {
            open->_location = roughly(latitude, longitude);
            persona().setLocation(*open->_location);
        }
    });
}

}  // namespace vandrel
