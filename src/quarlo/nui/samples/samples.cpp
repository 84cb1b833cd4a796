#include "quarlo/nui/samples/samples.h"

namespace quarlo::nui::samples {
namespace {

constexpr pelk::Color basics{0.16f, 0.35f, 0.55f, 1}, lists{0.15f, 0.45f, 0.36f, 1},
    scrolls{0.5f, 0.3f, 0.2f, 1}, pictures{0.42f, 0.25f, 0.5f, 1};

}  // namespace

std::span<const Sample> inMenuOrder() {
    // clang-format off
    static constexpr Sample all[] = {
        {basics, "corners", "Nine places in a parent", corners},
        {basics, "screen", "The whole screen is a size, too", screen},
        {basics, "panelpos", "Offsets count from the place that the alignment gives", panelpos},
        {basics, "pivot", "Panels turn around their pivots: by 0, 45 and -33 degrees", pivot},
        {basics, "scaler", "Sizes follow the screen where the description says so", scaler},
        {basics, "clipping", "A rectangle cuts off what it holds, unless that escapes", clipping},
        {basics, "priority", "What is in front is drawn last and touched first", priority},
        {basics, "touches", "Touch, drag, slip off: the labels tell what each panel hears", touches},
        {basics, "visibility", "A hidden parent takes its child along", visibility},
        {lists, "list10", "Lists run in four directions", list10},
        {lists, "listalign", "Alignment across the way of a list", listalign},
        {lists, "listsizes", "Lists take items of any size", listsizes},
        {lists, "listgaps", "Gaps between items; below zero they overlap", listgaps},
        {lists, "listdynamic", "Lists stay in their places while they grow and shrink", listdynamic},
        {lists, "listmove", "One item changes its place among the others", listmove},
        {lists, "grid10", "Grids fill their rows from any corner", grid10},
        {scrolls, "scroller", "Drag and let go: contents glide on, and come back from beyond their ends", scroller},
        {scrolls, "scrollerdynamic", "Scrolls follow what they hold", scrollerdynamic},
        {scrolls, "scrollersub", "A scroll in a scroll: drag across, and both move", scrollersub},
        {scrolls, "scrolleranchor", "An anchor pins the content", scrolleranchor},
        {scrolls, "scrollermove", "Buttons bring a place of the content into view", scrollermove},
        {scrolls, "listview", "A hundred items each, and panels only for those in view", listview},
        {pictures, "image", "Pictures stand, stretch, repeat, and take colours and shaders", image},
        {pictures, "rigtest", "A skeleton with a button, texts, a picture and another skeleton in its slots", rigtest},
    };
    // clang-format on
    return all;
}

}  // namespace quarlo::nui::samples
