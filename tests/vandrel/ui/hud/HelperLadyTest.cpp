#include "vandrel/ui/hud/HelperLady.h"

#include "quarlo/touches/TouchInputService.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/ui/GameScreensTest.h"

namespace vandrel {
namespace {

/// A green picture, 200 units wide and high, so many units from the upper left corner.
std::string pictureAt(const std::string& slot, double right) {
    return drawn({.pictures = {{slot, {200, 200}, {right, -100}}},
                  .animations = {"idle", "appear", "hide"},
                  .skins = {"greeting", "green"}});
}

class HelperLadyTest : public GameScreensTest {
protected:
    HelperLadyTest() {
        write("ui/ftue/ftue_popup_nw.json", pictureAt("bubble", 100));
        write("ui/ftue/ftue_button_nw.json", pictureAt("button", 500));
    }
    void speak(std::optional<bool> hidesOnParade) {
        said = "";
        helper->show("ftue_button_popup", {.consequentText = {"Psst!", "Mayor!"},
                                           .onText = [this](std::size_t text) { said += "ab"[text]; },
                                           .closePopupOnTextOver = true,
                                           .hideOnParade = hidesOnParade});
    }

    std::shared_ptr<HelperLady> helper = std::make_shared<HelperLady>();
    std::string said;
};

TEST_F(HelperLadyTest, OnlyHerButtonTurnsThePage) {
    constexpr double unit = 300.0 / 1280;  // where the window is low, she is measured by its height
    const pelk::Vec2 bubble{100 * unit, 100 * unit}, button{500 * unit, 100 * unit}, beside{300, 200};
    const std::vector<std::string> lessonAllows{"ftue_button", "button"};
    struct Case {
        const char* name;
        pelk::Vec2 place;
        bool isLesson;
        const char* said;
        int tapsOnMap;
    };
    const Case cases[] = {
        {"beside her", beside, false, "a", 1},
        {"on the bubble", bubble, false, "a", 0},
        {"through the bubble to what a lesson is about", bubble, true, "a", 1},
        {"on the button", button, true, "ab", 0},
    };
    speak(false);
    for (const Case& c : cases) {
        map.touches = 0;
        framework.touchInputService.setFilterLabels(
            this, c.isLesson ? std::make_shared<std::vector<std::string>>(lessonAllows) : nullptr);
        tap(c.place.x, c.place.y);
        EXPECT_EQ(said, c.said) << c.name;
        EXPECT_EQ(map.touches, 2 * c.tapsOnMap) << c.name;
        EXPECT_TRUE(getTutorialController().isShowing()) << c.name;
    }
    tap(button.x, button.y);
    EXPECT_FALSE(getTutorialController().isShowing());
}

TEST_F(HelperLadyTest, AFingerThatRestedOnTheTownTurnsNoPage) {
    constexpr double unit = 300.0 / 1280;
    const auto touch = [&](Touch::Type phase) {
        framework.touchInputService.onTouch(
            {.phase = phase, .finger = 0, .position = {500 * unit, 100 * unit}});
        runFrames(30);
    };
    touch(Touch::Type::down);
    speak(false);
    runFrames(30);
    touch(Touch::Type::up);
    EXPECT_EQ(said, "a");
    EXPECT_EQ(map.lifts, 1) << "the town had waited for it";
    touch(Touch::Type::down);
    touch(Touch::Type::up);
    EXPECT_EQ(said, "ab");
}

TEST_F(HelperLadyTest, NothingBringsHerBackIntoAParade) {
    speak(true);
    helper->hide(HelperLady::OnlyHide::yes);
    quarlo::events().fire(GameEvents::PARADE_START);
    helper->unHide();
    EXPECT_FALSE(getTutorialController().isShowing()) << "another screen has closed";
    helper->hide(HelperLady::OnlyHide::yes);
    quarlo::events().fire(GameEvents::PARADE_END);
    EXPECT_FALSE(getTutorialController().isShowing()) << "the result covers her";
    helper->unHide();
    EXPECT_TRUE(getTutorialController().isShowing());

    speak(std::nullopt);
    quarlo::events().fire(GameEvents::PARADE_START);
    EXPECT_FALSE(getTutorialController().isShowing()) << "she keeps to what she was told last";
    speak(false);
    quarlo::events().fire(GameEvents::PARADE_START);
    EXPECT_TRUE(getTutorialController().isShowing());
}

}  // namespace
}  // namespace vandrel
