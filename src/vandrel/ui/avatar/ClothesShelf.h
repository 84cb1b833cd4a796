#pragma once

#include "quarlo/ui/elements/ListDataAdapter.h"
#include "quarlo/ui/elements/Rig.h"

#include <cstddef>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace vandrel {

/// The parts of one category, four to a row. What has a price says so, and the chosen one can be bought.
class ClothesShelf : public quarlo::ListDataAdapter {
public:
    using Choose = std::function<void(const std::string& part)>;
    ClothesShelf(Choose onChoose, Choose onBuy);

    /// What a category offers this player now.
    void showCategory(const std::string& category, const std::string& chosen);
    /// Doesn't scroll.
    void choose(const std::string& part);

    [[nodiscard]] std::size_t getElementCount() const override;
    [[nodiscard]] double getElementLength(std::size_t index) const override;

protected:
    std::shared_ptr<quarlo::UIElement> createElement(const std::string& kind) override;
    void fillElement(quarlo::UIElement& row, std::size_t index) override;

private:
    void fillCell(quarlo::Rig& cell, const std::string& part);
    void showPrice(quarlo::UIElement& row, std::size_t index);
    void removePrice();

    Choose _onChoose, _onBuy;
    std::string _category, _chosen;
    std::vector<std::string> _parts;
    std::shared_ptr<quarlo::Rig> _price;  // on the chosen cell, where that isn't the player's yet
    std::string _pricedPart;
};

}  // namespace vandrel
