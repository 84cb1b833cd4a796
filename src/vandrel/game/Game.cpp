#include "vandrel/game/Game.h"

#include "pelk/Platform.h"
#include "quarlo/audio/AudioService.h"
#include "quarlo/config/Config.h"
#include "quarlo/log/Logger.h"
#include "quarlo/map/camera/CameraController.h"
#include "quarlo/rig/SkeletonFiles.h"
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
    quarlo::Config& config = quarlo::config();
    configureLoading(config);
    config.loadConfiguration(quarlo::Config::pickEnvironment());
    quarlo::deckService().initService();

    quarlo::RenderService& render = quarlo::renderService();
    render.createWindow(quarlo::system().getScreenSize());
    render.initializeMainFrameBuffer();
    render.showLoadingScreen(config.game.loadingTexture, spinner);
    _loading = pelk::start(load());
}

Game::~Game() { _loading.stop(); }

void Game::readTables() {
    quarlo::Config& config = quarlo::config();
    TableReport report;
    _tables = loadGameTables(config.getBundlePath() + "data", report);
    for (const TableProblem& problem : report) logger.error(describe(problem));

    configureFramework(_tables, config);
    config.audio = _tables.audio;
    config.loadConfiguration(quarlo::Config::pickEnvironment());
}

pelk::Task Game::load() {
    // The player sees something before anything else is read: the first frame must have begun and ended.
    co_await pelk::nextFrame();
    co_await pelk::nextFrame();
    pelk::platform().mixer.openDevice();
    readTables();
    co_await pelk::nextFrame();

    quarlo::RenderService& render = quarlo::renderService();
    quarlo::DeckService& decks = quarlo::deckService();
    for (const AtlasFile& atlas : _tables.assets.loadingAtlas)
        decks.loadAtlasMetadata(atlas.atlas, atlas.cache);
    decks.loadAtlasMetadataFromConfig();
    quarlo::skeletonFiles().setPlaceholder(
        {_tables.assets.placeholderSkeleton, _tables.assets.placeholderAtlas});
    decks.preloadTextures(_tables.assets.textureCaches);
    while (decks.isLoading()) co_await pelk::nextFrame();
    quarlo::audioService().preloadSounds();
    co_await pelk::nextFrame();

    _ui.emplace();
    quarlo::touchInputService().addTouchReceiver(*_ui);
    _town.emplace(_tables);
    co_await _town->build();

    quarlo::CameraController& camera = quarlo::cameraController();
    camera.setBounds(_tables.misc.cameraBounds);
    camera.setForceBound(true);
    camera.setLayers({_town->map().getObjectLayer()});
    camera.getCamera()->setScl(camera.getZoomMin());
    camera.forceCameraPosition(_town->map().geometry().centerOf(_tables.misc.centerOfMap));

    quarlo::LayerList layers = _ui->getLayers();
    layers.insert(layers.begin(), _town->map().getObjectLayer());
    render.setLayers(std::move(layers));
    quarlo::touchInputService().addTouchReceiver(camera);
    quarlo::touchInputService().start();
    quarlo::audioService().setBGMPlaylist({"main_music"});
    quarlo::audioService().playBGM();
    render.hideLoadingScreen();
    _open = true;
}

}  // namespace vandrel
