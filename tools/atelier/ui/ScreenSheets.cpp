/*
 * Rebuilds whole game screens from tables of parts and shows each as a sheet, followed by one
 * sheet with all of them. A plan names its parts by bundle name; placed() matches these to the
 * layout files and turns them into views with a scale, and sheetOf() paints the views in the order
 * of the table, so later parts cover earlier ones. Layouts are read while the sheets are being
 * made, not while they are drawn.
 */
#include "atelier/ui/ScreenSheets.h"

#include <cmath>
#include <optional>

namespace atelier {

namespace {

constexpr double width = 1136, height = 640;

// One skeleton on a screen. The corner is a share of the screen and stays put whatever the zoom,
// while the shift is in the layout's units and grows with it.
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
    // Multiplies the scale of each part's own layout, and so the distances between the parts too.
    // The friends' strip is left out of it.
    double zoom = 1;
    bool hasFriends = false;  // their strip lies along the lower edge
};

// Phones show popups larger.
constexpr double onPhones = 1.5;

using Parts = std::vector<Part>;

// Takes the left side by value, so a chain of sums keeps adding to a copy and the tables' order is
// kept from left to right.
Parts operator+(Parts parts, const Parts& more) {
    parts.insert(parts.end(), more.begin(), more.end());
    return parts;
}

// The same thing in rows, from the first place on; places and steps are units with y up, as in the layouts.
Parts grid(const Part& part, int count, int columns, Point first, Point step, Point stretch = {1, 1}) {
    Parts parts;
    for (int i = 0; i < count; ++i) {
        parts.push_back(part);
        // The first place changes its sign because shifts count y down, whereas step.y is added as
        // it is, so a positive step moves the next row down. With first {-508, 112}, step {254,
        // 194} and 5 columns, number 6 is in column 1 of row 1: x = -508 + 254 = -254, y = -112 +
        // 194 = 82.
        parts.back().shift = {first.x + step.x * (i % columns), -first.y + step.y * (i / columns)};
        parts.back().stretch = stretch;
    }
    return parts;
}

const std::vector<ScreenPlan>& plans() {
    // Shifts written here are used directly, with y down: the message's buttons at y 150 lie below
    // the middle, and the arrow at y -398 lies above the lower edge. The order is the painting
    // order, so a background must come before what lies on it. A misspelt file name gives no
    // error, the part is just absent from the sheet.
    static const std::vector<ScreenPlan> all{
        {"screen city",
         {{"ui/main_screen/resources", {0, 0}, "everything_visible"},
          {"ui/main_screen/resources_coin_icon", {0, 0}, "idle"},
          {"ui/main_screen/user", {1, 0}, "idle"},
          {"ui/main_screen/main_buttons", {0, 1}, "idle_quest_completed"},
          {"ui/main_screen/magazine_button", {0, 1}, "idle"},
          {"ui/main_screen/friends", {1, 1}, "new_messages", "new_messages"},
          {"ui/ftue/ftue_arrow_s", {0, 1}, "idle", "default", {148, -398}}}},
        {"screen helper",
         {{"ui/main_screen/resources", {0, 0}, "everything_visible"},
          {"ui/main_screen/main_buttons", {0, 1}, "idle_quest_completed"},
          {"ui/main_screen/friends", {1, 1}, "new_messages", "new_messages"},
          {"ui/ftue/ftue_popup_nw", {0, 0}, "idle"},
          {"ui/ftue/ftue_button_nw", {0, 0}, "idle", "green"},
          {"ui/ftue/ftue_popup_se", {1, 1}, "idle", "cheering"},
          {"ui/ftue/ftue_button_se", {1, 1}, "idle", "green"}}},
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

const Parts& friendStrip() {
    static const std::string item = "ui/friends/chat/chat_friend_list_item";
    // All of it hangs from the lower right corner, hence the negative x: two places to add a
    // friend from -1942, two clubs from -1627, then eight friends from -1304 to -1304 + 7 * 160 =
    // -184. The y of 112 becomes a shift of -112, up from the edge.
    static const Parts parts = grid({item, {1, 1}, "add_friend"}, 2, 2, {-1942, 112}, {160, 0}) +
                               grid({item, {1, 1}, "club_idle"}, 2, 2, {-1627, 112}, {150, 0}) +
                               grid({item, {1, 1}, "idle"}, 8, 8, {-1304, 112}, {160, 0}) +
                               Parts{{"ui/friends/chat/chat_cancel", {1, 1}, "idle"}};
    return parts;
}

const std::vector<ScreenPlan>& peoplePlans() {
    // These must stand before the table, whose first use of them is at its own initialisation.
    static const Point middle{0.5, 0.5}, below{0.5, 1}, corner{0, 1};
    static const std::string chat = "ui/friends/chat/", popups = "ui/popups/";
    // Some grids lay a single part over a place that an earlier grid has filled, to show one of
    // them in another state. In the daily rewards, ten tabs start at {-508, -82}; the gems at {0,
    // -276} cover the third tab of their second row and the claimable ones cover the first tab of
    // their first row. Moving a grid means moving such a part with it. In the chats, the two kinds
    // of message start 110 apart and both step by 220, so they alternate.
    static const std::vector<ScreenPlan> all{
        {"screen chat",
         Parts{{chat + "chat_window", below, "animation", "chat_1_line"},
               {chat + "chat_convo_starter_title", below, "animation", "default", {1063, -982}}} +
             grid({chat + "chat_text_box", below, "animation", "friends_message"}, 4, 1, {0, 1195},
                  {0, 220}) +
             grid({chat + "chat_text_box", below, "animation", "your_message"}, 4, 1, {0, 1085}, {0, 220}) +
             grid({chat + "chat_convo_starter_item", below, "animation"}, 3, 1, {1063, 888}, {0, 130}),
         1, true},
        {"screen clubs",
         Parts{{chat + "club_list_window", corner, "animation"},
               {chat + "club_list_friend_header", corner, "animation", "default", {10, -1270}}} +
             grid({chat + "club_list_item_club", corner, "animation"}, 6, 1, {10, 1179}, {0, 140}),
         1, true},
        {"screen club chat",
         Parts{{chat + "club_chat_window", below, "animation", "chat_1_line"}} +
             grid({chat + "club_chat_text_box", below, "animation", "friends_message"}, 4, 1, {-10, 1181},
                  {0, 220}) +
             grid({chat + "club_chat_text_box", below, "animation", "your_message"}, 4, 1, {-10, 1071},
                  {0, 220}),
         1, true},
        {"screen founding name", {{popups + "popup_create_a_club_step_1", middle, "idle"}}, onPhones},
        {"screen founding billboard",
         Parts{{popups + "popup_create_a_club_step_2", middle, "idle"}} +
             grid({popups + "popup_character_creation_tab", middle, "idle", "inactive"}, 3, 1, {-524, 160},
                  {0, 80}) +
             grid({popups + "user_mood_icon", middle, "idle", "inactive"}, 5, 2, {410, 168}, {152, 150}),
         onPhones},
        {"screen founding friends",
         Parts{{popups + "popup_create_a_club_step_3", middle, "idle", "checkbox_off"}} +
             grid({popups + "popup_create_a_club_step_3_friend_item", middle, "animation", "checkbox_on"}, 6,
                  2, {-280, 146}, {560, 95}),
         onPhones},
        {"screen club management",
         {{popups + "popup_club_manage_club", middle, "idle", "default", {0, -100}, {0.8, 0.8}}},
         onPhones,
         true},
        {"screen daily rewards",
         Parts{{popups + "popup_daily_rewards", middle, "idle"}} +
             grid({popups + "popup_daily_rewards_tab", middle, "idle", "previously_claimed_coins"}, 5, 5,
                  {-508, 112}, {254, 194}) +
             grid({popups + "popup_daily_rewards_tab", middle, "idle", "inactive_coins"}, 10, 5, {-508, -82},
                  {254, 194}) +
             grid({popups + "popup_daily_rewards_tab", middle, "idle", "inactive_gems"}, 1, 1, {0, -276},
                  {254, 194}) +
             grid({popups + "popup_daily_rewards_tab", middle, "idle", "claim_gems"}, 1, 1, {-508, -82},
                  {0, 0}),
         onPhones},
        {"screen mood",
         Parts{{popups + "popup_mood_selection", middle, "animation"}} +
             grid({popups + "user_mood_icon", middle, "idle", "inactive"}, 24, 8, {-532, 154}, {152, 114},
                  {0.84, 0.84}) +
             grid({popups + "user_mood_icon", middle, "idle", "active"}, 1, 1, {-380, 40}, {0, 0},
                  {0.84, 0.84}),
         onPhones},
        {"screen character",
         Parts{{popups + "popup_character_creation", middle, "switch_to_tab_1"}} +
             grid({popups + "popup_character_creation_tab", middle, "idle", "inactive"}, 4, 1, {-480, 38},
                  {0, 74}) +
             grid({popups + "popup_character_creation_icon", middle, "inactive_coins"}, 12, 4, {187, 194},
                  {138, 138}) +
             grid({popups + "popup_character_creation_buy_clothes_button", middle, "idle", "coins"}, 1, 1,
                  {325, -82}, {0, 0}) +
             grid({popups + "popup_character_creation_colour_button", middle, "idle"}, 10, 8, {156, -248},
                  {68, 66}),
         onPhones},
        {"screen name and gender",
         Parts{{popups + "popup_name_gender", middle, "idle"}} +
             grid({popups + "popup_name_gender_item", middle, "idle", "checkbox_off"}, 3, 3, {-310, -142},
                  {310, 0}) +
             grid({popups + "popup_name_gender_item", middle, "idle", "checkbox_on"}, 1, 1, {0, -142},
                  {0, 0}),
         onPhones},
        {"screen resident",
         Parts{{popups + "popup_invite_resident", middle, "animation"}} +
             grid({popups + "popup_invite_resident_item", middle, "animation"}, 3, 3, {-496, -24}, {306, 0}) +
             grid({popups + "popup_invite_resident_search_option", middle, "idle", "checkbox_on"}, 4, 1,
                  {490, 112}, {0, 80}),
         onPhones},
        {"screen quiz", {{popups + "popup_invite_resident_quiz", middle, "animation"}}, onPhones},
        {"screen quiz invited", {{popups + "popup_invited_quiz", middle, "animation"}}, onPhones},
        {"screen quiz result", {{popups + "popup_invited_quiz_results", middle, "animation"}}, onPhones},
    };
    return all;
}

// A part with its view already built, so that drawing needs neither the files nor the collection.
struct PlacedView {
    SkeletonView view;
    Part part;
    double pixels;

    void draw(Pen& pen) const {
        // The shift is scaled, the corner is not. At 0.5 pixels for each unit, a part in the
        // middle shifted by {-190, 150} lands at 568 - 95 = 473, 320 + 75 = 395.
        const Point at = Point{part.corner.x * width, part.corner.y * height} + part.shift * pixels;
        pen.at(at.x, at.y, pixels, 0, [&] {
            // The stretch works around the part's own origin, so it changes the size without
            // moving the anchor. The time given is the animation's full length: the sheet shows
            // how it ends, with whatever it brings in already there.
            pen.scaled(part.stretch.x, part.stretch.y,
                       [&] { view.draw(pen, part.animation, part.skin, view.length(part.animation)); });
        });
    }
};

using PlacedViews = std::vector<PlacedView>;

PlacedViews placed(const Parts& parts, double zoom, const ScreenCollection& screens,
                   const ViewLayout& viewLayout) {
    // The result follows the order of the parts, not that of the files, because that is the order
    // of painting. A part without a matching file adds nothing.
    PlacedViews views;
    for (const Part& part : parts) {
        for (const auto& file : screens.files()) {
            // Bundle names end in ".json", the names in the plans do not.
            if (screens.bundleNameOf(file) != part.file + ".json") continue;
            const Layout layout = screens.read(file);
            // The skin goes to viewLayout as well, since the example texts depend on it. A part
            // that a grid repeats gets a view of its own each time.
            views.push_back({viewLayout(layout, part.skin), part, layout.pixels * zoom});
        }
    }
    return views;
}

// The cloth behind the strip's faces, as wide as the game repeats it.
void drawCloth(Pen& pen, const Picture& tile) {
    // Tiles start at 50 and step by 64 while they begin inside the screen: 17 of them, the last
    // from 1074 with its middle at 1106. The pen is placed at a tile's middle, hence the 32.
    for (double x = 50; x < width; x += 64) pen.at(x + 32, height - 64, 0.5, 0, [&] { tile.draw(pen); });
}

Sheet sheetOf(const ScreenPlan& plan, const ScreenCollection& screens, const ViewLayout& viewLayout) {
    const PlacedViews views = placed(plan.parts, plan.zoom, screens, viewLayout);
    // Zoom 1 whatever the plan says: club management is enlarged by 1.5, its strip is not.
    const PlacedViews friends =
        plan.hasFriends ? placed(friendStrip(), 1, screens, viewLayout) : PlacedViews{};
    const std::optional<Picture> cloth = screens.findListed("ui/market/market_submenu_tiled_bg");
    // The lambda holds its own copies of the views and the cloth, so a sheet does not depend on
    // the collection or on viewLayout after this call.
    return {plan.name, width, height, [=](Pen& pen) {
                pen.rect(0, 0, width, height).fill(grass);
                for (const PlacedView& view : views) view.draw(pen);
                // Without the cloth the strip's faces are left out too, not drawn on the bare
                // screen.
                if (friends.empty() || !cloth) return;
                // The strip comes after all parts of the plan and covers what reaches down to the
                // lower edge; the cloth goes first, under the faces.
                drawCloth(pen, *cloth);
                for (const PlacedView& view : friends) view.draw(pen);
            }};
}

// All of them at half their size, side by side: a family portrait.
Sheet gallery(const std::vector<Sheet>& screens) {
    constexpr int columns = 3;
    // The cast matters: 20 screens in 3 columns need 7 rows, while whole numbers would divide to 6
    // before ceil could round up.
    const double rows = std::ceil(static_cast<double>(screens.size()) / columns);
    // Copies the sheets into the lambda, so the gallery can be added to the very list it was made
    // from.
    return {"screens", columns * width / 2, rows * height / 2, [=](Pen& pen) {
                for (size_t i = 0; i < screens.size(); ++i) {
                    const double x = static_cast<double>(i % columns) * width / 2,
                                 y = static_cast<double>(i / columns) * height / 2;
                    // Each screen is held to its own frame, 564 by 316 in a cell of 568 by 320,
                    // which leaves a gap of 4 to the next one.
                    pen.rect(x, y, width / 2 - 4, height / 2 - 4).inside([&] {
                        pen.at(x, y, 0.5, 0, [&] { screens[i].draw(pen); });
                    });
                }
            }};
}

}  // namespace

std::vector<Sheet> screenSheets(const ScreenCollection& screens, const ViewLayout& viewLayout) {
    std::vector<Sheet> sheets;
    for (const auto* family : {&plans(), &peoplePlans()}) {
        for (const ScreenPlan& plan : *family) sheets.push_back(sheetOf(plan, screens, viewLayout));
    }
    // Has to come last, as it shows just the sheets that are in the list by now.
    sheets.push_back(gallery(sheets));
    return sheets;
}

}  // namespace atelier
