#include "atelier/ui/LayoutSkeleton.h"
#include "atelier/ui/ScreenCollection.h"
#include "support/source.h"

#include <gtest/gtest.h>

using namespace atelier;

TEST(Screens, EveryLayoutCanBeBaked) {
    const ScreenCollection screens(test::source("art/ui"));
    EXPECT_GT(screens.files().size(), 100u);
    for (const auto& file : screens.files()) {
        EXPECT_NO_THROW((void)buildSkeleton(screens.read(file)).skeleton.toJson()) << file;
    }
}

// Phones show popups one and a half times as large: 853 units fill their height. Those that grow with the
// screen's width have 2048 units of it, and 921 from top to bottom on the longest phones.
TEST(Screens, PopupsFitAPhone) {
    const ScreenCollection screens(test::source("art/ui"));
    for (const auto& file : screens.files()) {
        const Layout layout = screens.read(file);
        const bool isShownSmaller = layout.bundleName.ends_with("manage_club.json");
        if (!layout.bundleName.starts_with("ui/popups/") || isShownSmaller) continue;
        const bool growsWithWidth = layout.pixels == 1136.0 / 2048;
        for (const LayoutItem& item : layout.items) {
            if (!item.recipe.starts_with("window")) continue;
            EXPECT_LE(std::abs(item.place.y) + item.height / 2, growsWithWidth ? 460 : 427)
                << layout.bundleName;
            EXPECT_LE(item.width, growsWithWidth ? 2048 : 1500) << layout.bundleName;
        }
    }
}
