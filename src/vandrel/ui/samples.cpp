#include "vandrel/ui/samples.h"

#include "vandrel/ui/notifications/BannerNotification.h"
#include "vandrel/ui/notifications/SpinnerNotification.h"
#include "vandrel/ui/popups/Popup.h"
#include "vandrel/ui/popups/PurchaseNoticePopup.h"

#include <algorithm>

namespace vandrel {
namespace {

void openMessage() {
    Popup::open({.title = "Sell?",
                 .text = "The house will be gone for good.",
                 .buttons = {{.title = "No", .skin = Popup::Style::red}, {.title = "Yes"}}});
}

void openQuestBanner() {
    BannerNotification::questCompleted("First steps", "ui/icons/powerups/powerup_funx2.png")->queue();
}

void openSpinner() {
    const auto spinner = std::make_shared<SpinnerNotification>(60);
    spinner->enableTint(true);
    spinner->queue();
}

}  // namespace

std::span<const Sample> samples() {
    // clang-format off
    static const Sample all[] = {
        {"message", openMessage},
        {"purchase-notice", [] { Screen::open<PurchaseNoticePopup>(); }},
        {"quest-banner", openQuestBanner},
        {"spinner", openSpinner},
    };
    // clang-format on
    return all;
}

const Sample* findSample(std::string_view name) {
    const auto found = std::ranges::find(samples(), name, &Sample::name);
    return found == samples().end() ? nullptr : &*found;
}

}  // namespace vandrel
