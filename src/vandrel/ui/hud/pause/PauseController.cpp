#include "vandrel/ui/hud/pause/PauseController.h"

#include "pelk/Platform.h"
#include "quarlo/achievements/AchievementService.h"
#include "quarlo/audio/AudioService.h"
#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/login/Credentials.h"
#include "vandrel/game/player/Settings.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/save/SyncController.h"
#include "vandrel/ui/base/networks.h"
#include "vandrel/ui/base/pressable.h"
#include "vandrel/ui/hud/pause/RedeemController.h"
#include "vandrel/ui/hud/pause/informationPages.h"
#include "vandrel/ui/hud/pause/underline.h"

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;
using pelk::SocialNetwork;

UIDescription switchLayout(const char* id, const char* tag, const LocalizedString& label, double x) {
    const std::string slot = std::string("settings_") + id;
    return {.id = id,
            .position = {center, center},
            .depth = 300,
            .offset = {x, 214},
            .method = popupMethod,
            .rig = rig({.file = "ui/popups/popup_" + slot + ".json",
                        .animations = {{"idle", "idle"}},
                        .strings = {{tag, label}},
                        .highlighting = {pressableArea(slot, {slot + "_additive"})}})};
}

bool isUnlocked() { return achievementService().isQuestCompleted(tables().quests.storeUnlockFtueId); }
bool canRedeem() { return tables().services.redeemCodesEnabled; }
bool hasGoogle() { return pelk::platform().outside.social->available(SocialNetwork::googlePlay); }

/// Empty until the first login, at which the server tells the code.
LocalizedString userCode() {
    const std::string& code = credentials().getUserCode();
    return code.empty() ? LocalizedString("")
                        : format(tr("SETTINGS_USER_ID", "User ID: ${userid}"), {{"userid", code}});
}

/// Lights up under the finger, and stays as large as it is.
RigHighlight link(const char* area, const char* glow) {
    return {.tappable = {area}, .highlight = {glow}, .sound = {"click"}};
}

RigSettings buttons() {
    RigSettings settings{
        .file = "ui/popups/popup_settings.json",
        .animations = {{"show", "appear"}, {"idle", "idle"}, {"hide", "hide"}},
        .strings = {{"POPUP_SETTINGS_TITLE", tr("SETTINGS_TITLE", "Settings")},
                    {"USER_ID", userCode()},
                    {"LOG_IN_TO_FACEBOOK_LOG_OUT_OF_FACEBOOK",
                     isLoggedIn(SocialNetwork::facebook) ? tr("LOGOUT_FROM_FACEBOOK", "Logout from Facebook")
                                                         : tr("LOGIN_WITH_FACEBOOK", "Login with Facebook")},
                    {"BTN_REDEEM_CODE", tr("REDEEM_CODE", "Redeem")},
                    {"BTN_GOOGLE", tr("GOOGLE_PLAY", "Google Play")},
                    {"BTN_CREDITS", tr("CREDITS", "Credits")},
                    {"BTN_leaderboards", tr("SETTINGS_LEADERBOARDS", "Leaderboards")},
                    {"TERMS_OF_SERVICE", tr("TERMS_OF_SERVICE", "Terms of Service")},
                    {"PRIVACY_POLICY", tr("PRIVATE_POLICY", "Privacy Policy")},
                    {"COPYRIGHT", copyrightNotice()},
                    {"CONNECT_TO_FACEBOOK", ""},
                    {"POPUP_TXT", ""}},
        .fonts = {{"LOG_IN_TO_FACEBOOK_LOG_OUT_OF_FACEBOOK", "helvetica"}},
        .offsets = {{"COPYRIGHT", {0, 21}}},
        .textboxscale = {{"USER_ID", {4, 1}},
                         {"COPYRIGHT", {2.3, 3}},
                         {"TERMS_OF_SERVICE", {3, 1}},
                         {"PRIVACY_POLICY", {3, 1}}},
        .highlighting = {
            pressable("settings_cancel", {"settings_cancel_icon"}), pressable("redeem_code"),
            pressableArea("facebook", {"facebook_official", "facebook_button", "facebook_additive"}),
            pressableArea("google_clickable", {"google_graphic", "google_icon", "google_additive"}),
            pressableArea("leaderboards_clickable_area",
                          {"button_graphic", "icon_leaderboards", "leaderboards_additive"}),
            pressable("credits"), link("privacy_policy_clickable", "privacy_policy_additive"),
            link("terms_of_service_clickable", "terms_of_service_additive")}};
    // These two click once the finger is lifted.
    for (RigHighlight& button : settings.highlighting) {
        const std::string& slot = button.tappable.front();
        if (slot == "credits" || slot == "leaderboards_clickable_area") button.sound.clear();
    }

    const auto leaveOut = [&settings](const char* label, const char* button,
                                      std::initializer_list<const char*> slots) {
        settings.strings[label] = "";
        std::erase_if(settings.highlighting,
                      [&](const auto& group) { return group.tappable.front() == button; });
        for (const char* slot : slots) settings.attachmentOverride[slot] = "";
    };
    if (!canRedeem())
        leaveOut("BTN_REDEEM_CODE", "redeem_code", {"button_green", "redeem_code", "redeem_code_additive"});
    if (!hasGoogle())
        leaveOut("BTN_GOOGLE", "google_clickable", {"google_graphic", "google_icon", "google_additive"});
    if (!isUnlocked()) {
        leaveOut("BTN_CREDITS", "credits", {"credits", "button_green2", "credits_additive"});
        leaveOut("BTN_leaderboards", "leaderboards_clickable_area",
                 {"button_graphic", "icon_leaderboards", "leaderboards_additive"});
    }
    return settings;
}

