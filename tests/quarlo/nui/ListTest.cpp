/*
 * Checks how lists and grids place their children, and how a list view fills itself from an
 * adapter. The first two tests are tables of descriptions with the size and places expected of
 * them. The others open a list view over an adapter that keeps a diary, scroll it or report a
 * change, and then compare the diary with what should be in view. Most of them need an update of
 * the root before they look, since opening or scrolling is followed by one here.
 */
#include "quarlo/nui/NuiTest.h"

namespace quarlo::nui {
namespace {

using Lists = NuiTest;
using pelk::Size;
using pelk::Vec2;

std::vector<PanelDescription> squares(std::size_t count) {
    return std::vector<PanelDescription>(count, PanelDescription{.size = {50, 50}});
}

TEST_F(Lists, LineTheirChildrenUp) {
    struct Case {
        const char* name;
        PanelDescription list;
        Size size;
        std::vector<Vec2> locs;
    };
    // Different in both directions, so that the sum along the flow, 20 + 40 = 60, can be told from
    // the largest across it, 50.
    const std::vector<PanelDescription> mixed = {{.size = {20, 50}}, {.size = {40, 10}}};
    // Places are the middles of the children, counted from the middle of the list with y upwards.
    // Three squares with gaps take 3 * 50 + 2 * 10 = 170, and the first stands at -85 + 25 = -60.
    // To the left, the first begins at the right edge: 30 - 10 = 20, and the next at 10 - 20 =
    // -10. The scaler halves the gap, too: 25 + 5 + 25 = 55. A flow in two directions is nothing a
    // list can follow, so it has no size and leaves its child in the middle.
    const Case cases[] = {
        {"with gaps",
         {.type = List::Settings{.gap = 10}, .children = squares(3)},
         {170, 50},
         {{-60, 0}, {0, 0}, {60, 0}}},
        {"overlapping",
         {.type = List::Settings{.gap = -10}, .children = squares(3)},
         {130, 50},
         {{-40, 0}, {0, 0}, {40, 0}}},
        {"to the left",
         {.type = List::Settings{.flow = Flow::Left}, .children = mixed},
         {60, 50},
         {{20, 0}, {-10, 0}}},
        {"down",
         {.type = List::Settings{.flow = Flow::Down}, .children = mixed},
         {40, 60},
         {{0, 5}, {0, -25}}},
        {"up", {.type = List::Settings{.flow = Flow::Up}, .children = mixed}, {40, 60}, {{0, -5}, {0, 25}}},
        {"aligned across a higher list",
         {.type = List::Settings{}, .height = 200, .children = {{.align = Align::Top, .size = {50, 50}}}},
         {50, 200},
         {{0, 75}}},
        {"in two directions at once",
         {.type = List::Settings{.flow = Flow::DownRight}, .children = squares(1)},
         {0, 0},
         {{0, 0}}},
        {"scaled",
         {.type = List::Settings{.gap = 10}, .scaler = Scaler::UI, .children = squares(2)},
         {55, 25},
         {{-15, 0}, {15, 0}}},
    };
    for (const Case& c : cases) {
        const auto list = create(c.list);
        EXPECT_EQ(list->getSize(), c.size) << c.name;
        for (std::size_t i = 0; i < c.locs.size(); ++i) {
            EXPECT_EQ(list->getChildren()[i]->getLoc(), c.locs[i]) << c.name << ", child " << i;
        }
    }
    // Without children no gap may be left over in the size.
    const auto emptied = create({.type = List::Settings{.gap = 10}, .children = squares(2)});
    emptied->removeAll();
    EXPECT_EQ(emptied->getSize(), Size());
}

TEST_F(Lists, FillGridsRowByRow) {
    struct Case {
        const char* name;
        Grid::Settings grid;
        std::size_t children;
        Size size;
        // The index of a child and its place, for those that tell something about the case.
        std::vector<std::pair<std::size_t, Vec2>> locs;
    };
    const Size cell{50, 50};
    // Without a fixed cell, rows and columns are as large as what is in them: ten squares in three
    // columns fill four rows, 4 * 50 = 200, and two empty rows add nothing. With a fixed cell all
    // six rows count, 6 * 50 = 300. Gaps count even beside empty columns: 50 + 2 * 5 = 60. Nought
    // rows grow with the children as infinite ones do. A child beyond the last row, like the fifth
    // in a single row of four, stays in the middle.
    const Case cases[] = {
        {"one row takes four", {.columns = 4}, 5, {200, 50}, {{0, {-75, 0}}, {3, {75, 0}}, {4, {0, 0}}}},
        {"empty rows have no height",
         {.columns = 3, .rows = 6},
         10,
         {150, 200},
         {{0, {-50, 75}}, {9, {-50, -75}}}},
        {"but cells have",
         {.columns = 3, .rows = 6, .cell = cell},
         10,
         {150, 300},
         {{0, {-50, 125}}, {9, {-50, -25}}}},
        {"as many rows as it takes",
         {.columns = 4, .rows = Grid::InfiniteRows},
         10,
         {200, 150},
         {{9, {-25, -50}}}},
        {"gaps stand between columns, filled or not",
         {.columns = 3, .gaps = {5, 5}},
         1,
         {60, 50},
         {{0, {-5, 0}}}},
        {"gaps",
         {.columns = 2, .rows = 0, .gaps = {5, 7}},
         4,
         {105, 107},
         {{0, {-27.5, 28.5}}, {3, {27.5, -28.5}}}},
        {"from the lower right",
         {.flow = Flow::UpLeft, .columns = 2, .rows = 0},
         3,
         {100, 100},
         {{0, {25, -25}}, {1, {-25, -25}}, {2, {25, 25}}}},
        {"upwards from the middle",
         {.flow = Flow::Right, .columns = 2, .rows = 0},
         3,
         {100, 100},
         {{0, {-25, 25}}, {1, {25, 25}}, {2, {-25, 75}}}},
        {"smaller than its cells",
         {.columns = 2, .rows = 0, .cell = Size{100, 60}},
         3,
         {200, 120},
         {{0, {-50, 30}}, {2, {-50, -30}}}},
        {"nothing", {.columns = 3, .rows = 0, .gaps = {5, 5}}, 0, {0, 0}, {}},
    };
    for (const Case& c : cases) {
        const auto grid = create({.type = c.grid, .children = squares(c.children)});
        EXPECT_EQ(grid->getSize(), c.size) << c.name;
        for (const auto& [child, loc] : c.locs) {
            EXPECT_EQ(grid->getChildren()[child]->getLoc(), loc) << c.name << ", child " << child;
        }
    }
}

/// Items whose panels show their number, and a diary of what was asked.
class Numbers : public ListView::Adapter {
public:
    // There has to be at least one type, as the index is divided by their number.
    explicit Numbers(std::size_t count, int types = 1) : count(count), types(types) {}

