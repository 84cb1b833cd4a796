#include "vandrel/game/map/structures/Structure.h"

#include "pelk/scene/Painter.h"
#include "quarlo/audio/AudioService.h"
#include "quarlo/device/Host.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/localization/durations.h"
#include "quarlo/serialization/append.h"
#include "quarlo/system/RenderService.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/reports.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/FunCircle.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/bubbles/BubbleBase.h"
#include "vandrel/game/map/bubbles/TimerBubble.h"
#include "vandrel/game/map/inFront.h"
#include "vandrel/game/map/savedPlace.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/StructureServices.h"
#include "vandrel/game/map/structures/StructureShaders.h"
#include "vandrel/game/player/Scores.h"
#include "vandrel/game/player/currentPlayer.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace vandrel {
namespace {

using pelk::Json;
using quarlo::append;

template <class T>
void write(Json& record, const char* key, const std::optional<T>& value) {
    if (value) append(record, key, *value);
}

Json toJson(const UpgradeData& upgrade) {
    Json record = {{"upgrade", upgrade.upgrade}, {"different", upgrade.different}};
    write(record, "colorType", upgrade.colorType);
    write(record, "index", upgrade.index);
    return record;
}

std::optional<UpgradeData> readUpgrade(const quarlo::SavedRecord& record) {
    UpgradeData upgrade;
    if (!record.read("upgrade", upgrade.upgrade)) return std::nullopt;
    record.read("colorType", upgrade.colorType);
    record.read("index", upgrade.index);
    record.read("different", upgrade.different);
    return upgrade;
}

}  // namespace

Structure::Structure(std::shared_ptr<pelk::Layer> layer, std::shared_ptr<pelk::Layer> coloringLayer)
    : MapObject(std::move(layer)), _coloringLayer(std::move(coloringLayer)) {
    getProp().setColorParent(&_shade);
}

Structure::~Structure() = default;

void Structure::loadConfig(const StructureRecord& record, int variation, int rotation) {
    _record = &record;
    variation = std::clamp(variation, 1, static_cast<int>(record.variations.size()));
    MapObject::loadConfig(record.id, record, variation, rotation);
    _boughtForCoins = record.price;
    randomizeRigAnimations();
    refreshHSV();
}

quarlo::LocalizedString Structure::getName() const {
    return quarlo::tr(_record->name.key, _record->name.english);
}

double Structure::getScore() const {
    const StructureRecord* const target =
        _upgradeData ? tables().structures.find(_upgradeData->upgrade) : nullptr;
    const double price = target ? target->price : _boughtForCoins;
    const double level = target ? target->level.value_or(0) : getLevel();
    return price * level * tables().misc.structureLevelScoreKoef;
}

// Construction

quarlo::EventArgument StructureBuilt::argument() const { return structure->getId(); }
quarlo::EventArgument StructureUpgraded::argument() const { return successor->getId(); }

void Structure::startConstructionTimer(double seconds, std::optional<UpgradeData> upgrade) {
    city().catchUp(*this);  // what it missed out of view is no building time
    if (quarlo::host().unlocked) seconds = 0;
    _constructionTimer = _constructionTimerStart = seconds;
    _upgradeData = std::move(upgrade);
    if (seconds <= 0) {
        finishConstructionTimer(Opening::byPlayer);
        return;
    }
    addConstructionShader();
    update(0);
}

void Structure::completeBuilding() { finishConstructionTimer(Opening::atOnce); }

void Structure::updateConstructionTimer(double seconds) {
    if (!isConstructing()) return;
    _constructionTimer -= seconds;
    if (_constructionTimer > 0) {
        updateConstructionBubble();
    } else {
        const bool waits = hasTrigger(PermanentTriggers::MANUAL_FINISH_CONSTRUCTION);
        finishConstructionTimer(waits ? Opening::byPlayer : Opening::atOnce);
    }
}

void Structure::updateConstructionBubble() {
    if (!_constructionBubble) {
        _constructionBubble = std::make_shared<ConstructionTimerBubble>(getLayer(), *this);
        _constructionBubble->setPriority(getPriority() + InFront::timeLeft);
        _constructionBubble->show();
    }
    _constructionBubble->setTime(quarlo::shortTime(_constructionTimer));
    _constructionBubble->setProgress(1 - _constructionTimer /
                                             std::max(_constructionTimerStart, _constructionTimer));
}

