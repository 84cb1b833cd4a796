#include "allocations.h"
#include "fullCity.h"
#include "game.h"

#include "pelk/Platform.h"
#include "pelk/render/Painter.h"
#include "pelk/window/Window.h"
#include "quarlo/map/Pathfinder.h"
#include "quarlo/map/camera/CameraController.h"
#include "quarlo/startup/Framework.h"

#include <cstdio>

namespace {

constexpr std::size_t kStructures = 1000;

/// Along the main street, from one end of the town to the other.
void measurePath(const vandrel::StructureMap& map, const std::vector<int>& streets) {
    quarlo::Pathfinder finder(map.geometry());
    finder.setFilter([&](quarlo::Cell cell) {
        const int code = map.getObjectGridValue(cell).value_or(0);
        return std::find(streets.begin(), streets.end(), code) != streets.end();
    });
    const quarlo::Cell from{-4, 121}, to{-4, 251};
    std::size_t length = 0;
    const double time = medianMilliseconds(50, [&] {
        const auto path = finder.getPath(from, to);
        length = path ? path->size() : 0;
    });
    std::printf("map_path_cells %zu count\nmap_path_ms %.3f ms\n", length, time);
}

/// A frame's own work while the camera pans over the full town; the rasteriser's is left out.
void measurePanning(pelk::Platform& platform, vandrel::StructureMap& map) {
    quarlo::CameraController& camera = quarlo::cameraController();
    camera.setLayers({map.getObjectLayer()});
    camera.getCamera()->setScl(camera.getZoomMax());
    pelk::Painter painter;
    pelk::Vec2 place = map.geometry().centerOf({1, 178});
    const auto frame = [&] {
        place.x += 5;
        camera.forceCameraPosition(place);
        platform.step(1.0 / 60);
        painter.begin(kScreen);
        painter.drawLayer(*map.getObjectLayer());
    };
    for (int i = 0; i < 60; ++i) frame();
    const std::size_t before = allocations;
    constexpr int frames = 300;
    const double time = medianMilliseconds(frames, frame);
    std::printf(
        "map_pan_frame_ms %.3f ms\nmap_pan_frame_quads %zu count\nmap_pan_frame_allocations %.2f count\n",
        time, painter.list().vertices.size() / 4, static_cast<double>(allocations - before) / frames);
}

}  // namespace

int main() {
    pelk::Platform platform;
    const pelk::Window window({.size = kScreen});
    quarlo::Framework framework;
    vandrel::GameTables tables = prepare();
    const auto roads = quarlo::fileHandler().readJsonFile(tables.map.roads, quarlo::PathType::bundle);
    vandrel::Game game(std::move(tables), quarlo::readTiledMap(roads.value()).value());
    vandrel::StructureMap& map = game.mapController.getMap();
    fillCity(kStructures);

    std::printf("map_structures %zu count\n", map.getMapObjects().size());
    std::printf("map_draw_order_ms %.2f ms\n",
                medianMilliseconds(15, [&] { map.recalculateZOrder(quarlo::Slicing::off); }));
    measurePath(map, vandrel::tables().map.streets);
    measurePanning(platform, map);
}
