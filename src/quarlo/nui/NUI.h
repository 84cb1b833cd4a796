#pragma once

#include "quarlo/nui/PanelDescription.h"
#include "quarlo/nui/visuals/Debug.h"
#include "quarlo/nui/visuals/Rig.h"

#include <memory>
#include <vector>

/// Screens from nested panels; see README.md.
namespace quarlo::nui {

/// The panel with all that it holds. It shows at once when there is a layer.
std::shared_ptr<Panel> create(const PanelDescription& description,
                              const std::shared_ptr<pelk::Layer>& layer = nullptr);
std::vector<std::shared_ptr<Panel>> create(const std::vector<PanelDescription>& descriptions,
                                           const std::shared_ptr<pelk::Layer>& layer = nullptr);

/// Shows the menu of samples among the interface's layers. Its touches come before all others, and it stays
/// for the rest of the run.
void test();

}  // namespace quarlo::nui
