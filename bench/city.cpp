// What a grown city costs: a thousand structures, all of them with something going on, and full streets.
#include "allocations.h"
#include "fullCity.h"
#include "game.h"

#include "pelk/Platform.h"
#include "pelk/scene/Painter.h"
#include "pelk/window/Window.h"
#include "quarlo/map/camera/CameraController.h"
#include "quarlo/startup/Framework.h"
#include "vandrel/game/AppLife.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/MapUnits.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/player/Crew.h"

#include <malloc.h>

#include <cstdio>
#include <string>

namespace {

constexpr std::size_t structureCount = 1000;
constexpr double frameSeconds = 1.0 / 60;

/// Every third house is being built, every third has fun, every third is forgotten.
void putInAction() {
    int number = 0;
    const auto structures = vandrel::city().getMapObjects();
    for (const auto& structure : structures) {
        const auto building = std::dynamic_pointer_cast<vandrel::Building>(structure);
        if (!building) continue;
        switch (++number % 3) {
            case 0:
                vandrel::crew().increaseBuilderCap();
                vandrel::crew().reserveBuilder();
                building->startConstructionTimer(100000);
                break;
            case 1:
                building->addFun(building->getFun().maximum / 2);
                break;
            default:
                building->update(200000);
        }
    }
}

/// More of them than the game ever lets out, all under way.
void fillStreets(pelk::Platform& platform) {
    constexpr int residents = 200, cars = 60;
    vandrel::MiscSettings& misc = vandrel::tablesToChange().misc;
    misc.walkingPeeps = residents;
    misc.peepsPerResidence = residents;
    misc.carsPerResidence = cars;
    vandrel::getMapController().updateFunLocations();
    misc.carDensity =
        100.0 * cars / static_cast<double>(vandrel::getMapController().getFunLocations().size());
    vandrel::city().countStats();
    vandrel::getPeepController().updateVisitableBuildingsList();
    for (int i = 0; i < 60 * 60; ++i) platform.step(frameSeconds);
}

double meanMilliseconds(int frames, const std::function<void()>& frame) {
    return milliseconds([&] {
               for (int i = 0; i < frames; ++i) frame();
           }) /
           frames;
}

void waitForCity(pelk::Platform& platform) {
    while (!vandrel::cityLoader().isCityLoaded()) platform.step(frameSeconds);
}

/// What a save costs the frame, and how the same city comes back, again and again.
void measureSaving(pelk::Platform& platform) {
    const TemporaryUserdata userdata("city");
    quarlo::config().game.documentsPath = userdata.folder();
    vandrel::appLife().start(vandrel::AppLife::Ready::yes);
    waitForCity(platform);
    fillCity(structureCount);
    putInAction();

    vandrel::SyncController& sync = vandrel::getSyncController();
    std::vector<double> saves;
    for (int i = 0; i < 15; ++i) {
        saves.push_back(milliseconds([&] { sync.save(); }));
        platform.fileWriter.finish();
        platform.step(frameSeconds);
    }
    std::printf("city_save_ms %.2f ms\n", medianOf(std::move(saves)));

    const auto reload = [&] {
        vandrel::cityLoader().reload();
        waitForCity(platform);
    };
    std::printf("city_load_ms %.0f ms\n", milliseconds(reload));
    constexpr int reloads = 99;
    const std::size_t before = mallinfo2().uordblks;
    for (int i = 0; i < reloads; ++i) reload();
    const double growth = static_cast<double>(mallinfo2().uordblks) - static_cast<double>(before);
    std::printf("city_reload_growth_kb %.1f kB\n", growth / 1024 / reloads);
    platform.fileWriter.finish();
}

}  // namespace

int main() {
    pelk::Platform platform;
    const pelk::Window window({.size = screen});
    quarlo::Framework framework;
    const auto opened = openGame();
    vandrel::Game& game = *opened;
    fillCity(structureCount);

    const std::shared_ptr<pelk::Layer>& layer = game.mapController.getMap().getObjectLayer();
    quarlo::CameraController& camera = quarlo::cameraController();
    camera.setLayers(game.mapController.getMapLayers());
    camera.getCamera()->setScl(camera.getZoomMax());
    pelk::Vec2 place = game.mapController.getMap().getGeometry().getWorldPosFromCell({1, 178});
    camera.forceCameraPosition(place);
    game.mapController.getMap().enableObjectCulling();
    game.gameController.startUpdates();

    pelk::Painter painter;
    const auto draw = [&] {
        platform.step(frameSeconds);
        painter.begin(screen);
        painter.drawLayer(*layer);
    };
    meanMilliseconds(120, draw);
    const std::size_t before = allocations;
    meanMilliseconds(60, draw);
    std::printf("city_still_frame_allocations %.2f count\n", static_cast<double>(allocations - before) / 60);

    fillStreets(platform);
    const std::size_t cars = vandrel::getCarController().getCars().size();
    std::printf("city_structures %zu count\n", vandrel::city().getMapObjects().size());
    std::printf("city_residents %zu count\n", vandrel::mapUnits().getUnits().size() - cars);
    std::printf("city_cars %zu count\n", cars);
    const std::size_t beforeWalk = allocations;
    meanMilliseconds(600, draw);
    std::printf("city_street_allocations %.2f count\n", static_cast<double>(allocations - beforeWalk) / 600);

    putInAction();
    meanMilliseconds(120, draw);
    std::printf("city_logic_ms %.3f ms\n", meanMilliseconds(600, [&] { platform.step(frameSeconds); }));
    std::printf("city_pan_frame_ms %.3f ms\n", meanMilliseconds(300, [&] {
                    place.x += 5;
                    camera.forceCameraPosition(place);
                    draw();
                }));

    constexpr double month = 30 * 24 * 3600;
    game.gameController.stopUpdates();
    platform.clock.setWallClock([later = platform.clock.wallTime() + month] { return later; });
    std::printf("city_month_away_ms %.2f ms\n", milliseconds([&] {
                    game.gameController.startUpdates();
                    vandrel::city().updateAllMapObjects(1);
                }));
    game.gameController.stopUpdates();
    measureSaving(platform);
}
