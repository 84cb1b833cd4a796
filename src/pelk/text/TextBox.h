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
/// By default it runs downwards in a frame whose y grows upwards; `setYFlip` serves frames whose y grows
/// downwards.
class TextBox : public Prop {
public:
    TextBox();
    ~TextBox() override;

    /// Also with a number: shown in its text form.
    void setString(std::string text);
    [[nodiscard]] const std::string& getString() const;
    void setFont(std::shared_ptr<Font> font);
    [[nodiscard]] const std::shared_ptr<Font>& getFont() const;
    /// Letter height; glyphs of the font are scaled where it has another size. The owner's scale factor is
    /// applied.
    void setTextSize(double size);
    [[nodiscard]] double getTextSize() const;
    void setTextScale(double factor);
    void setRect(const Rect& rect);
    [[nodiscard]] const Rect& getRect() const;
    void setAlignment(HAlign horizontal, VAlign vertical);
    void setWordBreak(WordBreak wordBreak);
    void setLineSpacing(double spacing);
    void setYFlip(bool flip);
    /// Slants the letters: the shift in x for each unit of height.
    void setShear(double shear);

    /// Shows the text letter by letter, `speed` of them a second.
    void spool(std::string text, double speed);
    void revealAll();
    [[nodiscard]] bool isSpooling() const;

    /// What the letters cover, in the box's own frame; nothing without text. Fingers find the letters, not
    /// the box.
    [[nodiscard]] std::optional<Rect> bounds() const override;
    /// Width and height of that, 0 without text.
    [[nodiscard]] Size getStringSize() const;

    enum class ShadowColor { ownerAlpha, sameAsText };
    /// A second box right behind this one that shows the same text in `font`, as an outline or a shadow. From
    /// now on it follows text, size, alignment, colour, visibility, clip, spooling, word break, shader and
    /// priority. Its place, rectangle and `alpha` are its owner's to set. With `ownerAlpha` all four of its
    /// channels are alpha × the text's own alpha.
    TextBox& setupShadow(std::shared_ptr<Font> font, ShadowColor color = ShadowColor::ownerAlpha);
    [[nodiscard]] TextBox* shadow() const;
    void setShadowAlpha(float alpha);

    // What the shadow follows, on top of the setters above.
    void setTextColor(Color color);
    void setShader(std::shared_ptr<Shader> shader) override;

    void draw(Painter& painter) const override;

private:
    struct State;
    std::unique_ptr<State> _state;
};

}  // namespace pelk
