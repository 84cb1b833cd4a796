#include "vandrel/ui/hud/quests/QuestController.h"

#include "quarlo/ui/elements/ElementRegistry.h"
#include "vandrel/achievements/gameKinds.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/ui/GameScreensTest.h"

#include <memory>
#include <string>

namespace vandrel {
namespace {

/// Begins with a word of the helper, for which the list closes.
struct Lesson : quarlo::AchievementTask {
    explicit Lesson(quarlo::PartSettings&) {}
    void onStart() override { quarlo::events().fire(StartedTutorialStep{true}); }
    [[nodiscard]] quarlo::QuestProgress getProgress() const override { return {0, 1}; }
};

TEST_F(GameScreensTest, TheQuestsButtonCallsNobodyToAnEmptyList) {
    write("ui/popups/popup_quest_list.json", empty);
    write("ui/popups/popup_quest_list_item.json", R"({
        "bones": [{"name": "root"}],
        "slots": [{"name": "bg", "bone": "root", "attachment": "card"}],
        "skins": {"claim": {"bg": {"card": {"name": "green", "width": 5000, "height": 5000}}}, "progress": {}},
        "animations": {"idle": {}, "appear": {}, "claim": {}, "hide": {}}})");
    for (const char* button : {PermanentTriggers::SHOW_PARADE_BTN, PermanentTriggers::SHOW_QUESTS_BTN})
        getPlayer().setPermanentTrigger(button);
    addGameKinds(quests);
    quests.tasks.add<Lesson>("lesson");
    quests.initConfig({.maxQuests = 1,
                       .quests = {{.id = "first",
                                   .priority = 1,
                                   .levels = {{.task = {{"id", "change_mood"}},
                                               .reward = {{"id", "generic"}, {"coins", 5}}}}},
                                  {.id = "next", .levels = {{.task = {{"id", "lesson"}}}}}}});
    quests.start();
    const auto isCalling = [] {
        const auto row = std::dynamic_pointer_cast<quarlo::Rig>(quarlo::elementRegistry().find("buttons"));
        return row->getCurrentAnimation() == MainButtonController::IDLE_QUEST_COMPLETED_ANIMATION;
    };
    quarlo::events().fire(PickedMood{"happy"});
    EXPECT_TRUE(isCalling());
    const auto list = Screen::open<QuestController>();
    runFrames(60);
    tap(200, 150);
    EXPECT_TRUE(quests.isQuestCompleted("first"));
    EXPECT_FALSE(list->isShowing());
    EXPECT_FALSE(isCalling());
}

}  // namespace
}  // namespace vandrel
