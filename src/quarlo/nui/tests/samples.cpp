/*
 * Lists the samples with a colour, a name, a line on what there is to see, and the function that
 * builds each. The nine basic ones come first and the seven on lists and grids follow. Reading the
 * table builds no panel; that takes a call through the entry's function.
 */
#include "quarlo/nui/tests/samples.h"

namespace quarlo::nui::tests {
namespace {

// One colour for each group; in the table it is all that tells which group an entry belongs to.
constexpr pelk::Color basics{0.16f, 0.35f, 0.55f, 1}, lists{0.15f, 0.45f, 0.36f, 1};

}  // namespace

// The span points into a static array, so it stays valid after the call and each call gives the
// same entries.
std::span<const Sample> samples() {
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
    };
    // clang-format on
    return all;
}

}  // namespace quarlo::nui::tests
