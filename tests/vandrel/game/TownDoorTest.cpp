#include "vandrel/game/ReturningPlayerTest.h"
#include "vandrel/game/base/whenTownIsFree.h"
#include "vandrel/game/map/manipulators/StructureBuyer.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/player/LevelUps.h"
#include "vandrel/game/player/SectionInventory.h"
#include "vandrel/game/player/currentPlayer.h"

#include <functional>
#include <memory>
#include <string>
#include <utility>

namespace vandrel {
namespace {

class TownDoorTest : public ReturningPlayerTest {
protected:
    void knock(const std::string& name, Where where = Where::atHome) {
        whenTownIsFree([this, name] { heard += name + " "; }, where);
    }
    void visit() {
        _home = gameController().leaveCity();
        const Friend host{"friend", pelk::Json::object()};
        cityLoader().changeCity(std::make_shared<City>(host), {{"mapobjects", pelk::Json::array()}});
        finishLoading();
    }
    void goHome() {
        cityLoader().changeCity(std::make_shared<City>(), std::move(_home));
        finishLoading();
    }

    std::string heard;

private:
    pelk::Json _home;
};

TEST_F(TownDoorTest, NobodyInterruptsThePlayer) {
    open();
    bool isOpen = true;
    townDoor().view.isOpen = [&] { return isOpen; };
    quarlo::Hold lesson;
    struct Case {
        const char* name;
        std::function<void()> begin, end;
    };
    const Case cases[] = {
        {"a window is open", [&] { isOpen = false; }, [&] { isOpen = true; }},
        {"a house is being placed", [] { ASSERT_TRUE(getStructureBuyer().start("trees_5_decor")); },
         [] { getStructureBuyer().abort(); }},
        {"the parade looks for its start",
         [] {
             auto& floats = sectionInventory();
             floats.getFlotillaOrder() = {floats.addItem(tables().floats.begin()->id)};
             parade().place();
         },
         [] { parade().abandon(); }},
        {"a lesson wants to be alone", [&] { lesson = townDoor().hold(); }, [&] { lesson = nullptr; }},
        {"a friend is visited", [this] { visit(); }, [this] { goHome(); }},
    };
    for (const Case& c : cases) {
        heard.clear();
        c.begin();
        knock("Ann");
        knock("Bob");
        play(3);
        EXPECT_EQ(heard, "") << c.name;
        c.end();
        play(1);
        EXPECT_EQ(heard, "Ann ") << c.name << ": one at a time";
        play(1);
        EXPECT_EQ(heard, "Ann Bob ") << c.name;
    }
}

TEST_F(TownDoorTest, AParadesResultAndItsLevelAreHeardInOneGo) {
    open();
    screens().showLevelUp = [this](const LevelUp&, Then then) {
        heard += "level ";
        pelk::performAfterDelay(0, std::move(then));
    };
    levelUps().advanceLevel();
    knock("Ann");
    play(3);
    EXPECT_EQ(heard, "") << "the result hasn't been read";
    levelUps().dequeueLevelupPopup();
    play(4);
    EXPECT_EQ(heard, "level Ann ");
}

TEST_F(TownDoorTest, WhatIsAboutATownEndsWithIt) {
    open();
    townDoor().view.isOpen = [] { return false; };
    knock("home", Where::here);
    knock("player");
    visit();
    knock("friend's", Where::here);
    townDoor().view.isOpen = [] { return true; };
    play(2);
    EXPECT_EQ(heard, "friend's ") << "it needn't wait for the way home";

    townDoor().view.isOpen = [] { return false; };
    goHome();
    heard.clear();
    cityLoader().reload();
    finishLoading();
    townDoor().view.isOpen = [] { return true; };
    play(2);
    EXPECT_EQ(heard, "") << "somebody else may play now";
}

}  // namespace
}  // namespace vandrel
