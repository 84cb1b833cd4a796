#include "vandrel/ui/hud/pause/informationPages.h"

#include "pelk/Platform.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/ui/UIController.h"
#include "vandrel/ui/hud/pause/underline.h"
#include "vandrel/ui/pressable.h"

#include <string>
#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

const char* const kMethod = "popups";

UIDescription page(UIDescription panel) {
    panel.position = {center, center};
    panel.depth = 200;
    panel.method = kMethod;
    return {.size = renderService().getWindowSize(),
            .children = {{.id = "bg_popup",
                          .position = {center, center},
                          .depth = 200,
                          .blur = true,
                          .method = kMethod,
                          .rig = rig({.file = "ui/popups/popup_background_mask.json",
                                      .skin = "big",
                                      .animations = {{"idle", "animation"}}})},
                         std::move(panel)}};
}

/// Puts it over the settings, which come back when it closes.
std::shared_ptr<Rig> push(const std::shared_ptr<UIElement>& view, const char* panelId) {
    const auto panel = view->getElementById<Rig>(panelId);
    panel->initDefaultShow();
    panel->initDefaultHide();
    uiController().getWindowController().push(view);
    return panel;
}
auto closing(const std::shared_ptr<UIElement>& view) {
    return [open = std::weak_ptr(view)] {
        if (const auto view = open.lock()) uiController().getWindowController().remove(*view);
    };
}

void openLink(const std::string& address) {
    pelk::Browser& browser = *pelk::platform().outside.browser;
    if (!address.empty() && browser.canOpen(address)) (void)browser.open(address);
}

}  // namespace

void openCredits() {
    const auto view = UIFactory().createUI(page(
        {.id = "credits",
         .rig = rig(
             {.file = "ui/popups/popup_credits.json",
              .animations = {{"show", "appear"}, {"idle", "animation"}, {"hide", "hide"}},
              .strings = {{"POPUP_QUEST_COMPLETED_TITLE", tr("POPUP_QUEST_COMPLETED_TITLE", "Credits")},
                          {"PUBLISHED_BY", tr("CREDITS_PUBLISHED_BY", "Published by the Town Council")},
                          {"DEVELOPED_BY", tr("CREDITS_DEVELPED_BY", "Developed by the parade committee")},
                          {"MADE_WITH_PELK_TEXT",
                           tr("CREDITS_MADE_WITH_PELK", "Made with PELK, tea and far too much confetti.")},
                          {"COPYRIGHT",
                           tr("COPYRIGHT_TEXT", "© 2026 The Town Council. All rights reserved.")}},
              .offsets = {{"MADE_WITH_PELK_TEXT", {0, 50}}, {"COPYRIGHT", {0, 20}}},
              .textboxscale = {{"MADE_WITH_PELK_TEXT", {3, 3}}, {"COPYRIGHT", {0.58, 3}}}})}));
    push(view, "credits")->onTap(kWholeSkeleton, closing(view));
}

void openPrivacySummary() {
    const auto text = [](const char* slot, const char* english) {
        return std::pair(std::string(slot), tr(std::string("SHORT_PP_") + slot, english));
    };
    UIDescription description = page(
        {.id = "privacy_policy",
         .rig = rig(
             {.file = "ui/popups/popup_privacy_policy.json",
              .animations = {{"show", "appear"}, {"idle", "animation"}, {"hide", "fade"}},
              .strings =
                  {text("POPUP_TITLE", "Privacy in Short"),
                   text("FULL_MOBILE_PRIVACY_POLICY", "Read the full privacy policy"),
                   text("LAST_UPDATED_DATE_TIME", "Last updated: 1 December 2026"),
                   text("WHAT_INFORMATION_MAY_BE_COLLECTED", "What we may know"),
                   text("EMAIL_ADDRESS_N_CREDIT_CARD_N_SOCIAL_MEDIA_ETC",
                        "Name in the game\nSocial network name\nNearest city\nKind of device\nHow you play"),
                   text("WITH_WHOM_IT_IS_SHARED", "Who else sees it"),
                   text("INTERNAL_OPERATIONS_SERVICE_PROVIDERS",
                        "Your friends, and services that run the game"),
                   text("WHY_ITS_COLLECTED", "What it is for"),
                   text("ANALYTICS_N_INTERNAL_OPERATIONS_N_INAPP_ETC",
                        "Saving your city\nFinding friends\nPurchases\nMaking the game better"),
                   text("CONTACT_US", "Contact us"),
                   text("EMAIL_N_MAILING_ADDRESS_N_BRINDOR_INC_ETC",
                        "The Town Council\nSee the full policy")},
              .offsets = {{"EMAIL_ADDRESS_N_CREDIT_CARD_N_SOCIAL_MEDIA_ETC", {0, 120}},
                          {"ANALYTICS_N_INTERNAL_OPERATIONS_N_INAPP_ETC", {0, 120}},
                          {"EMAIL_N_MAILING_ADDRESS_N_BRINDOR_INC_ETC", {0, 120}},
                          {"WITH_WHOM_IT_IS_SHARED", {0, 50}},
                          {"INTERNAL_OPERATIONS_SERVICE_PROVIDERS", {0, 50}}},
              .textboxscale = {{"WHAT_INFORMATION_MAY_BE_COLLECTED", {1.5, 1}},
                               {"EMAIL_ADDRESS_N_CREDIT_CARD_N_SOCIAL_MEDIA_ETC", {0.6, 5}},
                               {"ANALYTICS_N_INTERNAL_OPERATIONS_N_INAPP_ETC", {0.6, 5}},
                               {"EMAIL_N_MAILING_ADDRESS_N_BRINDOR_INC_ETC", {0.6, 5}}},
              .highlighting = {
                  pressable("cancel", {"cancel_icon"}),
                  {.tappable = {"clickable_full_mobile_privacy_policy"}, .sound = {"click"}}}})});
    description.children.push_back(
        underline("full_privacy_underline", {103 / 255.f, 100 / 255.f, 95 / 255.f, 1}));
    const auto view = UIFactory().createUI(description);
    const auto panel = push(view, "privacy_policy");
    panel->onTap("cancel", closing(view));
    panel->onTap("clickable_full_mobile_privacy_policy",
                 [] { openLink(trPlain("PRIVATE_POLICY_LINK", "")); });
    placeUnderline(*view->getElementById("full_privacy_underline"), *panel, "FULL_MOBILE_PRIVACY_POLICY",
                   {0, -320});
}

void openTermsOfService() { openLink(trPlain("TERMS_OF_SERVICE_LINK", "")); }

}  // namespace vandrel
