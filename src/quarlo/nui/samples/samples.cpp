/*
 * Pairs the name of each sample with the function that builds it. The table holds only pointers to
 * these functions, so reading it builds nothing.
 */
#include "quarlo/nui/samples/samples.h"

namespace quarlo::nui::samples {

std::span<const Sample> inMenuOrder() {
    // Static, because the span only points at the entries; they have to outlast this call. The
    // order here is the one callers see.
    static constexpr Sample all[] = {
        {"corners", corners},
        {"screen", screen},
        {"panelpos", panelpos},
        {"pivot", pivot},
        {"scaler", scaler},
        {"clipping", clipping},
        {"priority", priority},
        {"touches", touches},
        {"visibility", visibility},
        {"list10", list10},
        {"listalign", listalign},
        {"listsizes", listsizes},
        {"listgaps", listgaps},
        {"listdynamic", listdynamic},
        {"listmove", listmove},
        {"grid10", grid10},
        {"scroller", scroller},
        {"scrollerdynamic", scrollerdynamic},
        {"scrollersub", scrollersub},
        {"scrolleranchor", scrolleranchor},
        {"scrollermove", scrollermove},
        {"listview", listview},
        {"image", image},
        {"rigtest", rigtest},
    };
    return all;
}

}  // namespace quarlo::nui::samples
