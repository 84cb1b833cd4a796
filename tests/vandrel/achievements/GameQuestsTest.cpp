#include "vandrel/achievements/gameKinds.h"

#include "vandrel/game/CityTest.h"
#include "vandrel/game/GameEvents.h"
#include "vandrel/game/map/parade/ParadeFloat.h"
#include "vandrel/game/map/structures/Venue.h"

#include <functional>
#include <vector>

namespace vandrel {
namespace {

using quarlo::events, quarlo::Json;

struct Parade : ParadeCounts {
    Parade(int floats, int modifiers) : floats(floats), modifiers(modifiers) {}
    int getSectionCount() const override { return floats; }
    int getModifierCount() const override { return modifiers; }
    int floats, modifiers;
};
struct Float : ParadeFloat {
    explicit Float(int floats) : parade(floats, 0) {}
    const ParadeCounts& getFlotilla() const override { return parade; }
    Parade parade;
};

class GameQuests : public CityTest {
protected:
    GameQuests() { addGameKinds(service); }

    /// The task of a quest as the tables have it.
    quarlo::TaskPointer taskOf(const std::string& quest) {
        return service.tasks.create(tables().quests.quests.find(quest)->task);
    }

    quarlo::AchievementService service;
};

TEST_F(GameQuests, AllOfTheTablesCanBeGiven) {
    const quarlo::QuestTable table = questTable(tables().quests);
    EXPECT_EQ(table.quests.size(), 59);
    service.initConfig(table);
    for (const quarlo::QuestRecord& quest : table.quests) EXPECT_TRUE(service.getQuest(quest.id)) << quest.id;
    service.start();
    EXPECT_EQ(service.getCurrentQuestIds().size(), 3);
}

}  // namespace
}  // namespace vandrel
