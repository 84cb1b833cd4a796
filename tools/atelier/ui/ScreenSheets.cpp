#include "atelier/ui/ScreenSheets.h"

namespace atelier {

namespace {

constexpr double width = 1136, height = 640;

struct Part {
    std::string file;  // its place in the bundle, without the ending
    Point corner;      // where the game anchors it: shares of the screen
    std::string animation, skin = "default";
    Point shift{0, 0};  // units, y down
    Point stretch{1, 1};
};

// The game enlarges the magazine with the screen's width.
constexpr Point magazineStretch{1.065, 1.065};

struct ScreenPlan {
    std::string name;
    std::vector<Part> parts;
};

const std::vector<ScreenPlan>& plans() {
    static const std::vector<ScreenPlan> all{
        {"screen city",
         {{"ui/main_screen/resources", {0, 0}, "everything_visible"},
          {"ui/main_screen/resources_coin_icon", {0, 0}, "idle"},
          {"ui/main_screen/user", {1, 0}, "idle"},
          {"ui/main_screen/main_buttons", {0, 1}, "idle_quest_completed"},
          {"ui/main_screen/magazine_button", {0, 1}, "idle"},
          {"ui/main_screen/friends", {1, 1}, "new_messages", "new_messages"},
          {"ui/ftue/ftue_popup_nw", {0, 0}, "idle", "default", {300, 120}},
          {"ui/ftue/ftue_button_nw", {0, 0}, "idle", "green", {300, 120}},
          {"ui/ftue/ftue_arrow_s", {0, 1}, "idle", "default", {148, -398}}}},
        {"screen parade",
         {{"ui/main_screen/snake_pause", {0, 0}, "idle"},
          {"ui/main_screen/snake_time", {0.5, 0}, "idle"},
          {"ui/main_screen/snake_spread_fun", {1, 0}, "idle"},
          {"ui/main_screen/snake_parade_mission_hud", {1, 0}, "idle"},
          {"ui/main_screen/snake_power_up_info", {1, 0}, "idle", "fun", {-25, 30}},
          {"ui/main_screen/snake_power_up_info", {1, 0}, "idle", "red", {-25, 65}}}},
        {"screen message",
         {{"ui/popups/popup", {0.5, 0.5}, "animation"},
          {"ui/popups/button", {0.5, 0.5}, "animation", "red", {-190, 150}},
          {"ui/popups/button", {0.5, 0.5}, "animation", "green", {190, 150}}}},
        {"screen magazine",
         {{"ui/magazine/magazine_bg", {0.5, 0.5}, "idle", "default", {0, 0}, magazineStretch},
          {"ui/magazine/magazine_left", {0.5, 0.5}, "page_03", "default", {0, 0}, magazineStretch},
          {"ui/magazine/magazine_right", {0.5, 0.5}, "idle", "default", {0, 0}, magazineStretch},
          {"ui/magazine/magazine_right_stars", {0.5, 0.5}, "page_02", "stars_2_far", {0, 0}, magazineStretch},
          {"ui/magazine/magazine_start_button", {0.5, 0.5}, "idle", "default", {0, 0}, magazineStretch},
          {"ui/magazine/magazine_cancel_button", {0.5, 0.5}, "idle", "default", {0, 0}, magazineStretch},
          {"ui/magazine/magazine_bg_string", {0.5, 1}, "idle"}}},
    };
    return all;
}

struct PlacedView {
    SkeletonView view;
    Part part;
    double pixels;
};

Sheet sheetOf(const ScreenPlan& plan, const ScreenCollection& screens, const ViewLayout& viewLayout) {
    std::vector<PlacedView> views;
    for (const Part& part : plan.parts) {
        for (const auto& file : screens.files()) {
            if (screens.bundleNameOf(file) != part.file + ".json") continue;
            const Layout layout = screens.read(file);
            views.push_back({viewLayout(layout, part.skin), part, layout.pixels});
        }
    }
    return {
        plan.name, width, height, [views](Pen& pen) {
            pen.rect(0, 0, width, height).fill(grass);
            for (const auto& [view, part, pixels] : views) {
                const Point at = Point{part.corner.x * width, part.corner.y * height} + part.shift * pixels;
                pen.at(at.x, at.y, pixels, 0, [&] {
                    pen.scaled(part.stretch.x, part.stretch.y, [&] {
                        view.draw(pen, part.animation, part.skin, view.length(part.animation));
                    });
                });
            }
        }};
}

}  // namespace

std::vector<Sheet> screenSheets(const ScreenCollection& screens, const ViewLayout& viewLayout) {
    std::vector<Sheet> sheets;
    for (const ScreenPlan& plan : plans()) sheets.push_back(sheetOf(plan, screens, viewLayout));
    return sheets;
}

}  // namespace atelier
