#include "vandrel/game/CityTest.h"
#include "vandrel/game/map/peeps/Peep.h"

#include <algorithm>
#include <set>

namespace vandrel {
namespace {

std::vector<std::string> wornBy(const AvatarConfig& avatar) {
    std::vector<std::string> names;
    for (const quarlo::AnimationPart& part : getParts(avatar)) names.push_back(part.name);
    return names;
}

TEST_F(CityTest, AvatarsAreKnownInTheStreet) {
    using Names = std::vector<std::string>;
    EXPECT_EQ(wornBy({}), (Names{"body_01", "pants_07", "shirt_01", "hair_03", "no_hat"}));
    const AvatarConfig mayor{.parts = {{"physique", "normal"},
                                       {"hair", "hair_09"},
                                       {"shirt", "top_05"},
                                       {"pants", "pants_01"},
                                       {"hat", "hat_02"},
                                       {"scarf", "scarf_04"}}};
    EXPECT_EQ(wornBy(mayor), (Names{"body_01", "pants_07", "shirt_09", "hair_02", "hat_01"}));
    EXPECT_EQ(wornBy({.parts = {{"hat", "hat_26"}}}).back(), "hat_26") << "it has no picture here";
}

TEST_F(CityTest, OnlyFriendsWearHats) {
    const PeepLook look = getParts({.parts = {{"hat", "hat_02"}}});
    const auto countPictures = [&look](Peep::Kind kind) {
        const auto& drawn = getMap().getObjectLayer()->getProps();
        const std::size_t before = drawn.size();
        Peep peep(getMap(), kind, look);
        return drawn.size() - before;
    };
    EXPECT_EQ(countPictures(Peep::Kind::friendly), countPictures(Peep::Kind::resident) + 1);
}

TEST_F(CityTest, TheStreetHasAllClothesThatItShowsForOthers) {
    std::set<std::string> drawn;
    for (const auto& [part, names] : tables().residents.parts) drawn.insert(names.begin(), names.end());
    for (const auto& [worn, shown] : tables().residents.partMap)
        EXPECT_TRUE(drawn.contains(shown)) << worn << " is seen as " << shown;
}

}  // namespace
}  // namespace vandrel