    [[nodiscard]] std::size_t getCount() const override { return count; }
    [[nodiscard]] int getType(std::size_t index) const override {
        // Counted to show how much of the list is looked at. It is mutable because asking for a
        // type is const.
        ++questions;
        return static_cast<int>(index) % types;
    }
    [[nodiscard]] Size getSize(int) const override { return {100, 100}; }
    std::shared_ptr<Panel> getPanel(std::size_t index, const std::shared_ptr<Panel>& used) override {
        // The id keeps the type, so that a panel handed in for another use can be checked against
        // the type of the new item.
        const auto panel = used ? used : create({.id = std::to_string(getType(index)), .size = {100, 100}});
        if (used) {
            EXPECT_EQ(used->getId(), std::to_string(getType(index))) << "of another type";
        } else {
            ++made;
        }
        shown[panel.get()] = index;
        filled.push_back(index);
        return panel;
    }
    // Takes back a panel that was filled before; at() throws for one that isn't in the diary, such
    // as one returned twice.
    void cachePanel(Panel& panel) override {
        EXPECT_EQ(panel.isShowing(), isInView);
        cached.push_back(shown.at(&panel));
        shown.erase(&panel);
    }
    using Adapter::reportChange;

    std::size_t count;
    int types;
    int made = 0;
    // Whether panels are expected to be showing still at the moment they are given back. Tests
    // clear it while the list is hidden.
    bool isInView = true;
    mutable int questions = 0;
    // Which item each panel in use stands for at the moment.
    std::map<const Panel*, std::size_t> shown;
    std::vector<std::size_t> filled, cached;
};

/// Seen through a scroll of 100 by 800.
class ListViews : public NuiTest {
protected:
    void openList(const std::shared_ptr<Numbers>& adapter, Flow flow = Flow::Down, Align align = Align::Top) {
        numbers = adapter;
        open({.id = "scroll",
              .type = Scroll::Settings{.direction = Direction::Vertical},
              .size = {100, 800},
              .clipping = true,
              .children = {{.id = "list",
                            .type = ListView::Settings{.flow = flow, .adapter = adapter},
                            .align = align}}});
        root->update(0);
    }
    // The finger stays down, and the next call begins with a new touch. Moving it up by 100 brings
    // the items that are 100 further down into view.
    void scrollBy(double way) {
        touch(Touch::Type::down, {0, 0});
        touch(Touch::Type::move, {0, way});
        root->update(0);
    }
    /// The first and the last one.
    [[nodiscard]] std::pair<std::size_t, std::size_t> items() const {
        // Starts with the widest bounds the wrong way round, so at least one panel has to be
        // shown; tests for empty lists look at the diary instead.
        std::size_t first = numbers->count, last = 0;
        for (const auto& [panel, index] : numbers->shown) {
            first = std::min(first, index);
            last = std::max(last, index);
        }
        // A hole in the range or an item shown twice makes the two numbers differ.
        EXPECT_EQ(last - first + 1, numbers->shown.size());
        return {first, last};
    }

