/*
 * Passes a cell's draw priority on to the map and, in debug mode, also writes it on the cell as a
 * label.
 */
#include "quarlo/map/CellPrioritySetter.h"

#include "quarlo/config/Config.h"
#include "quarlo/map/Map.h"
#include "quarlo/system/FontFactory.h"

#include <cmath>
#include <string>

namespace quarlo {

void CellPrioritySetter::setPriority(double priority) {
    _map->setCellPriority(_cell, priority);
    if (DEBUG_MODE) showPriority(priority);
}

void CellPrioritySetter::showPriority(double priority) {
    // The label is made on the first call and kept; later calls change only its text and colour.
    if (!_label) {
        constexpr double textSize = 20, aboveAll = 1000000;
        _label = std::make_unique<pelk::TextBox>();
        _label->setFont(fontFactory().getFont(config().fonts["quarlo"], textSize));
        _label->setTextSize(textSize);
        _label->setRect({0, 0, 70, 25});
        _label->setYFlip(true);
        _label->setLoc(_map->getGeometry().getWorldPosFromCell(_cell) + pelk::Vec2{-25, -10});
        _label->setPriority(aboveAll);
        _map->getObjectLayer()->insert(*_label);
    }
    _label->setString(std::to_string(std::lround(priority)));
    // The unrounded priority decides here: 0.6 is written as 1, yet the label gets alpha 0 and
    // stays unseen.
    _label->setColor(0, 1, 0, priority < 1 ? 0 : 1);
}

}  // namespace quarlo
