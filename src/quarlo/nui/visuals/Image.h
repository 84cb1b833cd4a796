#pragma once

#include "quarlo/nui/Extent.h"
#include "quarlo/nui/bits.h"
#include "quarlo/nui/visuals/Prop.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace quarlo::nui {

/// A picture. Without a size it shows only where it is stretched.
class Image : public Prop {
public:
    static constexpr const char* kClassName = "quarlo.nui.visuals.Image";

    struct Settings {
        /// Names of pictures: one, or as many as the shader takes.
        std::vector<std::string> texture;
        Extent size{};
        Align align = Align::Center;
        /// The point of the picture that stands in its place.
        pelk::Vec2 pivot{};
        std::optional<pelk::Color> color{};
        std::string name{};
        Stretch flags = Stretch::None;
        /// Repeats once per size where it is stretched. The picture needs a file of its own: one from an
        /// atlas would go on with its neighbours.
        bool wrap = false;
        std::shared_ptr<pelk::Shader> shader{};
        pelk::Blend blend = pelk::Blend::normal;
    };
    explicit Image(const Settings& settings, const std::optional<pelk::Color>& color = {});

    void updateLayout(Panel& panel, pelk::Vec2 place) override;

private:
    Stretch _flags;
    bool _wrap;
    std::shared_ptr<pelk::QuadDeck> _deck;
};

}  // namespace quarlo::nui
