#include "vandrel/game/CityTest.h"
#include "vandrel/game/clubs/defaultBillboard.h"
#include "vandrel/game/map/structures/Billboard.h"
#include "vandrel/game/player/DefaultClub.h"

namespace vandrel {
namespace {

class DefaultClubTest : public CityTest {
protected:
    DefaultClubTest() {
        // From kerb to kerb of this town's narrow street.
        using TILE = StructureMap::TILE;
        auto& rotation = tablesToChange().structures.find("billboard_01")->variations[0][0];
        rotation.size = {4, 1};
        rotation.cells = {TILE::OpenSidewalk, TILE::OpenStreet, TILE::OpenStreet, TILE::OpenSidewalk};
        tablesToChange().services.defaultClub = {.enabled = true,
                                                 .id = "everybody",
                                                 .billboardStyleIndex = 2,
                                                 .billboardText = "HELLO",
                                                 .billboardTextKey = "DEFAULT_CLUB_TEXT"};
    }
    static std::shared_ptr<Billboard> billboardAt(Cell cell) {
        return std::dynamic_pointer_cast<Billboard>(city().structureAt(cell));
    }
};

TEST_F(DefaultClubTest, ItsBillboardStandsOnceWhereThereIsRoom) {
    auto& places = tablesToChange().services.defaultClub.billboardPosition;
    places = {3, 40, 1, 1e12, 5, 1, 2};
    greetDefaultClub();
    EXPECT_FALSE(gameController().getDefaultClub()->hasBuilt());

    // The next load tries again.
    places = {3, 40, 1, 2, 40, 1, 2, 44, 1};
    greetDefaultClub();
    greetDefaultClub();
    ASSERT_NE(billboardAt({2, 40}), nullptr);
    EXPECT_EQ(billboardAt({2, 40})->getBillboardStyle()->text, "HELLO");
    EXPECT_EQ(billboardAt({2, 40})->getBillboardStyle()->styleIndex, 2);
    EXPECT_EQ(billboardAt({2, 44}), nullptr);
    EXPECT_TRUE(gameController().getDefaultClub()->hasBuilt());
    runFrames(60);
    const StructureMap& map = getMapController().getMap();
    EXPECT_GT(billboardAt({2, 40})->getPriority(), map.getCellPriority({-1, 41}).value())
        << "it has its place among what stands";
}

}  // namespace
}  // namespace vandrel
