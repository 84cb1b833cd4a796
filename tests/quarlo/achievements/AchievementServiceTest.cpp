#include "quarlo/achievements/AchievementService.h"

#include "quarlo/FrameworkTest.h"
#include "quarlo/achievements/tasks/frameworkKinds.h"
#include "quarlo/serialization/Deserializer.h"
#include "quarlo/serialization/Serializer.h"

#include <algorithm>
#include <utility>

namespace quarlo {
namespace {

/// Pays by telling everybody, as coins do.
class Pay : public AchievementReward {
public:
    explicit Pay(PartSettings& settings) : _event(settings.requiredText("event")) {}
    void claim() override { events().fire(_event); }

private:
    std::string _event;
};

/// Writes down when it begins and ends. Some are done as they begin.
class Step : public AchievementTask {
public:
    static inline std::string log;

    explicit Step(PartSettings& settings)
        : _event(settings.requiredText("event")), _isBrief(settings.flag("brief")) {}
    void onStart() override {
        log += "+" + _event;
        _isDone = _isDone || _isBrief;
    }
    void onFinish() override { log += "-" + _event; }
    void abort() override { log += "x" + _event; }
    QuestProgress getProgress() const override { return {_isDone ? 1.0 : 0.0, 1}; }
    void handleEvent(const Event& event) override { _isDone = _isDone || event == _event; }
    Json serialize() const override { return {{"done", _isDone}}; }
    void deserialize(const Json& record) override {
        _isDone = pelk::readBool(record, "done").value_or(false);
    }

private:
    std::string _event;
    bool _isBrief, _isDone = false;
};

Json waitFor(const std::string& event) { return {{"id", "wait_for_event"}, {"event", event}}; }
Json pay(const std::string& event = "paid") { return {{"id", "pay"}, {"event", event}}; }
QuestRecord quest(const std::string& id, double priority = 0) {
    return {.id = id, .priority = priority, .levels = {{.task = waitFor(id), .reward = pay()}}};
}

/// Lets a quest be given in summer alone.
struct Season : AchievementRequirement {
    explicit Season(const bool& isSummer) : isSummer(isSummer) {}
    [[nodiscard]] bool meetsRequirements() const override { return isSummer; }
    const bool& isSummer;
};

class Quests : public FrameworkTest {
protected:
    Quests() {
        Step::log.clear();
        fill(*service);
        events().listen({"paid"}, [this](const auto&) {
            ++payments;
            return Events::Then::listenOn;
        });
    }
    void fill(AchievementService& service) {
        addFrameworkKinds(service);
        service.rewards.add<Pay>("pay");
        service.tasks.add<Step>("step");
        service.requirements.add("summer",
                                 [this](PartSettings&) { return std::make_shared<Season>(isSummer); });
    }
    void begin(const QuestTable& table) {
        service->initConfig(table);
        service->start();
    }
    Json save() {
        Serializer serializer;
        serializer.setSerializationTable({{"achievements", service.get()}});
        return serializer.serialize();
    }
    /// What is on the disk, read by a game that has just been started.
    void restart(const QuestTable& table) {
        const Json saved = save();
        service.reset();
        service = std::make_unique<AchievementService>();
        fill(*service);
        load(table, saved);
    }
    void load(const QuestTable& table, const Json& saved) {
        service->stop();
        service->initConfig(table);
        Deserializer deserializer;
        deserializer.setFillTable({service.get()});
        (void)deserializer.deserialize(saved);
        service->start();
    }
    void claim(const std::string& id) { service->getQuest(id)->claim(); }
    std::string current() const {
        std::string ids;
        for (const std::string& id : service->getCurrentQuestIds()) ids += id;
        return ids;
    }