void Structure::finishConstructionTimer(Opening opening) {
    // An upgrade takes this structure off the map and out of every list.
    const std::shared_ptr<Structure> alive = shared_from_this();
    _constructionTimer = _constructionTimerStart = 0;
    endBubble(_constructionBubble);
    removeConstructionShader();
    // What a friend builds is the friend's own game's to finish.
    if (!city().visited()) handOver(opening);
}

void Structure::handOver(Opening opening) {
    playerScores().addCityScore(getScore());
    reportLeaderboardScore("city_score", playerScores().getCityScore());
    const StructureServices& services = structureServices();
    if (const std::optional<UpgradeData> upgrade = std::exchange(_upgradeData, {})) {
        services.finishUpgrade(*upgrade, shared_from_this(), opening);
    } else {
        services.finishBuying(shared_from_this());
    }
}

// Colours

void Structure::setHSV(std::optional<std::string> type, std::optional<int> index) {
    _hsvType = std::move(type);
    _hsvIndex = index;
    refreshHSV();
}

void Structure::setDecay(bool decayed) {
    if (decayed == _decayed) return;
    _decayed = decayed;
    refreshHSV();
}

void Structure::showConstruction(bool shown) {
    if (shown == _showsConstruction) return;
    _showsConstruction = shown;
    refreshHSV();
}

void Structure::refreshHSV() {
    const StructureShaders& shaders = structureShaders();
    const Decay decay = _decayed ? Decay::shabby : Decay::none;
    StructureLook look;
    if (_showsConstruction) {
        look = shaders.construction();
    } else if (_hsvType && _hsvIndex) {
        look = shaders.repainted(*_hsvType, *_hsvIndex, decay);
    } else if (!_record->ignoreVisualDecay) {
        look = shaders.plain(decay);
    }
    for (quarlo::SkeletonObject* skeleton : getRigSkeletons()) {
        skeleton->setTextureUnits(look.textures);
        skeleton->setShader(look.shader);
    }
}

bool Structure::updatePlaceholder() {
    if (!MapObject::updatePlaceholder()) return false;
    randomizeRigAnimations();
    refreshHSV();
    return true;
}

// Selection

void Structure::onSelected(Quiet quiet) {
    if (quiet == Quiet::no) quarlo::audioService().playSound(getSelectSound());
}

// The parade

void Structure::addObjectInProximity(const std::shared_ptr<quarlo::GameObject>& object) {
    removeObjectInProximity(object);
    _objectsInProximity.push_back(object);
}

void Structure::removeObjectInProximity(const std::shared_ptr<quarlo::GameObject>& object) {
    std::erase_if(_objectsInProximity, [&](const auto& listed) { return listed.lock() == object; });
}

bool Structure::isObstructing() const {
    return std::any_of(_objectsInProximity.begin(), _objectsInProximity.end(),
                       [](const auto& listed) { return !listed.expired(); });
}

void Structure::fade(bool visible) { fadeTo(visible ? pelk::Color{} : pelk::Color{0.5f, 0.5f, 0.5f, 0.5f}); }

void Structure::fadeTo(pelk::Color color) {
    constexpr double seconds = 0.5;
    _fadeAction.stop();
    _fadeAction = _shade.seekColor(color, seconds);
}

// For developers

void Structure::createEntranceObjects() {
    constexpr double topmost = 1000000;
    const quarlo::MapGeometry& geometry = getMapController().getMap().getGeometry();
    const auto [width, height] = quarlo::renderService().getWindowSize();
    _entranceProps.clear();
    for (const Entrance& entrance : getEntrances()) {
        const pelk::Vec2 way = geometry.getOffsetFromCell(entrance.dir);
        const auto paint = [way](pelk::Painter& painter) {
            constexpr pelk::Color red{1, 0, 0, 1};
            constexpr double door = 50, outside = 20, line = 4;
            painter.fillRect(pelk::Rect::centered({door, door}), red);
            painter.line({}, way, line, red);
            const double half = outside / 2;
            painter.fillRect({way.x - half, way.y - half, way.x + half, way.y + half}, red);
        };
        auto mark = std::make_unique<pelk::Prop>();
        mark->setDeck(std::make_shared<pelk::CallbackDeck>(
            pelk::Rect::centered({width / 2 + entrance.offset.x, height / 2 + entrance.offset.y}), paint));
        mark->setParent(&getMapController().getMap().getOrigin());
        mark->setLoc(geometry.getWorldPosFromCell(getCellPos() + entrance.cell));
        mark->setPriority(topmost);
        _entranceProps.push_back(std::move(mark));
    }
}

