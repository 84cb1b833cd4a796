/*
 * Exercises the small containers and helpers: boxes, vectors, the quad tree, the priority queue,
 * observers, the cache and the graph. The plain value types are tested on their own, while the
 * tests of observers, cache and graph run on FrameworkTest for its shared services, log and
 * frames. The graph tests share one small house, whose edges they sort, close into a circle or
 * take away.
 */
#include "quarlo/FrameworkTest.h"
#include "quarlo/config/ConfigUtil.h"
#include "quarlo/map/Cell.h"
#include "quarlo/tools/AABB.h"
#include "quarlo/tools/Graph.h"
#include "quarlo/tools/Observer.h"
#include "quarlo/tools/PriorityQueue.h"
#include "quarlo/tools/QuadTree.h"
#include "quarlo/tools/Vector.h"

namespace quarlo {
namespace {

TEST(AABB, HasItsLowerEdgesOnly) {
    // Given as centre and half size, so it spans -2 to 2 across and -1 to 1 in height.
    const AABB box{{0, 0}, {2, 1}};
    EXPECT_TRUE(box.contains({-2, -1}));
    EXPECT_FALSE(box.contains({2, 0}));
    EXPECT_FALSE(box.contains({0, 1}));

    // The first begins at 4 - 2 = 2, just where the box ends; the second begins at 2.5 and leaves
    // a gap.
    const AABB touching{{4, 0}, {2, 1}}, apart{{4.5, 0}, {2, 1}};
    EXPECT_TRUE(box.intersectsAABB(touching));
    EXPECT_FALSE(box.intersectsAABBNoEdges(touching));
    EXPECT_FALSE(box.intersectsAABB(apart));
    EXPECT_TRUE(box.intersectsCircleNoEdges({0.5, 0}, 0.1)) << "within";
    // The corner (2, 1) is 3 and 4 away from the centre, so 5 in a straight line. That equals the
    // radius, and mere contact does not count.
    EXPECT_FALSE(box.intersectsCircleNoEdges({5, 5}, 5)) << "beside its corner";
    EXPECT_FALSE(box.intersectsCircleNoEdges({4, 0}, 2)) << "touching";
}

TEST(Vector, ReckonsInPlaceAndWithCopies) {
    Vector v{1, 2, 2};
    EXPECT_EQ(v.length(), 3);
    // Dividing by zero leaves the vector as it is instead of filling it with infinities.
    EXPECT_EQ(v / 0, v);
    EXPECT_EQ(v.cross({0, 0, 1}), (Vector{2, -1, 0}));
    EXPECT_EQ(v.lerp({3, 2, 2}, 5), (Vector{3, 2, 2})) << "never past it";
    // Only the far end is capped. A negative factor runs backwards: 1 - 1 * (3 - 1) = -1.
    EXPECT_EQ(v.lerp({3, 2, 2}, -1), (Vector{-1, 2, 2}));
    EXPECT_NEAR(Vector::angle(90).y, 1, 1e-9);
    // Step by step: (2, 2, 2), (4, 4, 4), (-4, -4, -4), and at last 0.5 less in z.
    EXPECT_EQ(v.add({1, 0, 0}).mul(2).unm().sub({0, 0, 0.5}), (Vector{-4, -4, -4.5}));
    EXPECT_NEAR(v.normalize().length(), 1, 1e-9);
    // A vector without length has no direction, so it stays zero rather than being divided by its
    // length.
    EXPECT_EQ(v.zero().normalize(), Vector{});
    v.serializeIn({{"y", 4}});
    EXPECT_EQ(v.serializeOut(), (pelk::Json{{"x", 0.0}, {"y", 4.0}, {"z", 0.0}}));
}

// The least that the tree is given here: something that tells its cell.
struct Lamp {
    Cell cell;
    [[nodiscard]] Cell getCellPos() const { return cell; }
};

TEST(QuadTree, FindsWhatStandsInARange) {
    QuadTree<Lamp> town({{0, 0}, {8, 8}}, 2);
    std::vector<std::shared_ptr<Lamp>> lamps;
    for (int x = -8; x < 8; x += 2) {
        for (int y = -8; y < 8; y += 2) {
            lamps.push_back(std::make_shared<Lamp>(Lamp{{x, y}}));
            EXPECT_TRUE(town.insert(lamps.back()));
        }
    }
    EXPECT_FALSE(town.insert(std::make_shared<Lamp>(Lamp{{8, 0}}))) << "outside";
    EXPECT_EQ(town.queryRange(town.getBoundary()).size(), lamps.size());
    // Spans -8 up to but not including -4 on both axes, so it holds the even cells -8 and -6 of
    // each: 2 * 2 = 4 lamps.
    const AABB corner{{-6, -6}, {2, 2}};
    EXPECT_EQ(town.queryRange(corner).size(), 4u);
    for (const auto& lamp : lamps) {
        // Takes away the column at -8. Of the corner's four lamps the two at x = -6 remain.
        if (lamp->cell.x < -7) {
            EXPECT_TRUE(town.remove(lamp));
        }
    }
    EXPECT_FALSE(town.remove(lamps.front())) << "gone already";
    EXPECT_EQ(town.queryRange(corner).size(), 2u);
}

// Items on the same cell cannot be parted by halving the area, so a tree that kept splitting until
// each part was small enough would never finish.
TEST(QuadTree, HoldsACrowdOnOneCell) {
    constexpr std::size_t crowd = 1000;
    QuadTree<Lamp> town({{0, 0}, {8, 8}});
    for (std::size_t i = 0; i < crowd; ++i) EXPECT_TRUE(town.insert(std::make_shared<Lamp>(Lamp{{3, 5}})));
    const auto found = town.queryRange({{3, 5}, {1, 1}});
    EXPECT_EQ(found.size(), crowd);
    for (const auto& lamp : found) EXPECT_TRUE(town.remove(lamp));
    EXPECT_TRUE(town.queryRange(town.getBoundary()).empty());
}

TEST(PriorityQueue, IsAlwaysInOrder) {
    // With std::greater the largest number comes first.
    PriorityQueue<int, std::greater<>> queue;
    EXPECT_EQ(queue.pop(), std::nullopt);
    for (const int number : {3, 9, 5, 9}) queue.push(number);
    EXPECT_EQ(queue.peek(), 9);
    // Removes both nines, not just one. The peek for three then gets only the two that are left.
    queue.remove(9);
    EXPECT_EQ(queue.peek(3), (std::vector{5, 3}));
    EXPECT_EQ(queue.pop(), 5);
    EXPECT_EQ(queue.getSize(), 1u);
}

// Each count says how often its key appears, in the order of the keys; a count of 0 leaves the key
// out.
TEST(ConfigUtil, RepeatsEachKey) {
    EXPECT_EQ(ConfigUtil::dictToArray<std::string>({{"b", 1}, {"a", 2}, {"c", 0}}),
              (std::vector<std::string>{"a", "a", "b"}));
}

using ToolsTest = FrameworkTest;

TEST_F(ToolsTest, ObserversAreCalledWhileTheyAreHeld) {
    std::string heard;
    const auto hear = [&heard](char who) {
        return std::make_shared<const std::function<void(const Event&)>>(
            [&heard, who](const Event& event) { heard += who + std::string(event.getName()) + ' '; });
    };
    auto anna = hear('a');
    const auto bert = hear('b'), newAnna = hear('A');
    Observer::subscribe("sun", "anna", anna);
    Observer::subscribe("sun", "bert", bert);
    // The same name again replaces the first function and puts the new one behind bert, hence
    // "bsun" before "Asun" in the text.
    Observer::subscribe("sun", "anna", newAnna);
    Observer::notify("sun");
    Observer::notify("rain");
    EXPECT_EQ(heard, "bsun Asun ");
    Observer::unsubscribe("sun", "bert");
    Observer::subscribe("sun", "carl", anna);
    // Carl shares this function, and this was its last owner. A subscription does not keep its
    // function alive, so carl is not heard any more.
    anna = nullptr;
    Observer::notify("sun");
    EXPECT_EQ(heard, "bsun Asun Asun ");
    Observer::unsubscribe("sun", "anna");
}

TEST_F(ToolsTest, ACacheMakesEachValueOnce) {
    int made = 0;
    const auto make = [&made] { return std::any(++made); };
    EXPECT_EQ(std::any_cast<int>(cache().get("a", make)), 1);
    EXPECT_EQ(std::any_cast<int>(cache().get("a", make)), 1);
    // A stored false reads back as no value and is not counted among the objects, so only "a"
    // remains in the statistics.
    cache().set("no", false);
    EXPECT_FALSE(cache().get("no").has_value());
    EXPECT_EQ(cache().getStats().objects, 1u);
    cache().clear();
    EXPECT_EQ(std::any_cast<int>(cache().get("a", make)), 2);
}

class GraphTest : public FrameworkTest {
protected:
    GraphTest() {
        for (const char* node : {"roof", "floor", "wall", "lamp"}) house.addNode(node);
        house.addEdge("floor", "wall");
        house.addEdge("floor", "roof");
        house.addEdge("wall", "roof");
        // Entered twice on purpose: an edge then has to be removed as often as it was added.
        house.addEdge("wall", "roof");
        house.addEdge("roof", "lamp");
    }
    Graph<std::string> house;
    std::vector<std::string> sorted;
};

TEST_F(GraphTest, SortsWhatComesFirstAtOnceOrOverFrames) {
    // Copied first, because sorting uses up the edges of the graph it works on.
    Graph<std::string> later = house;
    pelk::start(house.topologicalSort(Slicing::off, sorted));
    const std::vector<std::string> order = {"floor", "wall", "roof", "lamp"};
    EXPECT_EQ(sorted, order);
    EXPECT_FALSE(house.doEdgesExist());

    yieldHelper().slice = {};
    // The list still holds the four names of the first sort, so the check below also shows that a
    // new sort clears it.
    const pelk::TaskHandle sorting = pelk::start(later.topologicalSort(Slicing::on, sorted));
    EXPECT_LT(sorted.size(), order.size()) << "a frame for each step";
    runFrames(20);
    EXPECT_FALSE(sorting.isRunning());
    EXPECT_EQ(sorted, order);
}

TEST_F(GraphTest, CirclesHaveNoOrder) {
    // Closes the ring floor, wall, roof, lamp and back to floor, which leaves no node to begin
    // with.
    house.addEdge("lamp", "floor");
    pelk::start(house.topologicalSort(Slicing::off, sorted));
    EXPECT_TRUE(sorted.empty());
    EXPECT_TRUE(logged("A loop exists in self DAG"));
}

TEST_F(GraphTest, ItsEdgesAreCounted) {
    house.removeEdge("wall", "roof");
    EXPECT_TRUE(house.getEdge("wall", "roof")) << "there were two";
    // The edges that start at the node go with it, so the wall has nothing before it, while the
    // roof still has the wall.
    house.removeNode("floor");
    EXPECT_FALSE(house.doesNodeHaveIncomingEdges("wall"));
    EXPECT_TRUE(house.doesNodeHaveIncomingEdges("roof"));
    EXPECT_EQ(std::string(house), "lamp -> \nroof ->   lamp\nwall ->   roof\n");
    // The floor and its edges are gone by now, so this removal finds nothing and is logged.
    house.removeEdge("floor", "wall");
    EXPECT_TRUE(logged("Please investigate"));
    house.removeAllEdges();
    EXPECT_EQ(house.getNodes().size(), 3u);
    EXPECT_FALSE(house.doesNodeHaveIncomingEdges("roof"));
}

}  // namespace
}  // namespace quarlo
