/*
 * Declares the builders of the samples and the table through which they can be reached by name.
 * Whoever takes an entry calls its build to get a new panel, which then belongs to the caller
 * through the shared pointer.
 */
#pragma once

#include "quarlo/nui/NUI.h"

#include <memory>
#include <span>

namespace quarlo::nui::samples {

// Each builds its screen anew, not shown yet. What it counts or toggles begins afresh.
std::shared_ptr<Panel> corners();
std::shared_ptr<Panel> screen();
std::shared_ptr<Panel> panelpos();
std::shared_ptr<Panel> pivot();
std::shared_ptr<Panel> scaler();
std::shared_ptr<Panel> clipping();
std::shared_ptr<Panel> priority();
std::shared_ptr<Panel> touches();
std::shared_ptr<Panel> visibility();
std::shared_ptr<Panel> list10();
std::shared_ptr<Panel> listalign();
std::shared_ptr<Panel> listsizes();
std::shared_ptr<Panel> listgaps();
std::shared_ptr<Panel> listdynamic();
std::shared_ptr<Panel> listmove();
std::shared_ptr<Panel> grid10();
std::shared_ptr<Panel> scroller();
std::shared_ptr<Panel> scrollerdynamic();
std::shared_ptr<Panel> scrollersub();
std::shared_ptr<Panel> scrolleranchor();
std::shared_ptr<Panel> scrollermove();
std::shared_ptr<Panel> listview();
std::shared_ptr<Panel> image();
std::shared_ptr<Panel> rigtest();

struct Sample {
    // Not owned: the text has to outlast the entry, as a literal does.
    const char* name;
    // A plain function pointer, which lets the entries stand in a constexpr table.
    std::shared_ptr<Panel> (*build)();
};

/// In the menu's order.
[[nodiscard]] std::span<const Sample> inMenuOrder();

}  // namespace quarlo::nui::samples
