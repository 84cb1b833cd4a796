#include "atelier/ui/Layout.h"

#include "atelier/ui/LayoutSkeleton.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

using namespace atelier;

TEST(Layout, RepeatsRowsWithTheirNumbers) {
    const Layout layout = parseLayout(R"(
repeat 1 3 90 0 columns=2 row=0,-50
text KEY_{n}_VALUE 10 20 80 30 18 ink "{nn}"
end
pic  last 5 5 10 10 icon:coin
)",
                                      "ui/keys.json");
    ASSERT_EQ(layout.items.size(), 4u);
    EXPECT_EQ(layout.items[1].text->tag, "KEY_2_VALUE");
    EXPECT_EQ(layout.items[1].text->example, "02");
    EXPECT_EQ(layout.items[1].place.x, 100);
    EXPECT_EQ(layout.items[2].place.x, 10);
    EXPECT_EQ(layout.items[2].place.y, -30);
    EXPECT_EQ(layout.items[3].place.x, 5);
}

TEST(Layout, NamesTheLineAtFault) {
    const char* faulty[] = {"pic a 0 0 10\n",
                            "nonsense\n",
                            "text A 0 0 10 10 x ink\n",
                            "repeat 1 2 0 0\n",
                            "method vertical_ui\ntext TOO_SMALL_TO_READ 0 0 90 30 20 ink \"Hello\"\n",
                            "anim idle rest\nmove all 0,32\n"};
    for (const char* text : faulty) {
        try {
            (void)parseLayout(text, "ui/a.json");
            ADD_FAILURE() << "accepted: " << text;
        } catch (const std::exception& error) {
            EXPECT_NE(std::string(error.what()).find("ui/a.json"), std::string::npos) << error.what();
        }
    }
}

TEST(Layout, NamesTheLineOfAPictureThatCannotBeDrawn) {
    for (const char* recipe : {"icon:str", "icon:star:gren", "buton:teal", "button:gren"}) {
        const std::string text = "repeat 1 2 9 0\npic a{n} 0 0 90 90 " + std::string(recipe) + "\nend\n";
        try {
            for (const auto& [name, order] : buildSkeleton(parseLayout(text, "ui/a.json")).pictures)
                (void)render(drawPiece(name, order), 1);
            ADD_FAILURE() << "accepted: " << recipe;
        } catch (const std::exception& error) {
            EXPECT_TRUE(std::string(error.what()).starts_with("ui/a.json, line 2: ")) << error.what();
        }
    }
}

// An animation starts from whatever the one before it left behind.
TEST(LayoutSkeleton, EveryAnimationSetsWhatAnotherMovesOrHides) {
    const Layout layout = parseLayout(R"(
pic badge 10 0 20 20 icon:coin
pic plate 0 0 50 50 icon:star
anim hidden rest hide=badge
anim lively rest badge:pulse
anim idle rest
)",
                                      "ui/a.json");
    const auto idle = nlohmann::json::parse(buildSkeleton(layout).skeleton.toJson())["animations"]["idle"];
    EXPECT_EQ(idle["bones"]["slot badge"]["scale"][0]["x"], 1);
    EXPECT_EQ(idle["slots"]["badge"]["color"][0]["color"], "ffffffff");
}

TEST(LayoutSkeleton, ALookEmptiesTheSlotsOfTheOthers) {
    const Layout layout = parseLayout(R"(
pic frame 0 0 50 50 icon:star
skin on
pic tick 0 0 20 20 icon:tick
skin off
)",
                                      "ui/a.json");
    const auto skins = nlohmann::json::parse(buildSkeleton(layout).skeleton.toJson())["skins"];
    EXPECT_EQ(skins["off"]["tick"]["tick"]["name"], emptyPicture);
    EXPECT_TRUE(skins["on"].contains("frame"));
    EXPECT_FALSE(skins["default"].contains("tick"));

    const Layout better = parseLayout(R"(
skin default
pic plain 0 0 20 20 icon:star
skin better
pic arrow 0 0 20 20 icon:tick
)",
                                      "ui/b.json");
    const auto back = nlohmann::json::parse(buildSkeleton(better).skeleton.toJson())["skins"];
    EXPECT_EQ(back["default"]["arrow"]["arrow"]["name"], emptyPicture) << "the way back to the first look";
}
