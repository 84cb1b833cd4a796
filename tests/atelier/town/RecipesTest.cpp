#include "atelier/town/Recipes.h"

#include "atelier/bake/Puppet.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

namespace atelier {
namespace {

using nlohmann::json;

TEST(TownRecipes, AMistakeIsNamedWithItsFamily) {
    const json inn = {{"cells", 2},
                      {"storeys", 1},
                      {"form", "hall"},
                      {"colours", {"sky", "cream", "blue", "cherry"}},
                      {"landmark", "bed"}};
    ASSERT_NO_THROW((void)townPuppets({{"buildings", {{"inn", inn}}}}));

    struct Case {
        const char* name;
        json patch;  // null takes a word away
        const char* culprit;
    };
    const Case cases[] = {
        {"a misspelt word", {{"landmrk", "bed"}}, "landmrk"},
        {"an unknown form", {{"form", "igloo"}}, "igloo"},
        {"an unknown landmark", {{"landmark", "sofa"}}, "sofa"},
        {"an unknown colour", {{"colours", {"sky", "cream", "beige", "cherry"}}}, "beige"},
        {"a missing word", {{"storeys", nullptr}}, "storeys"},
    };
    for (const Case& c : cases) {
        json recipe = inn;
        recipe.merge_patch(c.patch);
        try {
            const auto puppets = townPuppets({{"buildings", {{"inn", recipe}}}});
            FAIL() << c.name << " is taken for granted";
        } catch (const std::exception& mistake) {
            const std::string told = mistake.what();
            EXPECT_NE(told.find("inn"), std::string::npos) << c.name << ": " << told;
            EXPECT_NE(told.find(c.culprit), std::string::npos) << c.name << ": " << told;
        }
    }
}

}  // namespace
}  // namespace atelier
