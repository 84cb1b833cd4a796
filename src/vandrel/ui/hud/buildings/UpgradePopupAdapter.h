#pragma once

#include "quarlo/ui/elements/ListDataAdapter.h"
#include "quarlo/ui/elements/Rig.h"
#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/ui/hud/buildings/looks.h"

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace vandrel {

/// The cards of what a building can become.
class UpgradePopupAdapter : public quarlo::ListDataAdapter {
public:
    using Choose = std::function<void(const UpgradeData&)>;
    explicit UpgradePopupAdapter(Choose onChoose) : _onChoose(std::move(onChoose)) {}

    /// Whose cards these are: those of a grey shell tell what a venue will earn.
    void setStructure(const Structure& structure) { _isShell = structure.getLevel() == 0; }
    void setElements(std::vector<UpgradeData> choices);
    /// Where cards show that stand on no list.
    void setLayer(std::shared_ptr<pelk::Layer> layer) { initialize(std::move(layer)); }
    /// One for each of them, in their order.
    void setColors(const std::vector<Look>& looks);

    /// For a list that shows all cards at once.
    [[nodiscard]] std::shared_ptr<quarlo::Rig> makeCard(std::size_t place) const;

    [[nodiscard]] std::size_t getElementCount() const override { return _choices.size(); }
    [[nodiscard]] double getElementLength(std::size_t index) const override;

protected:
    [[nodiscard]] std::string getElementKind(std::size_t index) const override {
        return std::to_string(index);
    }
    std::shared_ptr<quarlo::UIElement> createElement(const std::string& index) override;
    void fillElement(quarlo::UIElement& /*element*/, std::size_t /*index*/) override {}

private:
    std::vector<UpgradeData> _choices;
    bool _isShell = false;
    Choose _onChoose;
};

}  // namespace vandrel
