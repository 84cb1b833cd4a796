#pragma once

#include "quarlo/ui/elements/UIElement.h"

#include <cstddef>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace quarlo {

class Scroll;

/// Feeds a scroll with items, of which there may be thousands: only those in view have an element, and
/// elements that leave the view are used again for others.
///
///     class Friends : public ListDataAdapter {
///         std::size_t getElementCount() const override { return _friends.size(); }
///         double getElementLength(std::size_t) const override { return 120; }
///         std::shared_ptr<UIElement> createElement(const std::string&) override { return
///         _factory.createUI(row()); } void fillElement(UIElement& row, std::size_t index) override { ...show
///         _friends[index]... }
///     };
class ListDataAdapter {
public:
    virtual ~ListDataAdapter() = default;

    [[nodiscard]] virtual std::size_t getElementCount() const = 0;
    /// Of an item along the scroll, with the space behind it.
    [[nodiscard]] virtual double getElementLength(std::size_t index) const = 0;
    /// After items have come or gone: the scroll begins anew with the first one.
    void reportChange();
    /// After items have come behind the last one: those before them stay where they are.
    void reportGrowth();
    /// After items look different: fills the elements in view again, where they are.
    void refreshElements();
    /// nullptr while the item is out of view.
    [[nodiscard]] std::shared_ptr<UIElement> findElement(std::size_t index) const;

protected:
    /// Elements of one kind can stand for each other.
    [[nodiscard]] virtual std::string getElementKind(std::size_t /*index*/) const { return {}; }
    virtual std::shared_ptr<UIElement> createElement(const std::string& kind) = 0;
    /// Makes an element, new or used, show an item. It is on the screen already.
    virtual void fillElement(UIElement& element, std::size_t index) = 0;
    /// Once an item has come into view: the last one may be a reason to fetch more.
    virtual void postInsertion(std::size_t /*index*/) {}
    /// The scroll was hidden and has given all elements back.
    virtual void hide() {}

private:
    friend class Scroll;
    void leaveScroll(const Scroll& scroller);
    /// nullptr when there is none to show.
    std::shared_ptr<UIElement> getElement(std::size_t index);
    std::shared_ptr<UIElement> dismissElement(std::size_t index);
    /// Items may have other places from now on.
    void dismissAll();

    struct Row {
        std::string kind;
        std::shared_ptr<UIElement> element;
        std::optional<std::size_t> index;  ///< of the item that it shows, or showed last
        bool isShown = false;
    };
    std::vector<Row> _rows;  // a few more than are in view at once
    Scroll* _scroller = nullptr;
};

}  // namespace quarlo
