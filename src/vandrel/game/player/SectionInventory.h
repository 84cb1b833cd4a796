#pragma once

#include "quarlo/serialization/Saved.h"
#include "vandrel/game/player/SectionItem.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace vandrel {

/// The floats that the player owns, and which of them ride in the parade.
class SectionInventory : public quarlo::Saved {
public:
    static constexpr const char* kClassName = "vandrel.game.player.SectionInventory";
    using Item = std::shared_ptr<SectionItem>;

    enum class Origin { bought, gift };
    /// Begins to build a float. One that was a gift joins a single parade.
    Item addItem(const std::string& floatId, Origin origin = Origin::bought);
    void update(double seconds);
    [[nodiscard]] const std::vector<Item>& getItems() const { return _items; }
    [[nodiscard]] bool hasItems() const { return !_items.empty(); }
    [[nodiscard]] int getFloatsUnderConstructionCount() const;
    /// A parade begins with this float. Its last use takes it out of the inventory; false when none was left.
    bool use(const Item& item);
    void replaceItem(const Item& item, const Item& newItem);

    /// The line-up, slot by slot; nullptr in an empty one. The float designer changes it in place.
    [[nodiscard]] std::vector<Item>& getFlotillaOrder() { return _flotillaOrder; }
    [[nodiscard]] const std::vector<Item>& getFlotillaOrder() const { return _flotillaOrder; }
    /// Drops floats that the player no longer owns.
    void updateFlotillaOrder();

    // Slots of the line-up: levels give them, gems bring the next one early.

    [[nodiscard]] int getUnlockedFloatCount() const;
    struct NextSlot {
        bool available = false;
        int level = 0;  ///< at which it would come by itself
    };
    [[nodiscard]] NextSlot hasMoreUnlocks() const;
    /// The price in gems; 0 when no slot can be bought.
    [[nodiscard]] int getPriceForNextFloatUnlock() const;
    void unlockFloat();

    [[nodiscard]] std::string_view className() const override { return kClassName; }
    [[nodiscard]] pelk::Json serialize() const override;
    void deserialize(const quarlo::SavedRecord& record) override;

private:
    std::vector<Item> _items, _flotillaOrder;
    std::map<std::string, bool> _unlockedFloatSlots;
};

}  // namespace vandrel
