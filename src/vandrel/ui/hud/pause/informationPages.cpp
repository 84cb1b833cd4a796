#include "vandrel/ui/hud/pause/informationPages.h"

#include "pelk/Platform.h"
#include "quarlo/localization/Localization.h"
#include "vandrel/ui/base/Screen.h"
#include "vandrel/ui/hud/pause/underline.h"

#include <string>
#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;

constexpr pelk::Color UNDERLINE_COLOR_PRIVACY{103 / 255.f, 100 / 255.f, 95 / 255.f, 1};

void openLink(const std::string& address) {
    pelk::Browser& browser = *pelk::platform().outside.browser;
    if (!address.empty() && browser.canOpen(address)) (void)browser.open(address);
}

/// A tap anywhere closes it.
class CreditsPage : public Screen {
public:
    CreditsPage()
        : Screen({.name = "",
                  .stack = Stack::windows,
                  .backdrop = Backdrop::big,
                  .openSound = "",
                  .closeSound = "",
                  .children = {popupPanel(
                      {.file = "ui/popups/popup_credits.json",
                       .strings =
                           {{"POPUP_QUEST_COMPLETED_TITLE", tr("POPUP_QUEST_COMPLETED_TITLE", "Credits")},
                            {"PUBLISHED_BY", tr("CREDITS_PUBLISHED_BY", "Published by the Town Council")},
                            {"DEVELOPED_BY", tr("CREDITS_DEVELPED_BY", "Developed by the parade committee")},
                            {"MADE_WITH_PELK_TEXT", tr("CREDITS_MADE_WITH_PELK",
                                                       "Made with PELK, tea and far too much confetti.\nPELK "
                                                       "© 2026 its makers. All rights reserved.")},
                            {"COPYRIGHT", copyrightNotice()}},
                       .offsets = {{"MADE_WITH_PELK_TEXT", {0, 50}}, {"COPYRIGHT", {0, 20}}},
                       .textboxscale = {{"MADE_WITH_PELK_TEXT", {3, 3}}, {"COPYRIGHT", {0.58, 3}}}},
                      "credits")}}) {
        view().setId("credits_popup");
        onTap(wholeSkeleton, [this] { hide(); });
    }
};

std::pair<const std::string, LocalizedString> text(const char* slot, const char* english) {
    return {slot, tr(std::string("SHORT_PP_") + slot, english)};
}

/// Is there at once.
UIDescription standing(UIDescription panel) {
    panel.comesAndGoes = false;
    return panel;
}

class PrivacyPage : public Screen {
public:
    PrivacyPage()
        : Screen({.name = "",
                  .stack = Stack::windows,
                  .backdrop = Backdrop::big,
                  .openSound = "",
                  .closeSound = "",
                  .children = {
                      standing(popupPanel(
                          {.file = "ui/popups/popup_privacy_policy.json",
                           .animations = {{"hide", "fade"}},
                           .strings =
                               {text("POPUP_TITLE", "Privacy in Short"),
                                text("FULL_MOBILE_PRIVACY_POLICY", "Read the full privacy policy"),
                                text("LAST_UPDATED_DATE_TIME", "Last updated: 1 December 2026"),
                                text("WHAT_INFORMATION_MAY_BE_COLLECTED", "What we may know"),
                                text("EMAIL_ADDRESS_N_CREDIT_CARD_N_SOCIAL_MEDIA_ETC",
                                     "Name, also in social networks\nHim, her or their\nNearest city\nWhat "
                                     "you write to others\nKind of device, how you play"),
                                text("WITH_WHOM_IT_IS_SHARED", "Who else sees it"),
                                text("INTERNAL_OPERATIONS_SERVICE_PROVIDERS", "Friends and game services"),
                                text("WHY_ITS_COLLECTED", "What it is for"),
                                text("ANALYTICS_N_INTERNAL_OPERATIONS_N_INAPP_ETC",
                                     "Saving your city\nFinding friends\nPurchases\nMaking the game better"),
                                text("CONTACT_US", "Contact us"),
                                text("EMAIL_N_MAILING_ADDRESS_N_BRINDOR_INC_ETC",
                                     "privacy@vandrel.example\n1 Parade Street, Vandrel\n+00 0000 2026")},
                           .offsets = {{"EMAIL_ADDRESS_N_CREDIT_CARD_N_SOCIAL_MEDIA_ETC", {0, 120}},
                                       {"ANALYTICS_N_INTERNAL_OPERATIONS_N_INAPP_ETC", {0, 120}},
                                       {"EMAIL_N_MAILING_ADDRESS_N_BRINDOR_INC_ETC", {0, 120}},
                                       {"WITH_WHOM_IT_IS_SHARED", {0, 50}},
                                       {"INTERNAL_OPERATIONS_SERVICE_PROVIDERS", {0, 50}}},
                           .textboxscale = {{"WHAT_INFORMATION_MAY_BE_COLLECTED", {1.5, 1}},
                                            {"EMAIL_ADDRESS_N_CREDIT_CARD_N_SOCIAL_MEDIA_ETC", {0.6, 5}},
                                            {"ANALYTICS_N_INTERNAL_OPERATIONS_N_INAPP_ETC", {0.6, 5}},
                                            {"EMAIL_N_MAILING_ADDRESS_N_BRINDOR_INC_ETC", {0.6, 5}}},

                           .highlighting = {closeButton(),
                                            {.tappable = {"clickable_full_mobile_privacy_policy"},
                                             .sound = {"click"}}}},
                          "privacy_policy")),
                      underline("full_privacy_underline", UNDERLINE_COLOR_PRIVACY)}}) {
        view().setId("privacy_popup");
        panel().initDefaultHide();
        onTap("clickable_full_mobile_privacy_policy",
              [] { openLink(trPlain("PRIVATE_POLICY_LINK", "https://vandrel.example/privacy")); });
    }
    void show(std::shared_ptr<pelk::Layer> layer = nullptr) override {
        Screen::show(std::move(layer));
        adjustUnderlinePosition(*view().getElementById("full_privacy_underline"), panel(),
                                "FULL_MOBILE_PRIVACY_POLICY", {0, -320});
    }
};

}  // namespace

LocalizedString copyrightNotice() {
    return tr("COPYRIGHT_TEXT", "© 2026 The Town Council. Vandrel is a trademark of the Town Council.");
}

void openCredits() { Screen::open<CreditsPage>(); }
void openPrivacySummary() { Screen::open<PrivacyPage>(); }
void openTermsOfService() { openLink(trPlain("TERMS_OF_SERVICE_LINK", "https://vandrel.example/terms")); }

}  // namespace vandrel
