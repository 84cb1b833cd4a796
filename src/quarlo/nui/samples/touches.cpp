/*
 * Writes on each panel what it hears of a touch. A parent and its child answer to all four phases
 * with a word; four panels nested in each other answer to one phase each with a number. A button
 * locks and unlocks the parent.
 */
#include "quarlo/nui/samples/parts.h"
#include "quarlo/nui/samples/samples.h"

namespace quarlo::nui::samples {
namespace {

using Phase = Touch::Type;

struct Heard {
    Phase phase;
    const char* text;
};
constexpr Heard all[] = {
    {Phase::down, "down"}, {Phase::move, "move"}, {Phase::up, "release"}, {Phase::cancel, "cancel"}};

/// Each in the middle of the one before it.
PanelDescription nested(std::vector<PanelDescription> panels) {
    // Runs from the innermost outwards, because each panel is copied into the one before it and
    // must have its own child by then. With four, 3 goes into 2, then 2 into 1, then 1 into 0.
    // There has to be at least one panel.
    for (std::size_t i = panels.size() - 1; i > 0; --i) panels[i - 1].children = {panels[i]};
    return panels[0];
}

void onTouch(Panel& panel, Phase phase, std::function<std::string()> text) {
    // The callback lives in the panel, so that is there whenever it runs.
    panel.onTouch(phase, [&panel, text = std::move(text)](const std::shared_ptr<Touch>&) {
        panel.getDebug()->setText(text());
        return true;
    });
}

}  // namespace

std::shared_ptr<Panel> touches() {
    const auto sample = create(
        withButtons({"lock/unlock parent"},
                    {.size = {800, 800},
                     .debug = true,
                     .children = {nested({square("parent", 200, Align::Left), square("child", 100)}),
                                  nested({square("only down", 400, Align::Right), square("only move", 300),
                                          square("only up", 200), square("only cancel", 100)})}}));
    for (const char* id : {"parent", "child"}) {
        for (const Heard& heard : all) {
            // A reference will do, as the entries of the table last as long as the program.
            onTouch(*sample->find(id), heard.phase, [&heard] { return std::string(heard.text); });
        }
    }
    const std::pair<const char*, Phase> counting[] = {{"only down", Phase::down},
                                                      {"only move", Phase::move},
                                                      {"only up", Phase::up},
                                                      {"only cancel", Phase::cancel}};
    // One count for all four panels, owned by their callbacks together. It is raised after it is
    // read, so the first number shown is 0, and the next goes to whichever panel hears something.
    const auto counter = std::make_shared<int>(0);
    for (const auto& [id, phase] : counting) {
        onTouch(*sample->find(id), phase, [counter] { return std::to_string((*counter)++); });
    }
    onTap(*sample, "lock/unlock parent", [](Panel& panels) {
        Panel& parent = *panels.find("parent");
        parent.lock(!parent.isLocked());
    });
    return sample;
}

}  // namespace quarlo::nui::samples
