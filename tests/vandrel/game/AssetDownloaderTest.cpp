#include "vandrel/game/AssetDownloader.h"

#include "pelk/files/files.h"
#include "vandrel/game/CityTest.h"

#include <algorithm>

namespace vandrel {
namespace {

TEST_F(CityTest, ThePlayersLevelSaysWhichPicturesAreNeeded) {
    for (AssetPack& pack : tablesToChange().assets.packs) {
        pack.url = "http://127.0.0.1:1/" + pack.pack;
        // What is there answers at once.
        ASSERT_TRUE(pelk::files::makeDirectories(folder + "resources/" +
                                                 pack.target.substr(0, pack.target.size() - 4)));
    }
    struct Case {
        int level;
        int packs;
    };
    for (const Case& c : {Case{0, 1}, {4, 1}, {5, 2}, {12, 3}, {20, 5}, {99, 5}}) {
        int answers = 0;
        assetDownloader().evaluate(c.level, [&](bool success, const auto&) { answers += success ? 1 : 0; });
        EXPECT_EQ(answers, c.packs) << "level " << c.level;
    }
}

}  // namespace
}  // namespace vandrel
