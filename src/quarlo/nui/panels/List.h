#pragma once

#include "quarlo/nui/panels/Panel.h"
#include "quarlo/nui/panels/Row.h"

namespace quarlo::nui {

/// Lines its children up, one after the other, in its middle. Their alignment counts across the row; along
/// it, it moves them out of their places.
class List : public Panel {
public:
    static constexpr const char* kClassName = "quarlo.nui.panels.List";

    struct Settings {
        Flow flow = Flow::Right;
        /// The room between neighbours; below 0 they overlap.
        double gap = 0;
    };
    List(Body body, const std::string& scaler, const Settings& settings);

private:
    [[nodiscard]] pelk::Size measure() override;
    void placeChildren() override;

    std::optional<Row> _row;
    double _gap;
};

}  // namespace quarlo::nui
