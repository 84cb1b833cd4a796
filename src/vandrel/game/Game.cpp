#include "vandrel/game/Game.h"

#include "pelk/Platform.h"
#include "quarlo/audio/AudioService.h"
#include "quarlo/config/Config.h"
#include "quarlo/log/Logger.h"
#include "quarlo/map/camera/CameraController.h"
#include "quarlo/system/DeckService.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/system/System.h"
#include "quarlo/touches/TouchInputService.h"
#include "vandrel/config/TableReport.h"
#include "vandrel/config/frameworkSettings.h"

namespace vandrel {
namespace {

constinit const quarlo::Logger logger("vandrel.game.Game");

/// The snail's shell that turns on the loading picture.
const quarlo::Spinner spinner{
    .texture = "loading/spinner_combined.png", .size = 120, .offset = {0, -100}, .rotation = -10};

}  // namespace

Game::Game() {
    configure();
    quarlo::deckService().initService();
    quarlo::renderService().createWindow(quarlo::system().getScreenSize());
    _loading = pelk::start(load());
}

Game::~Game() { _loading.stop(); }

void Game::configure() {
    quarlo::Config& config = quarlo::config();
    config.loadConfiguration(quarlo::Config::pickEnvironment());
    TableReport report;
    _tables = loadGameTables(config.getBundlePath() + "data", report);
    for (const TableProblem& problem : report) logger.error(describe(problem));

    configureFramework(_tables, config);
    config.audio = _tables.audio;
    config.loadConfiguration(quarlo::Config::pickEnvironment());
}

pelk::Task Game::load() {
    co_await pelk::nextFrame();  // the window shows itself before anything is read
    quarlo::RenderService& render = quarlo::renderService();
    quarlo::DeckService& decks = quarlo::deckService();
    render.initializeMainFrameBuffer();
    for (const AtlasFile& atlas : _tables.assets.loadingAtlas)
        decks.loadAtlasMetadata(atlas.atlas, atlas.cache);
    render.showLoadingScreen(quarlo::config().game.loadingTexture, spinner);
    co_await pelk::nextFrame();

    decks.loadAtlasMetadataFromConfig();
    decks.preloadTextures(_tables.assets.textureCaches);
    while (decks.isLoading()) co_await pelk::nextFrame();
    quarlo::audioService().preloadSounds();
    co_await pelk::nextFrame();

    _town.emplace(_tables);
    co_await _town->build();

    quarlo::CameraController& camera = quarlo::cameraController();
    camera.setBounds(_tables.misc.cameraBounds);
    camera.setForceBound(true);
    camera.setLayers({_town->map().getObjectLayer()});
    camera.getCamera()->setScl(camera.getZoomMin());
    camera.forceCameraPosition(_town->map().geometry().centerOf(_tables.misc.centerOfMap));

    render.setLayers({_town->map().getObjectLayer()});
    quarlo::touchInputService().addTouchReceiver(camera);
    quarlo::touchInputService().start();
    quarlo::audioService().setBGMPlaylist({"main_music"});
    quarlo::audioService().playBGM();
    render.hideLoadingScreen();
}

}  // namespace vandrel
