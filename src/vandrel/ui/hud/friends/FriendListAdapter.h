#pragma once

#include "quarlo/localization/LocalizedString.h"
#include "quarlo/ui/elements/ListDataAdapter.h"

#include <cstddef>
#include <functional>
#include <string>
#include <vector>

namespace quarlo {
class Rig;
}

namespace vandrel {

/// The items in the strip of friends, of which there may be thousands.
class FriendListAdapter : public quarlo::ListDataAdapter {
public:
    struct Item {
        enum class Kind { button, club, divider, face } kind = Kind::face;
        std::string id;                  ///< the button's own, or the id of the club or friend
        quarlo::LocalizedString text{};  ///< on a button
        std::string letters{};           ///< of a club
        std::string picture{};           ///< of a friend; empty where none is known
        bool hasNews = false;            ///< the friend has written

        friend bool operator==(const Item& one, const Item& other) {
            return one.kind == other.kind && one.id == other.id;
        }
    };
    using Tap = std::function<void(const std::string& id, Item::Kind kind)>;
    explicit FriendListAdapter(Tap onTap) : _onTap(std::move(onTap)) {}

    /// The strip keeps its scroll position as long as the same items stand in it.
    void setItems(std::vector<Item> items);
    /// `place`: from 0.
    void insert(Item item, std::size_t place);
    void remove(const std::string& id);
    [[nodiscard]] const std::vector<Item>& getItems() const { return _items; }
    [[nodiscard]] bool contains(const std::string& id) const;

    void markUnread(const std::string& friendId);
    /// Lifts the picture of the friend whose chat is open.
    void setOpen(const std::string& id);
    /// No chat is open any more.
    void resetChatSkin() { setOpen(""); }

    [[nodiscard]] std::size_t getElementCount() const override { return _items.size(); }
    [[nodiscard]] double getElementLength(std::size_t index) const override;

protected:
    [[nodiscard]] std::string getElementKind(std::size_t index) const override;
    std::shared_ptr<quarlo::UIElement> createElement(const std::string& kind) override;
    void fillElement(quarlo::UIElement& element, std::size_t index) override;

private:
    [[nodiscard]] std::string lookOf(const Item& item) const;

    std::vector<Item> _items;
    std::string _open;
    Tap _onTap;
};

}  // namespace vandrel
