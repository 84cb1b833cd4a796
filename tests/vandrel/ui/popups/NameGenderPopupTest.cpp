#include "vandrel/ui/popups/NameGenderPopup.h"

#include "quarlo/events/Events.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/player/people/Persona.h"
#include "vandrel/ui/GameScreensTest.h"
#include "vandrel/ui/Page.h"
#include "vandrel/ui/base/popupPlace.h"

namespace vandrel {
namespace {

class NamesTest : public GameScreensTest {
protected:
    NamesTest() {
        write("ui/popups/popup_name_gender.json",
              drawn({.pictures = {{"next", {440, 112}, {0, -302}},
                                  {"enter_a_name_clickable", {760, 104}, {0, 56}}}}));
        write("ui/popups/popup_name_gender_item.json", drawn({.skins = {"checkbox_on", "checkbox_off"}}));
    }
    void tapOn(double x, double y) {
        const quarlo::UIPosition place = popupPlace(x, y);
        tap(place.x.resolve(0, 0), place.y.resolve(0, 0));
    }
    void tapOnField() { tapOn(0, 56); }
    void tapOnNext() { tapOn(0, -302); }

    std::string log;
};

TEST_F(NamesTest, ComeInEveryScript) {
    struct Case {
        const char* name;
        std::vector<std::string> typed;
        const char* expected;
    };
    const Case cases[] = {
        {"a short one", {"Ro", "sa"}, "Rosa"},
        {"eighteen letters fit, the next is refused", {"Anastasia-Konstant", "i"}, "Anastasia-Konstant"},
        {"nine letters of two bytes", {"Анастасия", "ж"}, "Анастасия"},
        {"a letter that would be cut in two", {"Anastasia-Konstan", "ж"}, "Anastasia-Konstan"},
        {"the question is no name", {"What should we call you?"}, ""},
    };
    int answers = 0;
    quarlo::events().listen({GameEvents::INTERESTS_GATHERED}, [&answers](const auto&) {
        ++answers;
        return quarlo::Events::Then::listenOn;
    });
    for (const Case& c : cases) {
        answers = 0;
        Screen::open<NameGenderPopup>();
        runFrames(10);
        tapOnField();
        for (const std::string& text : c.typed) stage.platform.keyboard.typed(text);
        stage.platform.keyboard.returned();
        tapOnNext();
        EXPECT_EQ(persona().getName().value_or("none"), c.expected) << c.name;
        EXPECT_EQ(persona().getGender(), "male") << c.name;
        EXPECT_EQ(answers, 1) << c.name;
    }
}

TEST_F(NamesTest, AreSafeFromTheTapThatPutsTheKeyboardAway) {
    const auto question = Screen::open<NameGenderPopup>();
    runFrames(10);
    pelk::Keyboard& keyboard = stage.platform.keyboard;
    stage.platform.input.setHasPointer(false);
    tapOnField();
    keyboard.typed("Ann");
    tapOnNext();
    EXPECT_FALSE(keyboard.isOpen());
    EXPECT_TRUE(question->isShowing()) << "the same tap pressed what lay below";

    tapOnField();
    const auto other = std::make_shared<Page>("Question", log);
    ui->getPopupController().push(other);
    keyboard.typed("!");
    ui->getPopupController().remove(*other);
    tapOnNext();
    EXPECT_FALSE(question->isShowing()) << "nothing is being typed any more";
    EXPECT_EQ(persona().getName(), "Ann");

    stage.platform.input.setHasPointer(true);
    const auto atADesk = Screen::open<NameGenderPopup>();
    runFrames(10);
    tapOnField();
    keyboard.typed("Bob");
    tapOnNext();
    EXPECT_FALSE(atADesk->isShowing()) << "no keyboard lies over the screen";
    EXPECT_EQ(persona().getName(), "Bob");
}

}  // namespace
}  // namespace vandrel
