#include "vandrel/start/Start.h"

#include "pelk/Platform.h"
#include "pelk/base/Json.h"
#include "pelk/files/files.h"
#include "pelk/text/DeviceFonts.h"
#include "quarlo/animation/AnimationService.h"
#include "quarlo/audio/AudioService.h"
#include "quarlo/config/Config.h"
#include "quarlo/device/Host.h"
#include "quarlo/device/System.h"
#include "quarlo/log/Logger.h"
#include "quarlo/log/Logging.h"
#include "quarlo/map/camera/CameraController.h"
#include "quarlo/rig/SkeletonFiles.h"
#include "quarlo/system/Analytics.h"
#include "quarlo/system/DeckService.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/system/memoryAhead.h"
#include "quarlo/touches/TouchInputService.h"
#include "vandrel/achievements/gameKinds.h"
#include "vandrel/config/frameworkSettings.h"
#include "vandrel/config/reading/TableReport.h"
#include "vandrel/config/server/ConfigHelper.h"
#include "vandrel/config/server/serverConfiguration.h"
#include "vandrel/game/AppLife.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/save/loadingScreen.h"
#include "vandrel/start/Splash.h"
#include "vandrel/ui/answerGame.h"
#include "vandrel/ui/base/networks.h"
#include "vandrel/ui/hud/HudController.h"

#include <chrono>
#include <future>
#include <string>
#include <tuple>
#include <utility>
#include <vector>

