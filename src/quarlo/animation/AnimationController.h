#pragma once

#include "pelk/render/Texture.h"
#include "pelk/scene/Layer.h"
#include "quarlo/animation/AnimationService.h"
#include "quarlo/animation/Recolor.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace quarlo {

/// A part of an animated figure, drawn with its own colour: a resident's hair, a car's body.
struct AnimationPart {
    /// Stands in the names of the pictures, where a figure has more than one part.
    std::string name = "1";
    /// For `hsv` the shift, as `HSVShader::convertColor` gives it.
    pelk::Color color;
    Recolor recolor = Recolor::none;
    /// The picture from which `lightness` and `saturation` take their colours.
    std::string palette;
};

/// A figure of several parts that plays the animations of one file in step.
class AnimationController {
public:
    struct Options {
        std::string file;
        pelk::Size size;
        pelk::Vec2 offset;
        /// A further offset, for animations that ask for it.
        std::optional<pelk::Vec2> extraOffset;
        bool playOnce = false;
        /// The animation that the figure starts with.
        std::string animation{};
        /// The palettes of its parts stay for the whole run.
        bool strongShaderCache = false;
    };
    /// Without parts the figure is made of one.
    AnimationController(pelk::Layer& layer, Options options, const std::vector<AnimationPart>& parts);

    /// What the owner places and links to a parent.
    [[nodiscard]] pelk::Prop& getTransformProp() { return _transform; }

    /// Plays an animation. Where the file has none of that name in that direction, the last picture stands
    /// still.
    void set(const std::string& name, double direction = 0);
    /// Plays an animation in the direction nearest to the heading, in degrees.
    void setToClosestDirection(const std::string& name, double heading);
    /// nullptr when none plays.
    [[nodiscard]] std::shared_ptr<const AnimationData> getCurrentAnimation() const { return _current; }
    /// Seconds since it began.
    [[nodiscard]] double getTime() const { return _time; }
    /// Plays the animation from its first picture again.
    void reset();
    /// Jumps to a frame by chance, so that figures that stand together don't move as one.
    void randomize();
    /// Takes the figure away.
    void stop();
    void update(double seconds);
    /// Takes it away after one cycle.
    void setPlayOnce(bool once) { _options.playOnce = once; }

    /// Calls back at the end of every cycle, or of the next one only.
    void setOnFinishCallback(std::function<void(AnimationController&)> callback, bool onlyOnce = false) {
        _onFinish = std::move(callback);
        _finishesOnce = onlyOnce;
    }
    /// Its owner hears which animation and direction were chosen for a heading.
    void setObject(std::function<void(const std::string& name, double direction)> onSetAnimation) {
        _onSetAnimation = std::move(onSetAnimation);
    }

    /// The parts stand above each other from here on.
    void setPriority(double priority);
    void setVisible(bool visible) { _main.setVisible(visible); }
    void setColor(pelk::Color color) { _main.setColor(color); }

private:
    struct Part {
        std::string name;
        std::shared_ptr<ImageDeck> deck = std::make_shared<ImageDeck>();
        /// With a palette: its first unit takes the page of the frame.
        std::shared_ptr<pelk::MultiTexture> textures;
        std::shared_ptr<ImageDeck> shown;
        pelk::Prop prop;
    };

    void addPart(pelk::Layer& layer, const AnimationPart& description);
    void play(std::shared_ptr<AnimationData> animation);
    void showFrames();
    void showFrame(Part& part, const std::shared_ptr<ImageDeck>& frame);

    Options _options;
    const NamedAnimations& _animations;
    std::shared_ptr<AnimationData> _current;
    double _time = 0;
    std::function<void(AnimationController&)> _onFinish;
    bool _finishesOnce = false;
    std::function<void(const std::string&, double)> _onSetAnimation;
    pelk::Prop _transform, _main;
    std::vector<std::unique_ptr<Part>> _parts;
};

}  // namespace quarlo
