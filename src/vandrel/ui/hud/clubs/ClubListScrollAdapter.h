#pragma once

#include "quarlo/ui/elements/ListDataAdapter.h"
#include "quarlo/ui/elements/Rig.h"

#include <string>
#include <vector>

namespace vandrel {

/// The clubs of the player, then those of each friend under the friend's name.
class ClubListScrollAdapter : public quarlo::ListDataAdapter {
public:
    /// Reads the clubs and friends anew. Other rows than before begin with the first.
    void refresh();
    /// Shows the names and pictures that have come meanwhile, without moving the list.
    void updateAvatars();

    [[nodiscard]] std::size_t getElementCount() const override { return _rows.size(); }
    [[nodiscard]] double getElementLength(std::size_t index) const override;

protected:
    [[nodiscard]] std::string getElementKind(std::size_t index) const override;
    std::shared_ptr<quarlo::UIElement> createElement(const std::string& kind) override;
    void fillElement(quarlo::UIElement& element, std::size_t index) override;

private:
    struct Row {
        std::string userId;  ///< the player or friend under whose name the club stands
        std::string clubId;  ///< empty for the row with the name

        friend bool operator==(const Row&, const Row&) = default;
    };
    [[nodiscard]] static std::vector<Row> findRows();
    static void fillHeader(quarlo::Rig& header, const std::string& userId);
    static void fillClub(quarlo::Rig& row, const std::string& clubId);

    std::vector<Row> _rows;
};

}  // namespace vandrel
