#pragma once

#include "quarlo/ui/elements/Rig.h"

#include <memory>

namespace vandrel {

/// A bar with two colours: what is, and what could be. Both grow when it shows.
class ProgressBar {
public:
    struct Place {
        double depth = 0;
        pelk::Vec2 offset{};
        std::string method = "ui";
    };
    ProgressBar(const quarlo::LocalizedString& text, const Place& place);

    enum class Colors { YELLOW = 0, GREEN = 1 };
    /// A part of the whole bar. Green covers yellow.
    void setProgress(Colors color, double part);
    void show() { _view->show(); }
    void hide() { _view->hide(); }
    [[nodiscard]] const std::shared_ptr<quarlo::UIElement>& view() const { return _view; }

private:
    std::shared_ptr<quarlo::UIElement> _view;
};

/// Lets the bar of an element grow whenever that is shown. The whole bar is ten seconds of its animation.
void fillWhenShown(quarlo::Rig& bar, double part, double seconds, pelk::Easing easing);

}  // namespace vandrel
