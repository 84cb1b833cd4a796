#include "vandrel/game/map/missions/ParadeObject.h"

#include "quarlo/audio/AudioService.h"
#include "quarlo/base/Random.h"
#include "quarlo/config/Config.h"
#include "quarlo/events/Events.h"
#include "quarlo/rig/SlotTextBox.h"
#include "quarlo/shaders/HSVShader.h"
#include "quarlo/system/FontFactory.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/missions/BookMissionController.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

quarlo::DrawableDescription lookOfLetter() {
    quarlo::SkeletonLayer skeleton{.file = "ui/main_screen/snake_letter_item.json",
                                   .animations = {{"idle", "idle_active"},
                                                  {"idle_inactive", "idle_inactive"},
                                                  {"lost", "lost"},
                                                  {"picked_up", "picked_up"}}};
    return {.layers = {{.id = "letter", .offset = {0, 62}, .kind = std::move(skeleton)}}};
}

/// It looks like the letter at the screen's edge that it stands for.
void writeAsInTheWord(quarlo::SlotTextBox& text) {
    constexpr double fontSize = 32, sink = 20;
    text.setFont(quarlo::fontFactory().getFont(quarlo::config().fonts["source_code_pro"], fontSize));
    pelk::Rect place = text.getRect();
    place.yMin -= sink;
    place.yMax -= sink;
    text.setRect(place);
}

const quarlo::MapObjectRotation& rotationOf(const RoadblockDescription& blocks, int rotation) {
    static const quarlo::MapObjectRotation none;
    if (blocks.variations.empty() || blocks.variations.front().empty()) return none;
    const auto& rotations = blocks.variations.front();
    return rotations[static_cast<std::size_t>(std::clamp(rotation, 1, static_cast<int>(rotations.size())) -
                                              1)];
}

const RoadblockDescription& blocksOf(int color) {
    const MissionObjects& objects = tables().missionObjects;
    return color > 0 ? objects.colorBlock : objects.roadblock;
}

void tint(quarlo::GameObject& object, int color) {
    const std::vector<HsvShift>& colors = tables().missionObjects.colors;
    if (color < 1 || color > static_cast<int>(colors.size())) return;
    const HsvShift& shift = colors[static_cast<std::size_t>(color - 1)];
    for (quarlo::SkeletonObject* skeleton : object.getRigSkeletons()) {
        skeleton->getMainProp().setColor(
            quarlo::HSVShader::convertColor(shift.hue, shift.saturation, shift.value, shift.alpha));
        skeleton->setShader(quarlo::hsvShader().getShader());
    }
}

}  // namespace

ParadeObject::ParadeObject(const std::string& id, const quarlo::DrawableDescription& look, Glow glow,
                           quarlo::Footprint size)
    : GameObject(getMap().getObjectLayer()), _size(size) {
    loadConfig(id, look);
    for (quarlo::SkeletonObject* skeleton : getRigSkeletons()) {
        skeleton->setStartTime(skeleton->getAnimationLength() * quarlo::randomSource().part());
    }
    if (glow == Glow::no) return;
    _glow.emplace(getMap().getColoringLayer());
    _glow->shineAround(*this);
}

void ParadeObject::setPos(quarlo::Cell cell) {
    _cell = cell;
    getProp().setLoc(getMap().getGeometry().getWorldPosFromCell(cell));
}

void ParadeObject::destroy() {
    GameObject::destroy();
    if (_glow) _glow->destroy();
}

void ParadeObject::playOnceThen(const std::string& animation, const std::string& idle) {
    for (quarlo::SkeletonObject* skeleton : getRigSkeletons()) {
        skeleton->switchAnimation(animation, quarlo::Playing::once, {}, idle);
    }
}

Star::Star()
    : ParadeObject("star", tables().missionObjects.star, Glow::yes, tables().missionObjects.star.size) {}

void Star::collect() {
    if (_collected) return;
    quarlo::events().fire(CollectedStar{std::static_pointer_cast<Star>(shared_from_this())});
    getBookMissionController().onStarCollected(*this);
    quarlo::audioService().playSound("parade_collect_item");
    _collected = true;
    playOnceThen("picked_up", "idle_nothing");
}

Letter::Letter(const std::string& letter) : ParadeObject("Letter", lookOfLetter()), _letter(letter) {
    for (quarlo::SkeletonObject* skeleton : getRigSkeletons()) {
        for (const char* tag : {"SNAKE_LETTER_ACTIVE", "SNAKE_LETTER_INACTIVE"}) {
            skeleton->setString(tag, letter);
            if (quarlo::SlotTextBox* text = skeleton->getTextBox(tag)) writeAsInTheWord(*text);
        }
    }
}

void Letter::collect() {
    quarlo::events().fire(CollectedLetter{std::static_pointer_cast<Letter>(shared_from_this())});
    getBookMissionController().onLetterCollected(*this);
    quarlo::audioService().playSound("parade_collect_item");
}

ColorKey::ColorKey(int color)
    : ParadeObject("ColorKey", tables().missionObjects.colorKey, Glow::yes,
                   tables().missionObjects.colorKey.size),
      _color(color) {
    tint(*this, color);
}

void ColorKey::collect() {
    quarlo::events().fire(CollectedColorKey{std::static_pointer_cast<ColorKey>(shared_from_this())});
    getBookMissionController().onColorKeyCollected(*this);
    quarlo::audioService().playSound("parade_collect_item");
}

void ColorKey::colorCollected() {
    _collected = true;
    playOnceThen("picked_up", "idle_nothing");
}

ParadeRoadblock::ParadeRoadblock(int rotation, int color)
    : ParadeObject("road_block", rotationOf(blocksOf(color), rotation).look, Glow::yes,
                   rotationOf(blocksOf(color), rotation).size),
      _rotation(rotation),
      _color(color) {
    setPriorityOffset(-10000);
    if (!blocksOf(color).noOffset) {
        const double half = getMap().getGeometry().getCellSize().height / 2;
        for (const auto& layer : getLayers()) layer->node().addLoc({0, half});
    }
    if (blocksOf(color).shader) tint(*this, color);
}

void ParadeRoadblock::open() { playOnceThen("opening", "idle_empty"); }

ParadeStructureMarker::ParadeStructureMarker(int number)
    : ParadeObject("parade_structure_marker", tables().missionObjects.structureMarker, Glow::no,
                   tables().missionObjects.structureMarker.size) {
    setPriorityOffset(-10000);
    for (quarlo::SkeletonObject* skeleton : getRigSkeletons()) {
        skeleton->setString("VISIT_BUILDING_NUMBER", std::to_string(number));
    }
}

void ParadeStructureMarker::setPosOnStructure(const quarlo::MapObject& structure) {
    const int height = structure.getVerticalSize();
    setPos(structure.getCellPos() + quarlo::Cell{-height, height});
}

void ParadeStructureMarker::setNextTarget() {
    for (quarlo::SkeletonObject* skeleton : getRigSkeletons()) {
        skeleton->switchAnimation("idle_goal", quarlo::Playing::inLoop);
    }
}

void ParadeStructureMarker::onReached() {
    quarlo::audioService().playSound("parade_collect_item");
    playOnceThen("picked_up", "idle_nothing");
}

}  // namespace vandrel