namespace vandrel {
namespace {

// Also in release builds.
constinit const quarlo::Logger startLog("vandrel.main", quarlo::LogLevel::debug);

/// The water's colour around the city. Beyond the map everything has it, so that nobody sees where that ends.
constexpr pelk::Color sea{83 / 255.f, 195 / 255.f, 231 / 255.f, 1};

// What lies ready for a start, and for the next screen: as much as the largest one needs, and as much again.
constexpr std::size_t megabytesToStart = 48, megabytesToOpen = 8;
/// By then a new screen has taken all that it needs.
constexpr double secondsToOpen = 1;

/// In every log, so that who reads one knows what was running.
void logStart() {
    quarlo::Logger start("vandrel.main");
    start.setLevel(quarlo::LogLevel::debug);
    start.info(R"(
 _   _                 _          _
| | | | __ _ _ __   __| |_ __ ___| |
| | | |/ _` | '_ \ / _` | '__/ _ \ |
 \ V /| (_| | | | | (_| | | |  __/ |
  \_/  \__,_|_| |_|\__,_|_|  \___|_|)",
               "(" + quarlo::Config::pickEnvironment() + ")");
    start.info("App version:", quarlo::system().getAppVersionCode());
}

template <class Result>
bool isReady(const std::future<Result>& work) {
    return work.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

void signIn(pelk::SocialNetwork network) {
    const pelk::Social& social = *pelk::platform().outside.social;
    if (social.available(network) && !social.isLoggedIn(network)) logIn(network);
}

}  // namespace

Start::Start(std::function<void()> whenOpen) : _whenOpen(std::move(whenOpen)) {
    quarlo::Config& config = quarlo::config();
    configureLoading(config);
    config.loadConfiguration(quarlo::Config::pickEnvironment());
    quarlo::deckService().initService();

    quarlo::RenderService& render = quarlo::renderService();
    render.createWindow(quarlo::system().getScreenSize());
    render.initializeMainFrameBuffer();
    if (!quarlo::host().splash) showLoadingScreen();
    _loading = pelk::start(load());
}

Start::~Start() {
    _loading.stop();
    quarlo::touchInputService().clearTouchReceivers();
    if (_game) screens() = {};
}

pelk::Task Start::load() {
    // The player sees something before anything else is read: the first frame must have begun and ended.
    co_await pelk::nextFrame();
    co_await pelk::nextFrame();
    quarlo::getMemoryReady(megabytesToStart);
    pelk::platform().mixer.openDevice();
    co_await readTables();
    if (quarlo::host().splash) co_await showSplash();
    if (quarlo::config().debug.debugWindowEnabled) _debugWindow.emplace();  // needs the fonts
    quarlo::analytics().start(quarlo::config().game.analyticsTrackingId);
    // Each frame makes one of these shaders ready while the files are read.
    StructureShaders looks;
    co_await readAtlases();
    co_await quarlo::audioService().preloadSounds();
    co_await readRoads();
    _game.emplace(std::move(_tables), std::move(_roads), std::move(looks));
    co_await pelk::nextFrame();
    giveQuests();
    _ui.emplace();
    _ui->onScreen = [this, reported = std::string()](const std::string& screen) mutable {
        if (std::exchange(reported, screen) == screen) return;
        quarlo::analytics().setScreen(screen);
        _openingScreen =
            pelk::performAfterDelay(secondsToOpen, [] { quarlo::getMemoryReady(megabytesToOpen); });
    };
    _ui->showHud();
    _ui->getHudController().show();
    co_await pelk::nextFrame();
    _questNotes.emplace();
    answerGame(screens());
    _cityScreens.emplace(getHudController().getLayer());
    _tutorial.emplace();
    // What is drawn for the first time takes long: first the buttons, then the city, then what lies over it.
    co_await pelk::nextFrame();
    quarlo::renderService().setLayers(_ui->getLayers());
    co_await pelk::nextFrame();
    showMap();
    co_await pelk::nextFrame();
    getMapController().getMap().showColoring();
    co_await pelk::nextFrame();
    prepareFigures();
    co_await pelk::nextFrame();
    co_await prepareDevice();
    signInToNetworks();
    appLife().start(AppLife::Ready::yes);
    while (!isOpen()) co_await pelk::nextFrame();
    // Names and chats come in every script.
    pelk::platform().packReader.run([] { return pelk::DeviceFonts::prepare(), true; }, {});
    if (quarlo::host().debug) _editors.emplace();
    if (_whenOpen) _whenOpen();
}

pelk::Task Start::readTables() {
    quarlo::Config& config = quarlo::config();
    TableReport report;
    auto reading = std::async(std::launch::async, [&report, folder = config.getBundlePath() + "data"] {
        GameTables tables = loadGameTables(folder, report);
        pelk::Json fromServer = composeServerConfiguration(folder + "/server", tables, report);
        return std::pair(std::move(tables), std::move(fromServer));
    });
    while (!isReady(reading)) co_await pelk::nextFrame();
    pelk::Json fromServer;
    std::tie(_tables, fromServer) = reading.get();
    for (const TableProblem& problem : report) startLog.error(describe(problem));
    // What the server said when this version was made: until it is heard, buildings take their time, too.
    // Its quiz questions are for players who are online: the game has some of its own.
    fromServer.erase("quizzes");
    ConfigHelper::mergeIntoConfig(fromServer, _tables);

    configureFramework(_tables, config);
    quarlo::logging().initConfig();
    logStart();
    config.audio = _tables.audio;
    if (quarlo::host().debug) config.audio.musicOn = false;  // developers hear it too often
    config.loadConfiguration(quarlo::Config::pickEnvironment());
    for (const AtlasFile& atlas : _tables.assets.loadingAtlas) {
        quarlo::deckService().loadAtlasMetadata(atlas.atlas, atlas.cache);
    }
}

pelk::Task Start::showSplash() {
    {
        const Splash splash;
        while (!splash.isOver()) co_await pelk::nextFrame();
    }
    showLoadingScreen();
}

pelk::Task Start::readAtlases() {
    quarlo::DeckService& decks = quarlo::deckService();
    co_await decks.loadAtlasMetadataFromConfig();
    quarlo::skeletonFiles().setPlaceholderOverride(
        {_tables.assets.placeholder.skeleton, _tables.assets.placeholder.atlas});
    decks.loadTexturesFromConfig(_tables.assets.textureCaches);
    quarlo::skeletonFiles().readAhead(_tables.assets.skeletonFolders);
    while (decks.isLoading()) co_await pelk::nextFrame();
}

pelk::Task Start::readRoads() {
    const std::string file = quarlo::deckService().pathForBundleFile(_tables.map.roads);
    auto reading = std::async(std::launch::async, [file] {
        const auto json = pelk::parseJson(pelk::files::read(file).value_or(""));
        return json ? quarlo::readTiledMap(*json) : std::nullopt;
    });
    while (!isReady(reading)) co_await pelk::nextFrame();
    std::optional<quarlo::TiledMap> roads = reading.get();
    if (!roads) startLog.error("The city has no streets:", file);
    _roads = std::move(roads).value_or(quarlo::TiledMap());

    // The ground is made in one go: its pictures must be there by then.
    const std::string folder = _tables.map.roads.substr(0, _tables.map.roads.rfind('/') + 1);
    std::vector<std::string> pictures;
    for (const quarlo::TiledMap::Tileset& tileset : _roads.tilesets) {
        if (!tileset.image.empty()) pictures.push_back(folder + tileset.image);
    }
    quarlo::deckService().loadTexturesFromConfig(pictures);
    while (quarlo::deckService().isLoading()) co_await pelk::nextFrame();
}

/// Else the first one who wears or drives something would cost a running frame.
void Start::prepareFigures() {
    std::vector<std::string> clothes, cars, wheels;
    for (const auto& [part, names] : tables().residents.parts)
        clothes.insert(clothes.end(), names.begin(), names.end());
    for (const CarModel& car : tables().cars.models) cars.push_back(car.id);
    for (const CarWheel& wheel : tables().cars.wheels) wheels.push_back(wheel.id);
    quarlo::animationService().addParts("peeps/citizens/peep.json", clothes);
    quarlo::animationService().addParts("cars/cars.json", cars);
    quarlo::animationService().addParts("cars/wheels.json", wheels);
}

/// What the graphics device does for the first time takes it long. Here, behind the loading picture, nobody
/// waits for the blur of the first popup, or for the pixels of the first avatar.
pelk::Task Start::prepareDevice() {
    (void)pelk::platform().renderer.drawOnce({1, 1}, {});
    co_await pelk::nextFrame();
    const auto blurring = getHudController().getLayer()->blur->start();
    co_await pelk::nextFrame();
    co_await pelk::nextFrame();
}

void Start::signInToNetworks() {
    signIn(pelk::SocialNetwork::gameCenter);
    // New players are asked by themselves; afterwards the settings offer it.
    if (SaveFile::exists()) return;
    _signingIn = pelk::performAfterDelay(2, [] { signIn(pelk::SocialNetwork::googlePlay); });
}

void Start::giveQuests() {
    quarlo::AchievementService& quests = _quests.emplace();
    addGameKinds(quests);
    _questReports.emplace();
    cityLoader().addService({.name = "achievements",
                             .record = &quests,
                             .stop =
                                 [&quests] {
                                     quests.stop();
                                     // After a visit none may begin again just for now.
                                     quests.clear();
                                     quests.ignoreDeserialization(false);
                                     // The server may have changed the table since the last load.
                                     quests.initConfig(questTable(tables().quests));
                                 },
                             .start =
                                 [&quests] {
                                     quests.start();
                                     // In a friend's city they count on, but teach nothing.
                                     quests.ignoreDeserialization(getPlayer().isGuesting());
                                     attemptReportLoginEvent();
                                     const bool isTutorialOver =
                                         quests.isQuestCompleted(tables().quests.ftueId);
                                     if (isTutorialOver) getPlayer().verifyStepEightPermanentTriggers();
                                 },
                             .pause =
                                 [&quests] {
                                     quests.stop();
                                     quests.ignoreDeserialization(true);
                                 }});
}

void Start::showMap() {
    quarlo::CameraController& camera = quarlo::cameraController();
    camera.setBounds(tables().misc.cameraBounds);
    camera.setForceBound(true);
    // One slow frame must not make the city jump under the finger.
    camera.getState().setDeltaTimeFunction([] { return gameClock().getSmoothDeltaTime(); });
    camera.setLayers(getMapController().getMapLayers());
    camera.centerCameraPosition();

    quarlo::LayerList layers = getMapController().getVisibleLayers();
    for (const auto& layer : _ui->getLayers()) layers.push_back(layer);
    quarlo::renderService().setLayers(std::move(layers));
    quarlo::renderService().getMainFrameBuffer()->getBuffer()->setClearColor(sea);

    quarlo::TouchInputService& touches = quarlo::touchInputService();
    touches.addTouchReceiver(*_ui);
    touches.addTouchReceiver(getMapController());
    touches.addTouchReceiver(camera);
    touches.start();
}

}  // namespace vandrel
