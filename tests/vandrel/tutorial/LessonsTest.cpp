#include "pelk/base/contains.h"
#include "support/source.h"
#include "vandrel/achievements/gameKinds.h"
#include "vandrel/game/CityTest.h"
#include "vandrel/game/map/street/TargetController.h"
#include "vandrel/tutorial/Step.h"

#include <cctype>
#include <filesystem>
#include <functional>
#include <set>
#include <string>
#include <utility>
#include <vector>

namespace vandrel {
namespace {

using pelk::Json;

/// All that quests, lessons and explanations ask for, as the tables write it.
class Lessons : public CityTest {
protected:
    Lessons() {
        addGameKinds(service);
        service.tasks.wrap = [](quarlo::TaskPointer task, quarlo::PartSettings& settings) {
            (void)readSteps(settings);
            return task;
        };
    }

    using Visit = std::function<void(const std::string& place, const Json& task)>;
    static void forEachTask(const Visit& visit) {
        for (const QuestRow& quest : tables().quests.quests) {
            for (const QuestLevelRow& level : quest.levels) visit(quest.file + ", " + quest.id, level.task);
        }
        for (const ExplanationRow& row : tables().quests.explanations)
            visit("explanations.json, " + row.id, row.task);
    }
    /// What is told when the task is made.
    std::vector<std::string> complaintsAbout(const std::string& place, const Json& task) {
        logLines.clear();
        (void)service.tasks.create(task, place);
        return std::exchange(logLines, {});
    }
    void expectComplaint(const Json& task, const std::string& complaint) {
        for (const std::string& line : complaintsAbout("quests.json, a", task)) {
            if (line.find("quests.json, a, " + complaint) != std::string::npos) return;
        }
        ADD_FAILURE() << "silence about " << complaint;
    }

    quarlo::AchievementService service;
};

TEST_F(Lessons, EveryTaskAndStepOfTheTablesIsAsItShouldBe) {
    forEachTask([&](const std::string& place, const Json& task) {
        for (const std::string& complaint : complaintsAbout(place, task)) ADD_FAILURE() << complaint;
    });
}

TEST_F(Lessons, AMisspeltWordOfAnyKindIsToldWithItsPlace) {
    std::set<std::string> tried;
    const auto misspellEach = [&](const std::string& kind, const Json& words, const auto& expect) {
        for (const auto& [word, value] : words.items()) {
            if (word == "id" || word == "tutorial" || !tried.insert(kind + word).second) continue;
            Json misspelt = words;
            misspelt.erase(word);
            misspelt[word + "x"] = value;
            expect(misspelt, word + "x: is no");
        }
    };
    const std::function<void(const Json&)> check = [&](const Json& task) {
        misspellEach(task["id"], task, [&](const Json& misspelt, const std::string& complaint) {
            expectComplaint(misspelt, complaint);
        });
        for (const Json& step : task.value("tutorial", Json::array())) {
            misspellEach("", step, [&](const Json& misspelt, const std::string& complaint) {
                expectComplaint({{"id", "dummy_task"}, {"tutorial", {misspelt}}}, "tutorial 1, " + complaint);
            });
        }
        for (const Json& part : task.value("tasks", Json::array())) check(part);
    };
    forEachTask([&](const std::string&, const Json& task) { check(task); });
    EXPECT_GT(tried.size(), 80u);
}

TEST_F(Lessons, WhatNoTableHasIsTold) {
    const std::pair<Json, const char*> cases[] = {
        {{{"id", "upgrade"}, {"upgrade_level", 3}, {"upgrade_type", "venu"}}, "upgrade_type: names"},
        {{{"id", "upgrade"}, {"structure", "libary_1"}}, "structure: names"},
        {{{"id", "build"}, {"category", "stand"}}, "category: names"},
        {{{"id", "launch_parade"}, {"sections", {{"disko_1", 1}}}}, "sections: names"},
        {{{"id", "gift_flotillas"}, {"flotillas", {"disko_1"}}}, "flotillas: names"},
        {{{"id", "grab_powerup"}, {"powerup", "tyme"}, {"amount", 1}}, "powerup: names"},
        {{{"id", "collect_keys"}, {"key_type", "crwn"}, {"amount", 1}}, "key_type: names"},
        {{{"id", "touch_map_object"}, {"target", "roadwork"}}, "target: names"},
        {{{"id", "accumulate_fun"}, {"count", "many"}}, "count: has the wrong form"},
        {{{"id", "reach_flotilla_position"}, {"target_position", {3}}}, "target_position: has the wrong"},
        {{{"id", "grab_powerup"}, {"powerup", "time"}}, "amount: is missing"},
        {{{"id", "dummy_task"}, {"tutorial", {{{"sound", "chekbox"}}}}}, "tutorial 1, sound: names"},
    };
    for (const auto& [task, complaint] : cases) expectComplaint(task, complaint);
}

/// Lessons name buttons, screens, events and marks that stand in the code or among the pictures. A misspelt
/// one would wait for ever, or lock the player in.
TEST_F(Lessons, NameWhatIsThere) {
    std::set<std::string> known;
    for (const char* folder : {"src", "art/contract"}) {
        for (const std::string& word : test::quotedIn(folder)) {
            known.insert(word);
            known.insert(std::filesystem::path(word).stem());
        }
    }
    known.erase("");
    known.insert("decoration");  // what is built side by side may be anything
    const auto isKnown = [&](const std::string& name) {
        return known.contains(name) || tables().structures.contains(name) || tables().floats.contains(name) ||
               // Some are put together: "upgrade_element_" and a number.
               known.contains(name.substr(0, name.rfind('_') + 1));
    };
    const std::function<void(const std::string&, const Json&)> check = [&](const std::string& place,
                                                                           const Json& value) {
        if (value.is_string()) {
            EXPECT_TRUE(isKnown(value)) << place << ": nobody knows " << value;
        } else if (value.is_structured()) {
            for (const auto& [word, part] : value.items()) {
                const bool isText = part.is_string() && value.is_object() && std::isupper(word.front());
                if (!isText) check(value.is_object() ? place + ", " + word : place, part);
            }
        }
    };
    forEachTask(check);
    for (const ExplanationRow& row : tables().quests.explanations) {
        check("explanations.json", row.id);
        if (!row.trigger.empty()) check("explanations.json, " + row.id, row.trigger);
        EXPECT_TRUE(row.target.empty() || pelk::contains(TargetController::targets, row.target)) << row.id;
    }
}

}  // namespace
}  // namespace vandrel
