#include "vandrel/game/map/manipulators/Spotlight.h"

#include "pelk/scene/Painter.h"
#include "quarlo/shaders/pictureShader.h"
#include "vandrel/game/base/paintedPictures.h"
#include "vandrel/game/map/MapController.h"

#include <cmath>
#include <numbers>
#include <utility>

namespace vandrel {
namespace {

using pelk::Vec2;

// Units of the map.
constexpr double lifted = 28, starSize = 1.1, paper = 9;
constexpr double glowReach = 3.6;  // cells in which free places are seen

/// The star's outline in the colour of paper.
const char* const paperSource = R"(
uniform sampler2D source;
void main() {
    float alpha = texture2D(source, uvVarying).a * colorVarying.a;
    gl_FragColor = vec4(1.0, 0.992, 0.961, 1.0) * smoothstep(0.3, 0.7, alpha);
})";

const quarlo::MapGeometry& geometry() { return mapController().getMap().getGeometry(); }

}  // namespace

Spotlight::Spotlight() {
    constexpr double everywhere = 1e6;
    const auto drawnBy = [this](void (Spotlight::*draw)(pelk::Painter&) const) {
        return std::make_shared<pelk::CallbackDeck>(
            pelk::Rect::centered({everywhere, everywhere}),
            [this, draw](pelk::Painter& painter) { (this->*draw)(painter); });
    };
    _freeCells.setDeck(drawnBy(&Spotlight::drawFreeCells));
    _stage.setDeck(drawnBy(&Spotlight::drawStage));
    _edge.setDeck(drawnBy(&Spotlight::drawEdge));
    _hearts.setDeck(drawnBy(&Spotlight::drawHearts));

    constexpr double aboveGround = 1000;
    _freeCells.setPriority(aboveGround);
    double below = 5;
    for (pelk::Prop* prop : {&_dim, &_stage, &_edge, &_hearts})
        prop->setPriority(StructureMap::TOP_PRIORITY - below--);
}

Spotlight::~Spotlight() = default;

void Spotlight::show(Scene scene) {
    const bool isNew = !_scene.star;
    if (_scene.star != scene.star) land();
    _scene = std::move(scene);
    const std::shared_ptr<Structure>& star = _scene.star;
    const Vec2 middle = geometry().middleOf(star->getCellSize());
    star->getPictures().setLoc(middle + Vec2{0, lifted});
    star->getPictures().setScl(starSize);
    _dim.setLoc(star->getProp().getLoc() + middle);
    if (!isNew) return;

    if (!_cell) {
        const pelk::Size cell = geometry().cellSize();
        _cell = pictureOf("particles/placing/cell.png", cell);
        _shadow = pictureOf("particles/placing/shadow.png", cell);
        _heart = pictureOf("particles/placing/gain.png", {100, 100});
        // Beyond its rim the picture goes on as it ends.
        constexpr double cells = 10, far = 6;
        const auto dim = pictureOf("particles/placing/dim.png",
                                   {cells * cell.width * (1 + 2 * far), cells * cell.height * (1 + 2 * far)});
        dim->setUVRect({-far, 1 + far, 1 + far, -far});
        _dim.setDeck(dim);
        _edge.setShader(quarlo::pictureShader(paperSource, {{"source", pelk::ShaderProgram::Sampler{0}}}));
    }
    pelk::Layer& layer = *mapController().getMap().getObjectLayer();
    for (pelk::Prop* prop : {&_freeCells, &_dim, &_stage, &_edge, &_hearts}) layer.insert(*prop);
    constexpr double seconds = 0.3;
    _dim.setColor(faded(0));
    _dimming = _dim.seekColor({}, seconds);
}

void Spotlight::hide() {
    land();
    _scene = {};
    _dimming.stop();
    for (pelk::Prop* prop : {&_freeCells, &_dim, &_stage, &_edge, &_hearts}) {
        if (pelk::Layer* layer = prop->getLayer()) layer->remove(*prop);
    }
}

void Spotlight::land() {
    if (!_scene.star || _scene.star->isDestroyed()) return;
    _scene.star->getPictures().setLoc(geometry().middleOf(_scene.star->getCellSize()));
    _scene.star->getPictures().setScl(1);
}

void Spotlight::drawFreeCells(pelk::Painter& painter) const {
    const Vec2 middle = _scene.star->getCenterCellPos();
    for (const quarlo::Cell cell : _scene.freeCells) {
        const double distance = std::hypot(cell.x - middle.x, cell.y - middle.y);
        const auto glow = static_cast<float>(std::clamp(1 - distance / glowReach, 0.0, 1.0));
        paint(painter, *_cell, geometry().centerOf(cell), 1, faded(glow));
    }
}

void Spotlight::drawStage(pelk::Painter& painter) const {
    constexpr pelk::Color refused{0.95F, 0.35F, 0.35F, 1};
    quarlo::forEachCell(_scene.star->getCellPos(), _scene.star->getCellSize(), [&](quarlo::Cell cell) {
        const Vec2 place = geometry().centerOf(cell);
        paint(painter, *_cell, place, 1.12, _scene.fits ? pelk::Color{} : refused);
        paint(painter, *_shadow, place, 1);
    });
}

void Spotlight::drawHearts(pelk::Painter& painter) const {
    for (const auto& structure : _scene.glad) {
        const Vec2 middle = geometry().middleOf(structure->getCellSize());
        const double roof = 90.0 * structure->getVerticalSize();
        paint(painter, *_heart, structure->getProp().getLoc() + Vec2{middle.x, roof}, 0.9);
    }
}

/// The star's own pictures once more all around it.
void Spotlight::drawEdge(pelk::Painter& painter) const {
    constexpr int steps = 12;
    for (quarlo::SkeletonObject* skeleton : _scene.star->getSkeletons()) {
        const pelk::Prop& picture = skeleton->getMainProp();
        for (int i = 0; i < steps; ++i) {
            const double angle = 2 * std::numbers::pi * i / steps;
            pelk::Transform place = picture.getWorldTransform();
            place.tx += paper * std::cos(angle);
            place.ty += paper * std::sin(angle);
            painter.push(place);
            picture.draw(painter);
            painter.pop();
        }
    }
}

}  // namespace vandrel
