#pragma once

#include "quarlo/nui/panels/Panel.h"
#include "quarlo/nui/panels/Row.h"

#include <cstddef>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <vector>

namespace quarlo::nui {

/// A list of any length that costs what can be seen of it. It belongs into something that clips, as a rule a
/// scroll: only items in that rectangle have panels, and those that leave it are used again for others.
class ListView : public Panel {
public:
    static constexpr const char* kClassName = "quarlo.nui.panels.ListView";

    /// Knows the items.
    class Adapter {
    public:
        static constexpr const char* kClassName = "quarlo.nui.panels.ListView.Adapter";

        virtual ~Adapter() = default;

        [[nodiscard]] virtual std::size_t getCount() const { return 0; }
        /// Panels of one type can stand for each other, and have one size.
        [[nodiscard]] virtual int getType(std::size_t /*index*/) const { return 0; }
        /// The size of the type's rows, in pixels.
        [[nodiscard]] virtual pelk::Size getSize(int /*type*/) const { return {}; }
        /// Makes a panel for an item. Where there is a `used` one it fills that for the item instead, and
        /// what it returns doesn't matter.
        virtual std::shared_ptr<Panel> getPanel(std::size_t index, const std::shared_ptr<Panel>& used) = 0;
        /// The panel is leaving the screen.
        virtual void cachePanel(Panel& /*panel*/) {}

        /// Calls back after each change, until its owner is removed. Several views may show the same items.
        void addObserver(const void* owner, std::function<void()> callback);
        void removeObserver(const void* owner);

    protected:
        /// After items have come, gone or changed: views fill all that can be seen anew.
        void reportChange();

    private:
        struct Observer {
            const void* owner;
            std::function<void()> callback;
        };
        std::vector<Observer> _observers;
    };

    struct Settings {
        Flow flow = Flow::Right;
        double gap = 0;
        std::shared_ptr<Adapter> adapter{};
    };
    ListView(Body body, const std::string& scaler, const Settings& settings);
    ~ListView() override;

    /// Panels that are on the screen stay until the new adapter reports a change.
    void setAdapter(std::shared_ptr<Adapter> adapter);
    void update(double seconds) override;

private:
    /// Items from the first up to, but not with, the last.
    struct Window {
        std::size_t first = 0, last = 0;
        friend bool operator==(const Window&, const Window&) = default;
    };
    struct Item {
        int type;
        std::size_t index;
    };
    /// What moves when the list is scrolled.
    struct Sight {
        pelk::Vec2 loc, clipLoc;
        pelk::Rect clip;
        friend bool operator==(const Sight&, const Sight&) = default;
    };

    [[nodiscard]] pelk::Size measure() override;
    void placeChildren() override;
    void refill();
    void measureItems();
    [[nodiscard]] double getLength() const;
    [[nodiscard]] Sight look() const;
    [[nodiscard]] Window findWindow() const;
    void showWindow();
    void showItem(std::size_t index);
    void cacheChild(std::size_t place);

    std::optional<Row> _row;
    double _gap;
    std::shared_ptr<Adapter> _adapter;
    std::vector<double> _starts{
        0};  // of the items, with the gaps between them; one more than there are items
    double _breadth = 0;
    bool _isMeasured = false;
    std::vector<Item> _items;  // what the children show
    Window _window;
    std::optional<Sight> _seen;
    std::map<int, std::vector<Child>> _cache;
};

}  // namespace quarlo::nui