    std::shared_ptr<Numbers> numbers;
};

using Range = std::pair<std::size_t, std::size_t>;

TEST_F(ListViews, HavePanelsOnlyForWhatIsInView) {
    openList(std::make_shared<Numbers>(100));
    EXPECT_EQ(get("list").getSize(), (Size{100, 10000}));
    EXPECT_EQ(items(), Range(0, 8)) << "the ninth touches the edge";
    scrollBy(100);
    // The view reaches from 100 to 900. Item 0 ends at 100 and item 9 begins at 900, and both
    // still touch it.
    EXPECT_EQ(items(), Range(0, 9));
    const auto second = get("list").getChildren()[1];
    const Vec2 place = second->getLoc();
    scrollBy(1);
    EXPECT_EQ(items(), Range(1, 9));
    EXPECT_EQ(second->getLoc(), place) << "what stays in view doesn't move in the list";
    EXPECT_EQ(numbers->made, 10);
    scrollBy(5000);
    // Scrolled by 100 + 1 + 5000 in all, the view reaches from 5101 to 5901. Item 50 ends at 5100,
    // just outside, and item 59 begins at 5900.
    EXPECT_EQ(items(), Range(51, 59));
    EXPECT_EQ(numbers->made, 10) << "used again";
    for (const auto& [panel, index] : numbers->shown) {
        // The list is 10000 high, so the first middle is at 5000 - 50 = 4950 and each next one 100
        // lower.
        EXPECT_EQ(panel->getLoc(), (Vec2{0, 4950 - 100.0 * static_cast<double>(index)}));
    }

    openList(std::make_shared<Numbers>(100), Flow::Up, Align::Bottom);
    EXPECT_EQ(items(), Range(0, 8)) << "the first one at the bottom";
    // With two types the adapter itself checks that no panel is used again for the other type.
    openList(std::make_shared<Numbers>(100, 2));
    scrollBy(3000);
    EXPECT_EQ(items(), Range(29, 38));
    openList(std::make_shared<Numbers>(0));
    EXPECT_TRUE(numbers->shown.empty());
}

TEST_F(ListViews, FollowTheirAdapter) {
    openList(std::make_shared<Numbers>(100));
    numbers->filled.clear();
    numbers->reportChange();
    // A change gives all nine panels back before they are filled again, so none has to be made.
    EXPECT_EQ(numbers->cached.size(), 9U);
    EXPECT_EQ(numbers->filled, (std::vector<std::size_t>{0, 1, 2, 3, 4, 5, 6, 7, 8}));
    EXPECT_EQ(numbers->made, 9);

    numbers->count = 0;
    numbers->reportChange();
    EXPECT_TRUE(numbers->shown.empty());
    EXPECT_EQ(get("list").getSize(), Size());
    numbers->count = 3;
    numbers->reportChange();
    root->update(0);
    EXPECT_EQ(items(), Range(0, 2));

    std::string heard;
    for (const char* name : {"first", "second"}) {
        // Both use the same key, so the second callback takes the place of the first.
        numbers->addObserver(&heard, [&heard, name] { heard += name; });
    }
    numbers->reportChange();
    numbers->removeObserver(&heard);
    numbers->reportChange();
    EXPECT_EQ(heard, "second") << "others than lists may listen, with one callback each";

    get("list").hide();
    numbers->isInView = false;
    numbers->reportChange();
    get("list").show();
    // Panels that were filled while the list was hidden have to appear with it.
    for (const auto& panel : get("list").getChildren()) EXPECT_TRUE(panel->isShowing());
    numbers->isInView = true;

    const auto others = std::make_shared<Numbers>(5);
    get<ListView>("list").setAdapter(others);
    EXPECT_EQ(get("list").getChildren().size(), 3U) << "until the new one reports";
    // Both adapters outlive the list here, so neither may still call it when it reports.
    root.reset();
    numbers->reportChange();
    others->reportChange();
}

TEST_F(ListViews, ShowNothingWithoutARectangleThatClips) {
    const auto adapter = std::make_shared<Numbers>(5);
    open({.id = "list", .type = ListView::Settings{.adapter = adapter}});
    root->update(0);
    EXPECT_TRUE(adapter->shown.empty());
    open({.id = "list", .type = ListView::Settings{.adapter = adapter}, .clipping = true});
    root->update(0);
    // Five items of 100 make a list of 100 by 500, and its own rectangle is enough to clip by.
    EXPECT_EQ(adapter->shown.size(), 5U) << "the whole list is its own";
}

TEST_F(ListViews, CostWhatIsInViewHoweverLongTheyAre) {
    openList(std::make_shared<Numbers>(100000));
    scrollBy(5000000);
    numbers->questions = 0;
    scrollBy(100);
    // The step brings one more item into view, so the types of the 100000 must not be gone through
    // again.
    EXPECT_LE(numbers->questions, 10);
    numbers->questions = 0;
    // Updates without a change, and moving the scroll together with its list, leave the same items
    // in view and need no questions.
    for (int i = 0; i < 10; ++i) root->update(0);
    get("scroll").setPos({1, 0});
    EXPECT_EQ(numbers->questions, 0);
}

}  // namespace
}  // namespace quarlo::nui
