#pragma once

#include "quarlo/ui/elements/ListDataAdapter.h"
#include "vandrel/game/map/structures/Structure.h"

#include <functional>
#include <string>
#include <vector>

namespace vandrel {

/// The cards of what a building can become.
class UpgradePopupAdapter : public quarlo::ListDataAdapter {
public:
    struct Offer {
        UpgradeData upgrade;
        double buildTime = 0;    ///< in seconds
        double funCapacity = 0;  ///< 0 where the card tells what it earns
    };
    using Choose = std::function<void(const UpgradeData&)>;
    UpgradePopupAdapter(std::vector<Offer> offers, Choose onChoose)
        : _offers(std::move(offers)), _onChoose(std::move(onChoose)) {}

    [[nodiscard]] std::size_t getElementCount() const override { return _offers.size(); }
    [[nodiscard]] double getElementLength(std::size_t index) const override;

protected:
    [[nodiscard]] std::string getElementKind(std::size_t index) const override {
        return std::to_string(index);
    }
    std::shared_ptr<quarlo::UIElement> createElement(const std::string& index) override;
    void fillElement(quarlo::UIElement& /*element*/, std::size_t /*index*/) override {}

private:
    std::vector<Offer> _offers;
    Choose _onChoose;
};

}  // namespace vandrel