void Structure::toggleEntranceDisplay() {
    if (_entranceProps.empty()) createEntranceObjects();
    _entrancesDisplayed = !_entrancesDisplayed;
    for (const auto& mark : _entranceProps)
        _entrancesDisplayed ? getLayer()->insert(*mark) : getLayer()->remove(*mark);
}

// On the map

void Structure::addFunCircle() {
    if (_funCircle || _record->funCircleScale <= 0) return;
    _funCircle = std::make_unique<FunCircle>(_coloringLayer);
    _funCircle->setScale(_record->funCircleScale);
    // Not its colour: the town stays bright around a house that steps back for a parade.
    _funCircle->getProp().setTransformParent(&getProp());
    _litArea = _funCircle->getArea();
}

void Structure::onCameraMove(const pelk::Rect& seen) {
    // Its light reaches much further than the house: the town would lose its colours before the player's
    // eyes.
    if (!_funCircle) return;
    _funCircle->getProp().setVisible(_litArea.xMin < seen.xMax && _litArea.xMax > seen.xMin &&
                                     _litArea.yMin < seen.yMax && _litArea.yMax > seen.yMin);
}

void Structure::destroyFunCircle() { _funCircle = nullptr; }

void Structure::changeFun(int discs) {
    const pelk::Vec2 center = getCenterCellPos();
    const quarlo::Cell cell{static_cast<int>(std::floor(center.x)), static_cast<int>(std::floor(center.y))};
    getMapController().getFunMap().setFun(cell, _funRadius, discs);
}

void Structure::onMapAdd() {
    _resident.showSign();
    addFunCircle();
    _funRadius = _record->funCircleScale;
    if (_funRadius > 0) changeFun(1);
}

void Structure::onMapRemoval() {
    _missionMark.endSign();  // the mark itself stays: a successor takes it over
    if (_funRadius > 0) changeFun(-1);
    _funRadius = 0;
}

void Structure::update(double seconds) {
    MapObject::update(seconds);
    updateConstructionTimer(seconds);
}

void Structure::setPriority(double priority) {
    MapObject::setPriority(priority);
    _resident.showSign();
    _missionMark.followPriority();
    if (_constructionBubble) _constructionBubble->setPriority(getPriority() + InFront::timeLeft);
}

void Structure::destroy() {
    _resident.endSign();
    endBubble(_constructionBubble);
    _missionMark.unmarkForMission();
    destroyFunCircle();
    _entranceProps.clear();
    MapObject::destroy();
}

// Saving

Json Structure::serialize() const {
    constexpr std::size_t mostMembers = 20;
    Json record = quarlo::makeRecord(mostMembers);
    append(record, "id", getId());
    append(record, "variation", getVariation());
    append(record, "rotation", getRotation());
    append(record, "boughtForCoins", _boughtForCoins);
    Json place = quarlo::makeRecord(2);
    append(place, "x", getCellPos().x);
    append(place, "y", getCellPos().y);
    append(record, "pos", std::move(place));
    append(record, "pastPriority", getPriority());
    write(record, "friendId", _resident.getFriend());
    write(record, "hsvIndex", _hsvIndex);
    write(record, "hsvType", _hsvType);
    if (isConstructing()) {
        append(record, "constructionTimer", _constructionTimer);
        append(record, "constructionTimerStart", _constructionTimerStart);
    }
    if (_upgradeData) append(record, "upgradeData", toJson(*_upgradeData));
    return record;
}

void Structure::deserialize(const quarlo::SavedRecord& record) {
    record.read("hsvIndex", _hsvIndex);
    record.read("hsvType", _hsvType);
    std::string id;
    int variation = 1, rotation = 1;
    record.read("id", id);
    record.read("variation", variation);
    record.read("rotation", rotation);
    const StructureRecord* const kind = tables().structures.find(id);
    assert(kind && "the factory makes no structure whose kind is unknown");
    loadConfig(*kind, variation, rotation);

    setCellPos(readPlace(record));
    record.read("boughtForCoins", _boughtForCoins);
    std::optional<std::string> friendId;
    if (record.read("friendId", friendId)) _resident.setFriend(std::move(friendId));
    double priority = -1;
    record.read("pastPriority", priority);
    setPriority(priority);
    record.read("constructionTimer", _constructionTimer);
    record.read("constructionTimerStart", _constructionTimerStart);
    if (record.has("upgradeData")) _upgradeData = readUpgrade(record.at("upgradeData"));
    if (isConstructing()) addConstructionShader();
}

}  // namespace vandrel
