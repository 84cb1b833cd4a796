#pragma once

#include "quarlo/ui/elements/ListDataAdapter.h"
#include "vandrel/config/structures.h"

#include <cstddef>
#include <functional>
#include <string>
#include <vector>

namespace vandrel {

/// The cards of structures: living pictures with what they bring and cost. A card is made when it is first
/// seen and kept for the next time.
class ShopScrollAdapter : public quarlo::ListDataAdapter {
public:
    using Buy = std::function<void(const std::string& id)>;
    explicit ShopScrollAdapter(Buy onBuy) : _onBuy(std::move(onBuy)) {}

    /// Shows a card for each structure; ids that the catalogue doesn't know are left out.
    void setElements(const std::vector<std::string>& ids);

    [[nodiscard]] std::size_t getElementCount() const override { return _records.size(); }
    [[nodiscard]] double getElementLength(std::size_t index) const override;

protected:
    [[nodiscard]] std::string getElementKind(std::size_t index) const override { return _records[index]->id; }
    std::shared_ptr<quarlo::UIElement> createElement(const std::string& id) override;
    void fillElement(quarlo::UIElement& element, std::size_t index) override;

private:
    std::vector<const StructureRecord*> _records;
    Buy _onBuy;
};

}  // namespace vandrel
