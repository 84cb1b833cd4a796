#include "vandrel/game/map/structures/Wrapping.h"

#include "quarlo/map/Map.h"
#include "quarlo/system/ImageProp.h"

#include <algorithm>
#include <string>

namespace vandrel {
namespace {

/// What the pictures leave free above the lid.
constexpr double margin = 20;

/// There is a picture for each length of a plot and each height that houses on it have.
std::string pictureFor(int cells, int verticalSize) {
    constexpr int lowest[] = {2, 2, 3}, highest[] = {4, 5, 7};
    const auto plot = static_cast<std::size_t>(cells - 2);
    return "buildings/presents/present_" + std::to_string(cells) + "_" +
           std::to_string(std::clamp(verticalSize, lowest[plot], highest[plot])) + ".png";
}

}  // namespace

double heightOfHouse(const quarlo::MapObject& house) { return 67.5 + 55.8 * house.getVerticalSize(); }

Wrapping::Wrapping(quarlo::MapObject& house, pelk::Layer& coloringLayer) {
    const pelk::Size cell = house.getMap()->getGeometry().cellSize();
    const int cells = std::clamp(house.getCellSize().width, 2, 4);
    const double front = cells * cell.height / 2, top = front + heightOfHouse(house) + margin;
    const quarlo::ImageDescription picture{.textures = {pictureFor(cells, house.getVerticalSize())},
                                           .size = {cells * cell.width, front + top},
                                           .offset = {0, (top - front) / 2}};

    _ground.setParent(&house.getProp());
    _ground.setLoc(house.getMap()->getGeometry().middleOf(house.getCellSize()));
    for (pelk::Prop* prop : {&_cloth, &_light}) {
        quarlo::showImage(*prop, picture);
        prop->setParent(&_ground);
    }
    // What is dark on the coloring layer has its colours, whatever takes those of the street.
    constexpr double aboveAll = 1e7;
    _light.setColor(0, 0, 0);
    _light.setPriority(aboveAll);
    setPriority(house.getPriority());
    house.getLayer()->insert(_cloth);
    coloringLayer.insert(_light);
}

}  // namespace vandrel
