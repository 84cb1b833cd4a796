// What the map itself computes in a grown town: who is drawn before whom, and ways through the streets.
#include "fullCity.h"
#include "game.h"

#include "pelk/Platform.h"
#include "pelk/window/Window.h"
#include "quarlo/map/Pathfinder.h"
#include "quarlo/startup/Framework.h"

#include <cstdio>

namespace {

constexpr std::size_t structures = 1000;

/// Along the main street, from one end of the town to the other.
void measurePath(const vandrel::StructureMap& map) {
    quarlo::Pathfinder finder(map);
    finder.setFilterFunc([&](quarlo::Cell cell) { return map.isStreet(cell); });
    const quarlo::Cell from{-4, 121}, to{-4, 251};
    std::size_t length = 0;
    const double time = medianMilliseconds(50, [&] {
        const auto path = finder.getPath(from, to);
        length = path ? path->size() : 0;
    });
    std::printf("map_path_cells %zu count\nmap_path_ms %.3f ms\n", length, time);
}

}  // namespace

int main() {
    pelk::Platform platform;
    const pelk::Window window({.size = screen});
    quarlo::Framework framework;
    const auto game = openGame();
    fillCity(structures);

    vandrel::StructureMap& map = vandrel::getMapController().getMap();
    std::printf("map_structures %zu count\n", map.getMapObjects().size());
    std::printf("map_draw_order_ms %.2f ms\n",
                medianWork(15, [&] { map.recalculateZOrder(quarlo::Slicing::off); }));
    measurePath(map);
}
