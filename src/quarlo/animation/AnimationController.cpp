/*
 * Shows a figure as a stack of props, one for each part, which take their frames from one shared
 * clock. set and setToClosestDirection choose an animation, play makes it current, and update
 * moves the clock on and lets showFrames hand out the pictures. The props hang in a chain: the
 * parts on _main, which carries the offset of the animation, and _main on _transform, which the
 * owner places. A part is only touched when its frame changes.
 */
#include "quarlo/animation/AnimationController.h"

#include "quarlo/base/Random.h"
#include "quarlo/shaders/HSVShader.h"
#include "quarlo/shaders/LightnessShader.h"
#include "quarlo/shaders/SaturationShader.h"
#include "quarlo/system/DeckService.h"

#include <cmath>
#include <limits>

namespace quarlo {
namespace {

std::shared_ptr<pelk::Shader> shaderFor(Recolor recolor) {
    switch (recolor) {
        case Recolor::none:
            return nullptr;
        case Recolor::hsv:
            return hsvShader().getShader();
        case Recolor::lightness:
            return lightnessShader().getShader();
        case Recolor::saturation:
            return saturationShader().getShader();
    }
    return nullptr;
}

// The shorter way round, from 0 to 180: 350 and 10 differ by 340, whose remainder is -20, so the
// turn is 20.
double turnBetween(double a, double b) { return std::abs(std::remainder(a - b, 360)); }

}  // namespace

// _options is declared before _animations and so is filled first; the file name is read from there
// because the argument has been moved from. The part names go to the service before an animation
// is set, as getFrame has nothing for a part that wasn't prepared.
AnimationController::AnimationController(pelk::Layer& layer, Options options,
                                         const std::vector<AnimationPart>& parts)
    : _options(std::move(options)), _animations(animationService().getNamedAnimations(_options.file)) {
    _main.setParent(&_transform);
    std::vector<std::string> names;
    for (const AnimationPart& part : parts.empty() ? std::vector<AnimationPart>(1) : parts) {
        addPart(layer, part);
        names.push_back(part.name);
    }
    animationService().addParts(_options.file, names);
    // Most animations that need no heading tell no direction, either.
    if (!_options.animation.empty()) setToClosestDirection(_options.animation, 0);
}

void AnimationController::addPart(pelk::Layer& layer, const AnimationPart& description) {
    Part& part = *_parts.emplace_back(std::make_unique<Part>());
    part.name = description.name;
    part.prop.setParent(&_main);
    part.prop.setColor(description.color);
    part.prop.setShader(shaderFor(description.recolor));
    part.prop.setPriority(_main.getPriority() + static_cast<double>(_parts.size()));
    if (!description.palette.empty()) {
        part.textures = std::make_shared<pelk::MultiTexture>(2);
        const Keep keep = _options.strongShaderCache ? Keep::forever : Keep::whileUsed;
        part.textures->set(1, deckService().getTextureData(description.palette, keep, Decode::later).texture);
    }
    layer.insert(part.prop);
}

// The direction has to match exactly. Where nothing fits, _current is emptied but the props keep
// their decks, unlike in stop.
void AnimationController::set(const std::string& name, double direction) {
    const auto directions = _animations.find(name);
    if (directions == _animations.end()) return play(nullptr);
    const auto animation = directions->second.find(direction);
    play(animation != directions->second.end() ? animation->second : nullptr);
}

void AnimationController::setToClosestDirection(const std::string& name, double heading) {
    const auto directions = _animations.find(name);
    if (directions == _animations.end()) return;
    std::shared_ptr<AnimationData> closest;
    double smallest = std::numeric_limits<double>::max();
    // Heading 350 with directions 0 and 270 gives turns of 10 and 80, so 0 wins. Of two equal
    // turns the first one met stays.
    for (const auto& [direction, animation] : directions->second) {
        const double turn = turnBetween(direction, heading);
        if (turn >= smallest) continue;
        smallest = turn;
        closest = animation;
    }
    if (!closest) return;
    play(closest);
    if (_onSetAnimation) _onSetAnimation(name, closest->direction);
}

// An animation that plays already goes on without a jump. For another one `shown` is emptied, so
// that showFrame applies the new offset even where the picture is the same.
void AnimationController::play(std::shared_ptr<AnimationData> animation) {
    if (animation == _current) return;
    _current = std::move(animation);
    for (const auto& part : _parts) part->shown = nullptr;
    reset();
}

void AnimationController::reset() {
    _time = 0;
    showFrames();
}

void AnimationController::randomize() {
    if (!_current) return;
    // Drawing the full frame count gives the time of a whole cycle, which getFrameIndex wraps to
    // the first picture.
    _time = _current->frameLength * randomSource().whole(1, static_cast<int>(_current->getFrameCount()));
    showFrames();
}

void AnimationController::stop() {
    _current = nullptr;
    _time = 0;
    for (const auto& part : _parts) {
        part->shown = nullptr;
        part->prop.setDeck(nullptr);
    }
}

void AnimationController::update(double seconds) {
    if (!_current) return;
    _time += seconds;
    const double length = _current->getLength();
    const bool finished = _onFinish && _time >= length;
    // What ran past the end is kept, so that cycles don't drift: at 2.1 seconds of 2 the next one
    // starts at 0.1.
    if (finished) _time -= length;
    if (_options.playOnce && _time >= length) {
        stop();
    } else {
        showFrames();
    }
    if (!finished) return;
    // A copy, and the last thing to happen: it may set another one, or end this figure.
    const auto callback = _onFinish;
    // Cleared before the call, so that a callback set from inside it isn't wiped out.
    if (_finishesOnce) _onFinish = nullptr;
    callback(*this);
}

void AnimationController::showFrames() {
    if (!_current) return;
    for (const auto& part : _parts) {
        const std::shared_ptr<ImageDeck> frame = _current->getFrame(_time, part->name);
        if (frame && frame != part->shown) showFrame(*part, frame);
    }
}

void AnimationController::showFrame(Part& part, const std::shared_ptr<ImageDeck>& frame) {
    part.shown = frame;
    part.deck->showFrameOf(*frame);
    part.deck->setRect(pelk::Rect::centered(_options.size));
    if (part.textures) {
        part.textures->set(0, frame->getTexture());
        part.deck->setTexture(part.textures);
    } else {
        part.deck->setTexture(frame->getTexture());
    }
    part.prop.setDeck(part.deck);

    const bool extra = _current->extraOffset && _options.extraOffset;
    pelk::Vec2 place = (extra ? *_options.extraOffset : _options.offset) + _current->offset;
    // x changes its sign when just one of the flags is set: a mirrored frame turns 3 into -3, and
    // with flipOffsetX as well it stays 3.
    if (frame->flipRectOffsetX != _current->flipOffsetX) place.x = -place.x;
    _main.setLoc(place);
}

void AnimationController::setPriority(double priority) {
    _main.setPriority(priority);
    for (std::size_t i = 0; i < _parts.size(); ++i) {
        _parts[i]->prop.setPriority(priority + static_cast<double>(i + 1));
    }
}

}  // namespace quarlo
