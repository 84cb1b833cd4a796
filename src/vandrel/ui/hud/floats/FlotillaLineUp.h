#pragma once

#include "pelk/time/Timer.h"
#include "quarlo/ui/elements/Rig.h"
#include "quarlo/ui/elements/Scroll.h"
#include "vandrel/game/player/SectionInventory.h"

#include <functional>
#include <memory>
#include <vector>

namespace vandrel {

/// The floats of the next parade in a row, each with its options, and behind them the free places.
class FlotillaLineUp {
public:
    /// Describes the row's scroll; the screen decides where it stands.
    [[nodiscard]] static quarlo::UIDescription layout();

    /// `onChange` hears of every change that the player makes here.
    FlotillaLineUp(std::shared_ptr<quarlo::Scroll> row, std::function<void()> onChange);

    /// Shows the line-up as the inventory has it now.
    void refresh();
    /// Lets a float that was given make its entrance; several follow one by one.
    void reveal(const SectionInventory::Item& gift);
    /// Room for one more float, for gems.
    void buyPlace();
    /// The floats that it shows, in their order.
    [[nodiscard]] std::vector<SectionInventory::Item> getItems() const;

    /// A float went back to the inventory, where the player will look for it.
    std::function<void()> onSentHome = [] {};
    /// The player goes to the shop for gems. Called only while the line-up shows.
    std::function<void()> onEnterShop = [] {};

private:
    struct Card {
        SectionInventory::Item item;
        std::shared_ptr<quarlo::Rig> element;
    };

    [[nodiscard]] std::shared_ptr<quarlo::Rig> makeCard(const SectionInventory::Item& item);
    /// Behind the floats: places that are free, and one for sale.
    void addPlaces();
    void addPlaceForSale();
    void toggleOptions(const SectionInventory::Item& item);
    void closeOptions();
    void upgrade(const SectionInventory::Item& item);
    void tryUpgrade(const SectionInventory::Item& item);
    [[nodiscard]] std::function<void()> enteringShop() const;
    void sendHome(const SectionInventory::Item& item);
    void takeOrder();
    void revealNext();

    std::shared_ptr<quarlo::Scroll> _row;
    std::function<void()> _onChange;
    std::vector<Card> _cards;
    std::vector<std::shared_ptr<quarlo::UIElement>> _places;
    std::shared_ptr<quarlo::Rig> _open;
    std::vector<SectionInventory::Item> _gifts;  // still waiting for their entrance
    pelk::Timer _revealing;
};

}  // namespace vandrel
