#pragma once

#include "pelk/text/TextBox.h"
#include "quarlo/nui/visuals/Visual.h"

#include <memory>
#include <string>

namespace quarlo::nui {

/// Covers a panel with a colour and names it: for trying layouts out, and for plain buttons.
class Debug : public Visual {
public:
    static constexpr const char* kClassName = "quarlo.nui.visuals.Debug";
    static constexpr pelk::Color DEFAULT_COLOR{0.5f, 0.5f, 0.5f, 0.5f};
    /// In pixels, at any scale.
    static constexpr double FONT_SIZE = 12;

    Debug(const std::string& text, pelk::Color color);

    void setText(const std::string& text) { _text.setString(text); }
    [[nodiscard]] const std::string& getText() const { return _text.getString(); }
    void setColor(pelk::Color color) { _visual->setColor(color); }
    [[nodiscard]] pelk::Color getColor() const { return _visual->getColor(); }

    void show(const std::shared_ptr<pelk::Layer>& layer) override;
    void hide(const std::shared_ptr<pelk::Layer>& layer) override;
    void updateLayout(Panel& panel, pelk::Vec2 place) override;
    void updateClipping(const std::shared_ptr<pelk::ScissorRect>& rect) override;

private:
    std::shared_ptr<pelk::Prop> _visual;
    pelk::TextBox _text;
};

}  // namespace quarlo::nui
