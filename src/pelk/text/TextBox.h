#pragma once

#include "pelk/scene/Prop.h"
#include "pelk/text/Font.h"

#include <memory>
#include <optional>
#include <string>

namespace pelk {

enum class HAlign { left, center, right };
enum class VAlign { top, center, bottom };
enum class WordBreak { betweenWords, anywhere };

/// UTF-8 text laid out in a rectangle: wrapped, aligned, in any script and direction.
/// By default it reads upright where y grows downwards, as inside skeleton slots; `setYFlip(true)` is for
/// layers and everything else whose y grows upwards.
class TextBox : public Prop {
public:
    TextBox();
    ~TextBox() override;

    void setString(std::string text);
    [[nodiscard]] const std::string& getString() const;
    void setFont(std::shared_ptr<Font> font);
    [[nodiscard]] const std::shared_ptr<Font>& getFont() const;
    /// The letters' size in units of the box, whatever size the font has; multiplied by the text scale.
    void setTextSize(double size);
    [[nodiscard]] double getTextSize() const;
    void setTextScale(double factor);
    /// Letters become smaller until a long text fits into the rectangle, down to this part of their size;
    /// what is longer still ends with "…". By default they stay as they are.
    void setSmallestPart(double part);
    /// Lines wrap at its width; one without width never wraps.
    void setRect(const Rect& rect);
    [[nodiscard]] const Rect& getRect() const;
    void setAlignment(HAlign horizontal, VAlign vertical);
    [[nodiscard]] HAlign getHorizontalAlignment() const;
    [[nodiscard]] VAlign getVerticalAlignment() const;
    void setWordBreak(WordBreak wordBreak);
    /// What is added to the distance of two lines; may be negative.
    void setLineSpacing(double spacing);
    void setYFlip(bool flip);
    /// How far the line climbs for each unit to the right, as on a wall that is seen from the side. Letters
    /// stay upright.
    void setShear(double shear);

    /// Shows the text letter by letter, `speed` of them a second.
    void spool(std::string text, double speed);
    void revealAll();
    [[nodiscard]] bool isSpooling() const;

    /// What the letters cover, in the box's own frame; nothing without text. Fingers find the letters, not
    /// the box.
    [[nodiscard]] std::optional<Rect> getBounds() const override;
    /// Width and height of that, 0 without text.
    [[nodiscard]] Size getStringSize() const;

    /// The same letters once more right behind the text: an outline, when `font` has a stroke, or a shadow,
    /// when there is an offset. It follows the text in everything, and fades with it, but keeps its colour.
    /// The box draws it: there is nothing to insert into a layer.
    void setupShadow(std::shared_ptr<Font> font, Color color, Vec2 offset = {});

    /// Takes the shader's variant for text where it has one.
    void setShader(std::shared_ptr<Shader> shader) override;

    void draw(Painter& painter) const override;

private:
    struct State;
    std::unique_ptr<State> _state;
};

}  // namespace pelk
