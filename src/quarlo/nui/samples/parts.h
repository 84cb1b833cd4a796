#pragma once

#include "quarlo/nui/NUI.h"

#include <functional>
#include <string>
#include <vector>

/// What several samples are made of.
namespace quarlo::nui::samples {

/// A square with a frame; its text is its id, unless there is another one.
[[nodiscard]] PanelDescription square(const std::string& id, double size, Align align = Align::Center,
                                      pelk::Vec2 pos = {});
/// Numbered from 1.
[[nodiscard]] std::vector<PanelDescription> cells(int count = 10, double size = 50);
/// Along the four sides, and two that cross in the middle. "tlr" begins at the top left and runs right.
[[nodiscard]] std::vector<PanelDescription> sixLists(double gap,
                                                     const std::vector<PanelDescription>& items = {});
inline constexpr const char* sixListIds[] = {"tlr", "brl", "trd", "blu", "cr", "cd"};

/// Puts a cell at the end of a list.
void addItem(Panel& list, std::optional<pelk::Color> color = {});
/// Removes the last item, if there is any.
void removeItem(Panel& list);

/// In a row at the top; each shows its id.
[[nodiscard]] PanelDescription buttons(const std::vector<std::string>& ids);
/// A screen with buttons at the top and the content in the middle.
[[nodiscard]] PanelDescription withButtons(const std::vector<std::string>& ids, PanelDescription content);
/// Runs when the panel is tapped, with the whole sample, in which it finds the others.
void onTap(Panel& sample, const std::string& id, std::function<void(Panel& sample)> action);

}  // namespace quarlo::nui::samples
