#include "vandrel/game/player/people/outfit.h"

#include "vandrel/game/CityTest.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/people/Persona.h"

namespace vandrel {
namespace {

TEST_F(CityTest, NobodyGoesOutUndressed) {
    struct Case {
        const char* name;
        std::optional<std::string> gender;
        bool hasMood;
        std::optional<std::string> genderAfterwards;
        std::size_t saved;  // parts
    };
    const std::size_t all = tables().designer.allParts.size();
    // One after the other.
    const Case cases[] = {
        {"before the first question nothing is settled", {}, false, {}, 0},
        {"who was never asked", {}, true, "male", all},
        {"who has answered", "female", false, "female", all},
    };
    for (const Case& c : cases) {
        persona().setAvatarConfig({});
        if (c.gender) persona().setGender(*c.gender);
        getPlayer().setPermanentTrigger(PermanentTriggers::SHOW_MOOD_BTN, c.hasMood);
        const AvatarConfig worn = loadAvatar();
        EXPECT_EQ(worn.parts.size(), all) << c.name;
        EXPECT_TRUE(worn.parts.at("shirt").starts_with("top_")) << c.name;
        EXPECT_EQ(persona().getGender(), c.genderAfterwards) << c.name;
        EXPECT_EQ(persona().getAvatarConfig().parts.size(), c.saved) << c.name;
    }
}

TEST_F(CityTest, WhatIsWornStaysOnExceptBodiesThatNobodyHas) {
    const AvatarConfig worn =
        dressed({.parts = {{"physique", "ghost"}, {"hat", "hat_of_last_year"}, {"shirt", ""}},
                 .colors = {{"hat", 3}}},
                "male");
    EXPECT_EQ(worn.parts.at("physique"), "normal");
    EXPECT_EQ(worn.parts.at("hat"), "hat_of_last_year");
    EXPECT_EQ(worn.parts.at("shirt"), "top_05");
    EXPECT_FALSE(worn.colors.contains("shirt")) << "a friend's clothes keep their own colour";
}

}  // namespace
}  // namespace vandrel