    std::unique_ptr<AchievementService> service = std::make_unique<AchievementService>();
    int payments = 0;
    bool isSummer = false;
};

TEST_F(Quests, TheNextTakesThePlaceOfAClaimedOne) {
    QuestTable table{.quests = {quest("a", 9), quest("b", 8), quest("c", 7), quest("d", 5), quest("e", 1)}};
    begin(table);
    EXPECT_EQ(current(), "abc");
    events().fire("b");
    events().fire("d");
    claim("b");
    EXPECT_EQ(current(), "adc");
    EXPECT_FALSE(service->getQuest("d")->isClaimable()) << "it heard nothing before its turn";
    claim("b");
    claim("a");
    EXPECT_EQ(payments, 1) << "one is paid, the other not done";

    restart(table);
    EXPECT_EQ(current(), "adc");
    EXPECT_TRUE(service->isQuestCompleted("b"));
}

TEST_F(Quests, AnEmptyPlaceIsFilledWhenAQuestIsAllowed) {
    QuestTable table{.quests = {quest("a", 9), quest("b", 8), quest("late")}};
    table.quests[2].requirement = {{"id", "Completed_Quests"}, {"quests", {"a"}}};
    begin(table);
    EXPECT_EQ(current(), "ab");
    events().fire("a");
    claim("a");
    EXPECT_EQ(current(), "lateb");
}

TEST_F(Quests, ALateQuestTakesThePlaceThatStayedEmpty) {
    QuestTable table{.quests = {quest("a", 9), quest("b", 8), quest("swim")}};
    table.quests[2].requirement = {{"id", "summer"}};
    begin(table);
    events().fire("a");
    claim("a");
    EXPECT_EQ(current(), "b");
    isSummer = true;
    load(table, save());
    EXPECT_EQ(current(), "swimb");
}

TEST_F(Quests, NobodyGetsAQuestTwiceWhenOneCompletesAnotherAsItBegins) {
    struct Herald : AchievementTask {
        explicit Herald(PartSettings&) {}
        void onStart() override { events().fire("heard"); }
        [[nodiscard]] QuestProgress getProgress() const override { return {0, 1}; }
    };
    service->tasks.add<Herald>("herald");
    QuestTable table{.quests = {{.id = "listener", .levels = {{.task = waitFor("heard")}}},
                                {.id = "herald", .priority = 9, .levels = {{.task = {{"id", "herald"}}}}},
                                quest("c", 5),
                                quest("d", 3),
                                quest("e", 1)}};
    for (std::size_t i = 1; i < table.quests.size(); ++i) table.quests[i].requirement = {{"id", "summer"}};
    begin(table);
    EXPECT_EQ(current(), "listener");
    isSummer = true;
    service->fillQuests();
    EXPECT_TRUE(service->isQuestCompleted("listener"));
    std::vector<std::string> ids = service->getCurrentQuestIds();
    std::ranges::sort(ids);
    EXPECT_EQ(ids, (std::vector<std::string>{"c", "d", "herald"}));
}

TEST_F(Quests, AClaimPaysOnce) {
    // Its own payment would complete and claim it again.
    QuestTable table{.quests = {{.id = "greedy",
                                 .automaticClaim = true,
                                 .levels = {{.task = waitFor("go"), .reward = pay()},
                                            {.task = waitFor("paid"), .reward = pay()}}}}};
    begin(table);
    int completions = 0;
    events().listen({CompletedAchievement::name}, [&](const auto&) {
        ++completions;
        return Events::Then::listenOn;
    });
    Json savedMeanwhile;
    events().listen({"paid"}, [&](const auto&) {
        if (savedMeanwhile.is_null()) savedMeanwhile = service->serialize();
        return Events::Then::listenOn;
    });
    events().fire("go");
    events().fire("go");
    EXPECT_EQ(payments, 2) << "once for each level";
    EXPECT_TRUE(service->isQuestCompleted("greedy"));
    EXPECT_EQ(completions, 1);
    EXPECT_EQ(savedMeanwhile["quests"]["greedy"]["levels"][0]["claimed"], true)
        << "a game that dies now must not pay again";
}

TEST_F(Quests, ASequenceGoesOnWhereItWasSaved) {
    const auto step = [](const char* event) { return Json{{"id", "step"}, {"event", event}}; };
    QuestTable table{
        .quests = {{.id = "tour",
                    .levels = {{.task = {{"id", "sequence"}, {"tasks", {step("1"), step("2"), step("3")}}},
                                .reward = pay()}}}}};
    begin(table);
    events().fire("2");
    events().fire("1");
    EXPECT_EQ(std::exchange(Step::log, ""), "+1-1+2") << "only the current one hears";

    restart(table);
    EXPECT_EQ(std::exchange(Step::log, ""), "+2");
    events().fire("2");
    events().fire("3");
    EXPECT_EQ(std::exchange(Step::log, ""), "-2+3-3");
    EXPECT_TRUE(service->getQuest("tour")->isClaimable());

    restart(table);
    EXPECT_EQ(std::exchange(Step::log, ""), "+1-1") << "nothing may stay locked while the reward waits";
    claim("tour");
    EXPECT_EQ(payments, 1);
}

TEST_F(Quests, NothingStaysLockedWhileTheRewardWaits) {
    const Json wait{{"id", "step"}, {"event", "1"}}, brief{{"id", "step"}, {"event", "2"}, {"brief", true}};
    QuestTable table{
        .quests = {{.id = "tour",
                    .levels = {{.task = {{"id", "sequence"}, {"tasks", {wait, brief}}}, .reward = pay()}}}}};
    begin(table);
    events().fire("1");
    EXPECT_EQ(std::exchange(Step::log, ""), "+1-1+2-2") << "no event comes to a quest that is done";
    EXPECT_TRUE(service->getQuest("tour")->isClaimable());

    Json saved = save();
    saved["achievements"]["quests"]["tour"]["levels"][0]["task"]["tasks"][1]["done"] = false;
    load(table, saved);
    EXPECT_EQ(Step::log, "x2+2-2");
}

TEST_F(Quests, ASequenceThatNobodyStartsGoesOnWhereItWasSaved) {
    const Json sequence{{"id", "sequence"}, {"tasks", {waitFor("1"), waitFor("2")}}};
    QuestTable table{
        .quests = {{.id = "both",
                    .levels = {{.task = {{"id", "group"}, {"tasks", {sequence, waitFor("other")}}},
                                .reward = pay()}}}}};
    begin(table);
    events().fire("1");
    restart(table);
    events().fire("2");
    events().fire("other");
    EXPECT_TRUE(service->getQuest("both")->isClaimable());
}

TEST_F(Quests, ABrokenOneCostsItselfAlone) {
    QuestTable table{.quests = {quest("good"),
                                {.id = "unknown", .levels = {{.task = {{"id", "fly"}}}}},
                                {.id = "incomplete", .levels = {{.task = {{"id", "wait_for_event"}}}}},
                                {.id = "misspelt", .file = "quests.json", .levels = {{.task = waitFor("a")}}},
                                {.id = "empty"}}};
    table.quests[3].levels.front().task["argumnt"] = 3;
    begin(table);
    EXPECT_EQ(current(), "good");
    EXPECT_TRUE(logged("No such task with id fly"));
    EXPECT_TRUE(logged("incomplete, task, event: is missing"));
    EXPECT_TRUE(logged("quests.json, misspelt, task, argumnt: is no setting of this kind"));

    Json saved = service->serialize();
    saved["__id"] = typeId(AchievementService::kClassName);
    saved["quests"]["good"]["levels"] = "nonsense";
    saved["currentQuests"] = {"gone", 7, "good", "good"};
    Deserializer deserializer;
    deserializer.setFillTable({service.get()});
    service->stop();
    service->initConfig(table);
    (void)deserializer.deserialize({{"achievements", saved}});
    service->start();
    EXPECT_EQ(current(), "good");
}

TEST_F(Quests, AVisitLeavesThemAlone) {
    QuestTable table{
        .quests = {{.id = "q", .levels = {{.task = {{"id", "step"}, {"event", "done"}}, .reward = pay()}}}}};
    begin(table);
    service->ignoreDeserialization(true);
    for (int load = 0; load < 2; ++load) {
        service->stop();
        events().fire("done");
        service->initConfig({});
        service->start();
    }
    service->ignoreDeserialization(false);
    EXPECT_EQ(Step::log, "+donexdone+done") << "what a task holds back is free meanwhile";
    EXPECT_FALSE(service->getQuest("q")->isClaimable()) << "loads are no play";
    events().fire("done");
    EXPECT_TRUE(service->getQuest("q")->isClaimable());

    // What somebody explains there holds screens, which may be about to go.
    service->ignoreDeserialization(true);
    Step::log.clear();
    service->addAchievement(service->createAchievement(
        {.id = "explanation", .levels = {{.task = {{"id", "step"}, {"event", "read"}}}}}));
    service->clear();
    EXPECT_EQ(Step::log, "+readxdonexread");
}

TEST_F(Quests, TellAScreenAllThatItShows) {
    Json first = waitFor("first");
    first["description"] = "for whoever reads the tables";
    begin({.quests = {{.id = "tour",
                       .title = "A tour",
                       .levels = {{.description = "Go!", .task = first, .reward = pay()},
                                  {.description = "And back!", .task = waitFor("second")}}}}});
    const auto tour = service->getQuests().at("tour");
    const AchievementLevel& level = tour->getCurrentLevel();
    EXPECT_EQ(level.getTitle().get() + ": " + tour->getDescription().get(), "A tour: Go!");
    EXPECT_EQ(tour->getProgress(), (QuestProgress{0, 1}));
    EXPECT_EQ(tour->getLevelProgress(), (QuestProgress{1, 2}));
    EXPECT_EQ(level.getTask().getDescription(), "for whoever reads the tables");
    EXPECT_EQ(level.getTask().getLevel(), &level);

    events().fire("first");
    claim("tour");
    EXPECT_EQ(tour->getDescription().get(), "And back!");
    EXPECT_EQ(tour->getLevelProgress(), (QuestProgress{2, 2}));
    EXPECT_FALSE(tour->getReward());
}

TEST_F(Quests, FreePlacesAreFilledInTime) {
    QuestTable table{.checkQuestsTimer = 5, .quests = {quest("swim")}};
    table.quests.front().requirement = {{"id", "summer"}};
    begin(table);
    isSummer = true;
    runFrames(4, 1);
    EXPECT_EQ(current(), "");
    runFrames(3, 1);
    EXPECT_EQ(current(), "swim");
}

TEST_F(Quests, FreePlacesAreFilledWithTheTablesEvents) {
    QuestTable table{.checkQuestsEvents = {"solstice"}, .quests = {quest("swim")}};
    table.quests.front().requirement = {{"id", "summer"}};
    begin(table);
    isSummer = true;
    events().fire("equinox");
    EXPECT_EQ(current(), "");
    events().fire("solstice");
    EXPECT_EQ(current(), "swim");
}

}  // namespace
}  // namespace quarlo
