#include "vandrel/ui/hud/parade/ParadeFinishedPopup.h"

#include "quarlo/rig/SlotTextBox.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/ui/GameScreensTest.h"
#include "vandrel/ui/Page.h"

#include <gmock/gmock.h>

namespace vandrel {
namespace {

struct ParadeResults : GameScreensTest, quarlo::EventHandler {
    ParadeResults() {
        events().addEventHandler(*this, {ParadeFinishedPopup::EVENTS::ClosedParadeFinishedPopup});
    }
    void handleEvent(const quarlo::Event&) override { ++told; }
    static std::shared_ptr<Flotilla> runEndedBy(Flotilla::DEATH_CAUSES cause) {
        auto run = std::make_shared<Flotilla>(getMapController().getMap(), parade());
        run->end(cause);
        return run;
    }
    static quarlo::Events& events() { return quarlo::events(); }

    int told = 0;
};

TEST_F(ParadeResults, TellWhenTheyGoAlsoBelowAnotherScreen) {
    bool isRead = false;
    const auto result = Screen::open<ParadeFinishedPopup>(
        ParadeResult{.flotilla = runEndedBy(Flotilla::DEATH_CAUSES::TIME)}, [&] { isRead = true; });
    EXPECT_EQ(told, 0);

    std::string log;
    ui->getPopupController().push(std::make_shared<Page>("Prize", log));
    EXPECT_EQ(told, 1);
    EXPECT_FALSE(isRead);

    ui->getPopupController().pop();
    EXPECT_TRUE(result->isShowing());
    result->onCancel();
    EXPECT_EQ(told, 2);
    EXPECT_TRUE(isRead);
}

TEST_F(ParadeResults, SayWhatALostStoryLacksAndWhatEndedIt) {
    write("ui/popups/popup_parade_finished.json",
          drawn({.texts = {{"POPUP_TXT", {300, 20}}, {"MAGAZINE_WORDS", {300, 60}}},
                 .skins = {"checkbox_off"}}));
    struct Cover : ParadeFinishedPopup {
        using ParadeFinishedPopup::ParadeFinishedPopup;
        [[nodiscard]] std::string read(const char* slot) const {
            return panel().getTextBox(slot)->getString();
        }
    };
    using Missing = BookMissionController::Missing;
    using Mission = ParadeResult::Mission;
    using enum Flotilla::DEATH_CAUSES;
    struct Case {
        const char* name;
        std::optional<Mission> mission;
        const char* subtitle;
        Flotilla::DEATH_CAUSES endedBy = CANCELLED;
    };
    const Mission lost{.missing = Missing{Missing::What::stars, 12}};
    const Case cases[] = {
        {"a free parade", {}, "Parade cancelled!"},
        {"a story that was won", Mission{.won = true, .missing = Missing{}}, "Parade cancelled!"},
        {"a lost one", lost, "Nice try! 12 stars to go."},
        {"one without the time for more", lost, "Nice try! 12 stars to go.", TIME},
        {"almost", Mission{.missing = Missing{Missing::What::letters, 1}}, "Nice try! One letter to go."},
    };
    for (const Case& c : cases) {
        const auto cover =
            Screen::open<Cover>(ParadeResult{.flotilla = runEndedBy(c.endedBy), .mission = c.mission}, [] {});
        runFrames(2);
        EXPECT_EQ(cover->read("POPUP_TXT"), c.subtitle) << c.name;
        const std::string headline = cover->read("MAGAZINE_WORDS");
        if (c.endedBy == TIME) {
            EXPECT_THAT(headline,
                        testing::AnyOf("To Be\nContinued!", "Cliff-\nhanger!", "Next\nTime,\nMayor!"));
        } else {
            EXPECT_THAT(headline, testing::AnyOf("Mayor\nCancels\nParade!", "Wrong\nNumber!")) << c.name;
        }
        cover->hide();
        runFrames(30);
    }
}

}  // namespace
}  // namespace vandrel