constexpr pelk::Color UNDERLINE_COLOR_MAIN{136 / 255.f, 179 / 255.f, 217 / 255.f, 1};

void setSwitch(Rig& element, bool isOn) { element.setSkin(isOn ? "checkbox_on" : "checkbox_off"); }

}  // namespace

PauseController::PauseController()
    : Screen(
          {.name = "Pause Popup",
           .stack = Stack::windows,
           .backdrop = Backdrop::small,
           .children = {popupPanel(buttons(), "settings"), underline("left_underline", UNDERLINE_COLOR_MAIN),
                        underline("right_underline", UNDERLINE_COLOR_MAIN),
                        switchLayout("music", "MUSIC", tr("SETTINGS_MUSIC", "Music"), -230),
                        switchLayout("sound", "SOUND", tr("SETTINGS_SOUND", "Sound"), 230)}}) {
    view().setId("settings_menu");
    bindButtons();
    bindSwitches();
}

void PauseController::show(std::shared_ptr<pelk::Layer> layer) {
    Screen::show(std::move(layer));
    events().fire(EVENTS::OpenedMenu);
    adjustUnderlinePosition(*view().getElementById("left_underline"), panel(), "TERMS_OF_SERVICE",
                            {-130, -300});
    adjustUnderlinePosition(*view().getElementById("right_underline"), panel(), "PRIVACY_POLICY", {10, -300},
                            Underline::fromBase);
    events().addEventHandler(*this, {SocialLogin::name, SocialLogout::name, LeavingCity::name});
}

void PauseController::hide() {
    events().removeEventHandler(*this);
    events().fire(EVENTS::ClosedMenu);
    Screen::hide();
    getSyncController().save();
}

void PauseController::bindButtons() {
    onTap("settings_cancel", [this] { hide(); });
    onTap("redeem_code", [] {
        if (canRedeem()) Screen::open<RedeemController>();
    });
    onTap("facebook", [] {
        isLoggedIn(SocialNetwork::facebook) ? logOut(SocialNetwork::facebook)
                                            : logIn(SocialNetwork::facebook);
    });
    onTap("google_clickable", [] {
        if (!isLoggedIn(SocialNetwork::googlePlay)) return logIn(SocialNetwork::googlePlay);
        pelk::platform().outside.social->showAchievements(SocialNetwork::googlePlay);
    });
    onTap("leaderboards_clickable_area", [] {
        if (!isUnlocked()) return;
        audioService().playSound("click");
        showLeaderboard();
    });
    onTap("credits", [] {
        if (!isUnlocked()) return;
        audioService().playSound("click");
        openCredits();
    });
    onTap("privacy_policy_clickable", openPrivacySummary);
    onTap("terms_of_service_clickable", openTermsOfService);
}

void PauseController::bindSwitches() {
    const auto music = view().getElementById<Rig>("music"), sound = view().getElementById<Rig>("sound");
    setSwitch(*music, playerSettings().isMusicEnabled());
    setSwitch(*sound, playerSettings().isSoundEnabled());
    music->onTap("settings_music", [&element = *music] {
        Settings& settings = playerSettings();
        settings.enableMusic(!settings.isMusicEnabled());
        setSwitch(element, settings.isMusicEnabled());
    });
    sound->onTap("settings_sound", [&element = *sound] {
        Settings& settings = playerSettings();
        settings.enableSound(!settings.isSoundEnabled());
        setSwitch(element, settings.isSoundEnabled());
    });
}

void PauseController::handleEvent(const Event& event) {
    hide();
    if (event != LeavingCity::name) Screen::open<PauseController>();
}

}  // namespace vandrel
