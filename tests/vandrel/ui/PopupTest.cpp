#include "vandrel/ui/popups/Popup.h"

#include "vandrel/ui/ScreensTest.h"

namespace vandrel {
namespace {

class Popups : public ScreensTest {
protected:
    Popups() {
        // A green panel with a close button at its upper right, on a mask that covers the window.
        write("ui/popups/popup.json",
              drawn({.pictures = {{"panel", {700, 400}}, {"cancel", {100, 100}, {350, 200}, "red"}},
                     .animations = {"appear", "animation", "hide"}}));
        write("ui/popups/popup_background_mask.json",
              drawn({.pictures = {{"mask", {4000, 4000}}}, .animations = {"animation"}, .skins = {"small"}}));
        write("ui/popups/button.json", drawn({.pictures = {{"button", {360, 100}, {}, "blue"}},
                                              .animations = {"animation"},
                                              .skins = {"green", "red"}}));
        writePicture("red.png", {{redPixel}});
        writePicture("green.png", {{greenPixel}});
        writePicture("blue.png", {{bluePixel}});
    }
    /// A length of the box on this screen.
    double scaled(double length) { return framework.unpacker.unpack("popups", length); }
    void tapButton(int row, double column) { tap(200 + scaled(380 * column), 150 + scaled(150 + 120 * row)); }
    void tapClose() { tap(200 + scaled(350), 150 - scaled(200)); }
    bool isOpen() { return ui->getPopupController().isShowing(); }
};

TEST_F(Popups, WaitForEachOthersAnswerOverABlurredCity) {
    const std::vector<ExpectedPixel> sharp = {{"left", 196, 20, redPixel}, {"right", 203, 20, bluePixel}};
    expectPixels(drawWindow(), sharp);

    std::string answers;
    for (const std::string question : {"first", "second"}) {
        Popup::open(
            {.title = question,
             .text = "Shall we?",
             .buttons = {{.title = "No", .onPress = [&, question] { answers += question + ":no "; }},
                         {.title = "Yes", .onPress = [&, question] { answers += question + ":yes "; }}}});
    }
    const pelk::Image blurred = drawWindow();
    const Pixel edge = pixelAt(blurred, 203, 20);
    EXPECT_GT(edge[0], 20) << "red has run over the edge";
    EXPECT_GT(edge[2], 20);
    expectPixels(blurred, {{"the box", 200, 150, greenPixel}});

    tapButton(0, 0.5);
    tapButton(0, -0.5);
    EXPECT_EQ(answers, "second:yes first:no ");
    EXPECT_FALSE(isOpen());
    expectPixels(drawWindow(), sharp);
}

TEST_F(Popups, CloseAsTheyAreTold) {
    int presses = 0;
    bool isOver = false;
    const auto stay = [&] {
        ++presses;
        return Popup::Then::stayOpen;
    };
    struct Case {
        const char* name;
        Popup::Message message;
        std::function<void()> act;
        bool staysOpen;
    };
    const Case cases[] = {
        {"a button without an action", {.buttons = {{}}}, [&] { tapButton(0, 0); }, false},
        {"a button that keeps it open", {.buttons = {{.onPress = stay}}}, [&] { tapButton(0, 0); }, true},
        {"the fourth button stands below",
         {.buttons = {{}, {}, {}, {.onPress = stay}}},
         [&] { tapButton(1, 0); },
         true},
        {"the close button", {}, [&] { tapClose(); }, false},
        {"no close button", {.closeButton = false}, [&] { tapClose(); }, true},
        {"nobody answers", {.autoDismiss = 1}, [&] { runFrames(70); }, false},
        {"it still has something to tell", {.isOver = [&] { return isOver; }}, [&] { runFrames(2); }, true},
        {"it has nothing to tell any more",
         {.isOver = [&] { return isOver; }},
         [&] {
             isOver = true;
             runFrames(2);
         },
         false},
    };
    for (const Case& c : cases) {
        Popup::Message message = c.message;
        message.title = c.name;
        message.text = "Shall we?";
        const auto popup = Popup::open(message);
        c.act();
        EXPECT_EQ(isOpen(), c.staysOpen) << c.name;
        if (isOpen()) popup->hide();
    }
    EXPECT_EQ(presses, 2);
}

TEST_F(Popups, AreNotAnsweredByADoubleTapOnTheLastOne) {
    for (const bool isNext : {false, true}) {
        Popup::open({.title = "Well done!", .buttons = {{}}});
        tap(200, 150 + scaled(150), 2);
        EXPECT_EQ(isOpen(), isNext);
        runFrames(10);
    }
}

TEST_F(Popups, AskSomebodyElseBeforeTheyClose) {
    const auto popup = Popup::open({.title = "Sell?", .text = "Shall we?", .buttons = {{}}});
    int asked = 0;
    popup->onCancel = [&] { ++asked; };
    tapButton(0, 0);
    tapClose();
    EXPECT_EQ(asked, 2);
    EXPECT_TRUE(isOpen());
}

TEST_F(Popups, CanStandAmongTheWindowsAndCloseLater) {
    const auto popup = std::make_shared<Popup>(Popup::Message{.title = "Pause", .text = "Go on?"});
    int closings = 0;
    popup->setOnCancelCallback([&] {
        ++closings;
        popup->hide();
    });
    popup->setAutoDismiss(1);
    popup->setAutoDismiss(0.1);
    runFrames(30);
    popup->makeWindow().show();
    EXPECT_FALSE(isOpen());
    EXPECT_TRUE(ui->getWindowController().isShowing());
    runFrames(20);
    EXPECT_TRUE(popup->isShowing()) << "the first time counts";
    runFrames(15);
    EXPECT_FALSE(ui->getWindowController().isShowing()) << "a second after it was asked";
    EXPECT_EQ(closings, 1);
}

TEST_F(Popups, CanBeAnsweredWhileTheGameIsLoading) {
    framework.renderService.showLoadingScreen("", {});
    bool retried = false;
    Popup::open(
        {.title = "Nobody answers", .text = "Again?", .buttons = {{.onPress = [&] { retried = true; }}}},
        framework.renderService.getSystemLayer());
    expectPixels(drawWindow(),
                 {{"no mask where nothing is blurred, only the veil", 20, 20, {255, 102, 102, 255}},
                  {"the box", 200, 150, greenPixel}});
    tapButton(0, 0);
    EXPECT_TRUE(retried);
}

}  // namespace
}  // namespace vandrel
