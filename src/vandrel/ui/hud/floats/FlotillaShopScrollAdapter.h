#pragma once

#include "pelk/time/Timer.h"
#include "quarlo/ui/elements/ListDataAdapter.h"
#include "quarlo/ui/elements/Rig.h"
#include "vandrel/game/player/SectionInventory.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace vandrel {

/// The cards of the float store: a shelf of floats for sale, or those that the player owns, with the keys.
class FlotillaShopScrollAdapter : public quarlo::ListDataAdapter {
public:
    /// What taps on cards do.
    struct Actions {
        std::function<void(const std::string& floatId)> choose;
        std::function<void()> buyLastActiveItem;
        std::function<void(const SectionInventory::Item&)> useOwned;
        /// For gems, one that is still being built.
        std::function<void(const SectionInventory::Item&)> hurry;
    };
    explicit FlotillaShopScrollAdapter(Actions actions) : _actions(std::move(actions)) {}

    /// Later steps of a family stand there only once they can be bought.
    void setElements(const std::vector<std::string>& floatIds);
    /// The longest to build first, what is ready behind.
    void setElements(std::vector<SectionInventory::Item> items);

    /// Opens the price button of a card; the empty id closes it.
    void choose(const std::string& floatId);
    [[nodiscard]] const std::string& getChosen() const { return _chosen; }
    /// Does what a tap on the float's picture does, but for one thing: a drag pays nothing.
    void dragOut(const quarlo::UIElement& card);
    /// After the player has won or spent keys.
    void updateKeyStates() { refreshElements(); }
    /// Lets the bought card celebrate, and returns where it stands.
    pelk::Vec2 animateItemBuyingAction();
    /// Refreshes the time that floats still need to be built. To be called once a second.
    void updateTimers();

    [[nodiscard]] std::size_t getElementCount() const override { return _entries.size(); }
    [[nodiscard]] double getElementLength(std::size_t index) const override;

private:
    struct Entry {
        std::string floatId;  ///< none for the keys
        SectionInventory::Item item;

        [[nodiscard]] bool isBuilding() const;
    };
    void show(std::vector<Entry> entries);
    void buyingCallback(const Entry& entry);
    void hurry(const SectionInventory::Item& item);
    [[nodiscard]] std::shared_ptr<quarlo::Rig> findCard(const std::string& floatId) const;

    [[nodiscard]] std::string getElementKind(std::size_t index) const override;
    std::shared_ptr<quarlo::UIElement> createElement(const std::string& kind) override;
    void fillElement(quarlo::UIElement& element, std::size_t index) override;
    void fillCard(quarlo::Rig& card, const Entry& entry);
    void cover(quarlo::Rig& card, const Entry& entry) const;
    static void constructionUpdated(quarlo::Rig& card, const SectionItem& item);

    Actions _actions;
    std::vector<Entry> _entries;
    std::string _chosen;
    pelk::Timer _settling;
};

}  // namespace vandrel
