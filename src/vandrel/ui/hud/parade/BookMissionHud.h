#pragma once

#include "quarlo/events/Events.h"
#include "quarlo/ui/elements/Rig.h"

#include <memory>
#include <vector>

namespace vandrel {

/// The aim of a mission of the book, and how far the parade has come: letters of a word, stars, or houses in
/// their order.
class BookMissionHud : public quarlo::EventHandler {
public:
    explicit BookMissionHud(const std::shared_ptr<pelk::Layer>& layer);

    void handleEvent(const quarlo::Event& event) override;

private:
    using Row = std::vector<std::shared_ptr<quarlo::Rig>>;

    void show();
    void showStars();
    void hide();
    void updateWord();
    void updateStars();
    void updateBuildings();

    std::shared_ptr<quarlo::UIElement> _view;
    std::shared_ptr<quarlo::Rig> _title, _stars;
    Row _letters, _buildings;
    int _captured = 0, _visited = -1, _collected = 0;
};

}  // namespace vandrel
