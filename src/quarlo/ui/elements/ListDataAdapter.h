#pragma once

#include "quarlo/ui/elements/UIElement.h"

#include <cstddef>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace quarlo {

class Scroll;

/// Feeds a scroll with items, of which there may be thousands: only those in view have an element, and
/// elements that leave the view are used again for others. On its own it has no items.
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

    /// Where the elements show, for adapters that make them before they are in a scroll.
    void initialize(std::shared_ptr<pelk::Layer> layer) { _layer = std::move(layer); }

    // For items of one size: how many there are, and how large each is.
    std::size_t count = 0;
    double width = 0, height = 0;
    [[nodiscard]] pelk::Size getElementSize() const { return {width, height}; }

    [[nodiscard]] virtual std::size_t getElementCount() const { return count; }
    [[nodiscard]] bool isEmpty() const { return getElementCount() == 0; }
    /// Of an item along the scroll, with the space behind it.
    [[nodiscard]] virtual double getElementLength(std::size_t index) const;
    /// The length of all items together.
    [[nodiscard]] virtual double getOverallElementSize() const;

    // What the scroll asks for. Adapters that keep elements in a way of their own answer these themselves.

    /// The element that shows an item from now on; nullptr ends the row there.
    [[nodiscard]] virtual std::shared_ptr<UIElement> getElement(std::size_t index);
    /// Takes it back, and tells which one it was.
    virtual std::shared_ptr<UIElement> dismissElement(std::size_t index);
    /// Where among the scroll's children the next one goes, which would be the first or the last.
    [[nodiscard]] virtual std::size_t getInsertPosition(std::size_t place) const { return place; }
    /// Once an item has come into view: the last one may be a reason to fetch more.
    virtual void postInsertion(std::size_t /*index*/, std::size_t /*place*/, UIElement& /*element*/) {}
    /// The scroll was hidden and has given all elements back.
    virtual void hide() {}
    /// Whoever shows the items. The last one counts.
    void setScroller(Scroll* scroller) { _scroller = scroller; }
    void setOnDataChangeCallback(std::function<void()> callback) { _onDataChange = std::move(callback); }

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
    virtual std::shared_ptr<UIElement> createElement(const std::string& /*kind*/) { return nullptr; }
    /// Makes an element, new or used, show an item. It is on the screen already.
    virtual void fillElement(UIElement& /*element*/, std::size_t /*index*/) {}

    [[nodiscard]] const std::shared_ptr<pelk::Layer>& getLayer() const { return _layer; }

    // For adapters that keep their elements themselves.

    using Element = std::shared_ptr<UIElement>;
    using Cache = std::vector<Element>;
    static void cacheItem(Cache& cache, Element element);
    /// The element that was cached last, or a new one.
    [[nodiscard]] static Element getCachedItem(Cache& cache, const std::function<Element()>& create);
    /// Always the same one for a key. It stays in the cache.
    [[nodiscard]] static Element getCachedItemByKey(
        std::map<std::string, Element>& cache, const std::string& key,
        const std::function<Element(const std::string& key)>& create);

private:
    friend class Scroll;
    void leaveScroll(const Scroll& scroller);
    /// Items may have other places from now on.
    void forgetPlaces();

    struct Row {
        std::string kind;
        std::shared_ptr<UIElement> element;
        std::optional<std::size_t> index;  ///< of the item that it shows, or showed last
        bool isShown = false;
    };
    std::vector<Row> _rows;  // a few more than are in view at once
    std::shared_ptr<pelk::Layer> _layer;
    Scroll* _scroller = nullptr;
    std::function<void()> _onDataChange;
};

}  // namespace quarlo
