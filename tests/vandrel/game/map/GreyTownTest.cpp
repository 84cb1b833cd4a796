#include "quarlo/map/camera/CameraController.h"
#include "quarlo/rig/RigTest.h"
#include "vandrel/game/map/StructureMap.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace vandrel {
namespace {

/// A town without fun, under clouds that can't be taken for each other.
class GreyTown : public quarlo::RigTest {
protected:
    GreyTown() {
        std::vector<Pixel> row;
        for (int i = 0; i < 64; ++i) row.push_back({static_cast<std::uint8_t>(4 * i), 0, 0, 255});
        std::filesystem::create_directories(folder + "/ui");
        writePicture("ui/c3.png", {row, row});
        framework.renderService.createWindow({100, 100});
        framework.renderService.initializeMainFrameBuffer();
        framework.renderService.hideLoadingScreen();
    }
    pelk::Image picture() {
        stage.platform.renderer.drawFrame({100, 100});
        return stage.platform.renderer.readWindow({100, 100});
    }
};

TEST_F(GreyTown, CloudsMoveWithTheCityInTheSameFrame) {
    quarlo::TiledMap::Layer codes{
        .kind = quarlo::TiledMap::Layer::Kind::tiles, .name = "Tiles", .width = 4, .height = 4};
    codes.tiles.assign(16, StructureMap::TILE::Open);
    StructureMap map({},
                     {.isometric = true, .width = 4, .height = 4, .tileSize = {184, 124}, .layers = {codes}});
    map.showColoring();
    stage.platform.step(0);
    const pelk::Image before = picture();

    quarlo::cameraController().getCamera()->seekLoc({90, 0}, 0.1);  // moves after all loops
    stage.platform.step(0.1);
    const pelk::Image moved = picture();
    stage.platform.step(0);
    EXPECT_NE(moved.pixels, before.pixels);
    EXPECT_EQ(moved.pixels, picture().pixels) << "they have caught up with the camera only now";
}

}  // namespace
}  // namespace vandrel
