#pragma once

#include "quarlo/events/Events.h"
#include "quarlo/ui/elements/Rig.h"

#include <cstddef>
#include <memory>
#include <optional>
#include <vector>

namespace vandrel {

/// The aim of a mission of the book, and how far the parade has come: letters of a word, stars, or houses in
/// their order.
class BookMissionHud : public quarlo::EventHandler {
public:
    explicit BookMissionHud(const std::shared_ptr<pelk::Layer>& layer);

    /// For the mission that is placed now.
    void show();
    void hide();
    void updateWord();
    void updateStars();
    void updateBuildings();

    void handleEvent(const quarlo::Event& event) override;

private:
    using Row = std::vector<std::shared_ptr<quarlo::Rig>>;

    std::shared_ptr<quarlo::UIElement> _view;
    std::shared_ptr<quarlo::Rig> _title, _stars;
    Row _letters, _buildings;
    std::size_t _captured = 0;      // letters that are shown as won
    std::optional<int> _starsDone;  // as written
};

}  // namespace vandrel
