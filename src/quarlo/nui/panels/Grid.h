#pragma once

#include "quarlo/nui/panels/Panel.h"

#include <optional>

namespace quarlo::nui {

/// Fills rows of so many columns, one after the other. Its children's alignment plays no part.
class Grid : public Panel {
public:
    static constexpr const char* kClassName = "quarlo.nui.panels.Grid";
    static constexpr int InfiniteRows = -1;

    struct Settings {
        /// Where the first child stands: `DownRight` begins in the upper left corner.
        Flow flow = Flow::DownRight;
        int columns = 1;
        /// Children beyond them stay where they were. 0 and less make as many as are needed.
        int rows = 1;
        /// The room of every child, whatever its size; then empty rows take room, too.
        std::optional<pelk::Size> cell{};
        /// The room between columns, and between rows.
        pelk::Size gaps{};
    };
    Grid(Body body, const std::string& scaler, const Settings& settings);

private:
    [[nodiscard]] pelk::Size measure() override;
    void placeChildren() override;
    [[nodiscard]] std::size_t getRowCount() const;
    /// nullptr where there is none.
    [[nodiscard]] Panel* childIn(std::size_t row, std::size_t column) const;
    [[nodiscard]] pelk::Size cellOf(const Panel* child) const;
    [[nodiscard]] pelk::Size sizeOfRow(std::size_t row) const;

    Flow _flow;
    std::size_t _columns;
    int _rows;
    std::optional<pelk::Size> _cell;
    bool _hasHeldChildren = false;  // until then it takes no room
    pelk::Size _gaps;
};

}  // namespace quarlo::nui
