#include "vandrel/ui/editors/EditorPanel.h"

#include "pelk/Platform.h"
#include "quarlo/config/Config.h"
#include "quarlo/device/System.h"
#include "quarlo/system/FontFactory.h"
#include "quarlo/system/RenderService.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/structures/Building.h"

namespace vandrel {

EditorPanel::EditorPanel(pelk::Color color, std::vector<Key> keys, std::function<std::string()> describe)
    : _keys(std::move(keys)), _describe(std::move(describe)) {
    constexpr double fontSize = 20, textSize = 15;
    const pelk::Size screen = quarlo::system().getScreenSize();
    const auto font = quarlo::fontFactory().getFont(quarlo::config().fonts["quarlo"], fontSize);
    _text.setFont(font);
    _text.setTextSize(textSize);
    _text.setRect(pelk::Rect::centered({screen.width / 2, screen.height / 2}));
    _text.setAlignment(pelk::HAlign::right, pelk::VAlign::center);
    _text.setYFlip(true);
    _text.setColor(color);
    _text.setupShadow(font, {0, 0, 0, 1}, {1, -1});
    _text.setLoc(screen.width / 4 - 5, -screen.height / 8);
    _text.setPriority(1);
    quarlo::renderService().getSystemLayer()->insert(_text);
    _loop = quarlo::GameLoop([this](double) { update(); });
}

void EditorPanel::update() {
    for (const Key& key : _keys) {
        // While a text is typed, letters are no commands.
        if (pelk::platform().keyboard.isOpen()) break;
        if (pelk::platform().input.wentDown(key.key)) key.press();
    }
    _text.setString(_describe());
}

quarlo::Cell EditorPanel::cellUnderPointer() {
    const StructureMap& map = getMapController().getMap();
    return map.getGeometry().getCellPosFromWorld(
        map.getObjectLayer()->wndToWorld(pelk::platform().input.pointer()));
}

std::shared_ptr<Structure> EditorPanel::buildingUnderPointer() {
    return std::dynamic_pointer_cast<Building>(
        getMapController().getMap().getObjectOnCell(cellUnderPointer()));
}

}  // namespace vandrel
