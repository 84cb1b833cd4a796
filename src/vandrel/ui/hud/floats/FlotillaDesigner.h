#pragma once

#include "pelk/time/Timer.h"
#include "quarlo/events/Events.h"
#include "vandrel/config/BookMission.h"
#include "vandrel/game/base/Updated.h"
#include "vandrel/ui/base/Screen.h"
#include "vandrel/ui/hud/floats/FlotillaLineUp.h"
#include "vandrel/ui/hud/floats/FlotillaShopScrollAdapter.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace vandrel {

/// The player has paid gems to end the building of a float at once.
struct HurriedFloat {
    static constexpr const char* name = "unlockFloat";
    SectionInventory::Item item;
};

/// Where the next parade is put together: above the float store, below the line-up.
class FlotillaDesigner : public Screen, public quarlo::EventHandler, public Updated {
public:
    struct EVENTS {
        static constexpr const char* NoStamina = "noStamina";
        static constexpr const char* NotEnoughKeys = "notEnoughKeys";
    };
    struct TABS {
        static constexpr const char* People = "people";
        static constexpr const char* Rides = "rides";
        static constexpr const char* Floats = "floats";
        static constexpr const char* Inventory = "inventory";
    };

    /// Floats that every line-up gets by itself.
    static constexpr const char* specialElements[] = {SectionItem::mayor};

    /// Where the player goes from here. Who has a mission of the book in mind goes back to the book.
    enum class Exit { start, book, city };
    using Leave = std::function<void(Exit)>;
    /// A mission may demand certain floats. Without a tab the player sees what they own.
    FlotillaDesigner(std::optional<BookMission> mission, std::string tab, Leave leave);

    void show(std::shared_ptr<pelk::Layer> layer = nullptr) override;
    void hide() override;

    /// false when it is open already, or others can't be opened now.
    bool setTab(const std::string& tab);
    void setCanSwitchTab(bool canSwitch) { _canSwitchTab = canSwitch; }
    [[nodiscard]] bool isCurrentTabInventory() const { return _tab == TABS::Inventory; }
    /// Counts the floats that are being built.
    void updateInventoryTab();
    /// The badge of the inventory's tab, and that of the city's button for parades.
    void updateNewItemIcon(bool showNew);
    /// Opens the book again, if that is where the player came from.
    void close(bool ignoreBook = false) { _leave(ignoreBook ? Exit::city : Exit::book); }

    /// The floats of the next parade.
    [[nodiscard]] const std::vector<SectionInventory::Item>& getSections() const;
    void setSections(std::vector<SectionInventory::Item> sections);
    /// A disabled one is grey, and says why.
    void enableStartButton();
    void disableStartButton();
    /// What a tap on the button does.
    void start();

    void update(double seconds) override;
    void handleEvent(const quarlo::Event& event) override;

private:
    void addTabs();
    void refreshStore();
    void refillStore();
    void refreshLineUp();
    void refresh();
    void useOwned(const SectionInventory::Item& item);
    void rush(const SectionInventory::Item& item);
    void choose(const std::string& floatId);
    void buyLastActiveItem();
    void animatePurchase(const std::string& floatId, pelk::Vec2 card);
    void hideMovingIcon();
    void tellNoStamina();
    /// For popups that lead to the shop: closes the designer if it is still open.
    [[nodiscard]] std::function<void()> leavingForShop();
    void refreshButtonState();
    void paintStartButton(const std::shared_ptr<pelk::Shader>& look);

    std::optional<BookMission> _mission;
    std::string _tab;
    Leave _leave;
    std::shared_ptr<FlotillaShopScrollAdapter> _store;
    std::shared_ptr<quarlo::Scroll> _shelf;
    FlotillaLineUp _lineUp;
    bool _canSwitchTab = true, _isStartDisabled = false;
    std::shared_ptr<quarlo::UIElement> _movingIcon;  // of the float that was bought last
    pelk::Timer _purchase;
};

}  // namespace vandrel
