#include "vandrel/ui/base/WindowController.h"

#include "quarlo/config/Config.h"
#include "support/tones.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/ui/Page.h"
#include "vandrel/ui/ScreensTest.h"
#include "vandrel/ui/base/SoundInView.h"
#include "vandrel/ui/notifications/NotificationController.h"
#include "vandrel/ui/notifications/SpinnerNotification.h"

namespace vandrel {
namespace {

class Windows : public ScreensTest {
protected:
    std::shared_ptr<Page> page(const std::string& name) { return std::make_shared<Page>(name, log); }
    std::string takeLog() { return std::exchange(log, ""); }

    std::string log;
    WindowController& windows = ui->getWindowController();
    WindowController& popups = ui->getPopupController();
};

TEST_F(Windows, ShowTheTopOneAlone) {
    const auto shop = page("Shop"), book = page("Book"), help = page("Help");
    windows.push(shop);
    windows.push(book);
    windows.push(help);
    EXPECT_EQ(takeLog(), "+Shop-Shop+Book-Book+Help");
    windows.remove(*book);
    EXPECT_EQ(takeLog(), "") << "it was covered";
    EXPECT_EQ(windows.pop(), help);
    EXPECT_EQ(takeLog(), "-Help+Shop");
    windows.pop();
    EXPECT_EQ(windows.pop(), nullptr);
    EXPECT_FALSE(windows.isShowing());
}

TEST_F(Windows, KeepTouchesFromWhatLiesBehind) {
    tap(200, 150);
    EXPECT_EQ(map.touches, 2);
    ui->getTutorialController().push(page("Hint"));
    tap(200, 150);
    EXPECT_EQ(map.touches, 4) << "the tutorial lets others through";
    popups.push(page("Gift"));
    tap(200, 150);
    EXPECT_EQ(map.touches, 4);
}

TEST_F(Windows, WaitUntilTheParadeIsOver) {
    popups.push(page("Gift"));
    takeLog();
    popups.setQueueing(true);
    EXPECT_EQ(log, "") << "its button may just be asking for it";
    runFrames(1);
    EXPECT_EQ(takeLog(), "-Gift");
    popups.push(page("Level"));
    tap(200, 150);
    EXPECT_EQ(map.touches, 2);
    EXPECT_EQ(log, "");
    popups.setQueueing(false);
    EXPECT_EQ(takeLog(), "+Level");
    popups.pop();
    EXPECT_EQ(takeLog(), "-Level+Gift");
}

TEST_F(Windows, CanSoundWheneverTheyComeIntoView) {
    constexpr int voices = 4;
    test::writeTone(folder + "/popup_open.ogg", 400, 4);
    quarlo::config().audio.sounds["popup_open"] = {.filename = "popup_open.ogg", .max = voices};
    pelk::start(quarlo::audioService().preloadSounds(quarlo::Slicing::off));

    const auto present = std::make_shared<quarlo::UIElement>();
    present->addElement(std::make_shared<SoundInView>());
    popups.setQueueing(true);
    popups.push(present);
    ASSERT_TRUE(quarlo::audioService().playSound("popup_open")) << "it waits in silence";
    popups.setQueueing(false);
    popups.push(page("Level"));
    popups.pop();
    EXPECT_TRUE(quarlo::audioService().playSound("popup_open")) << "the last voice that is free";
    EXPECT_FALSE(quarlo::audioService().playSound("popup_open")) << "it came, and came back";
}

TEST_F(Windows, ShowUrgentOnesAlsoDuringAParade) {
    const auto urgent = page("Conflict");
    popups.setQueueing(true);
    popups.push(urgent, framework.renderService.getSystemLayer());
    EXPECT_EQ(takeLog(), "+Conflict");
    popups.push(page("Level"));
    EXPECT_EQ(takeLog(), "") << "it waits, and covers nothing";
    tap(200, 150);
    EXPECT_EQ(map.touches, 0) << "the urgent one takes the touches";
    popups.remove(*urgent);
    EXPECT_EQ(takeLog(), "-Conflict");
    popups.setQueueing(false);
    EXPECT_EQ(takeLog(), "+Level");
}

TEST_F(Windows, NeitherComeNorAnswerBehindTheLoadingPicture) {
    popups.push(page("Gift"));
    takeLog();
    framework.renderService.showLoadingScreen("");
    tap(200, 150);
    EXPECT_EQ(popups.getShown(), nullptr) << "a tap in the dark would press its buttons";
    const auto urgent = page("Conflict");
    popups.push(urgent, framework.renderService.getSystemLayer());
    popups.push(page("Level"));
    EXPECT_EQ(takeLog(), "-Gift+Conflict");
    EXPECT_EQ(popups.getShown(), urgent.get());
    popups.remove(*urgent);
    EXPECT_EQ(takeLog(), "-Conflict");
    framework.renderService.hideLoadingScreen();
    EXPECT_EQ(takeLog(), "+Level");
}

TEST_F(Windows, CloseWithTheirCityUnlessTheyAreUrgent) {
    const auto urgent = page("Conflict");
    popups.push(urgent, framework.renderService.getSystemLayer());
    popups.push(page("Gift"));
    windows.push(page("Shop"));
    takeLog();
    quarlo::events().fire(LeavingCity());
    EXPECT_EQ(takeLog(), "-Gift+Conflict-Shop");
    EXPECT_EQ(popups.getShown(), urgent.get());
    EXPECT_FALSE(windows.isShowing());
}

TEST_F(Windows, KeepTheLayerTheyCameWith) {
    const auto urgent = std::make_shared<quarlo::UIElement>();
    popups.push(urgent, framework.renderService.getSystemLayer());
    popups.push(page("Gift"));
    popups.pop();
    EXPECT_EQ(urgent->getLayer(), framework.renderService.getSystemLayer());
}

TEST_F(Windows, GoAsAWholeWhenTheyCameTwice) {
    const auto shop = page("Shop");
    windows.push(shop);
    windows.push(shop);
    windows.remove(*shop);
    EXPECT_FALSE(windows.isShowing());
}

TEST_F(Windows, ReportTheForemostScreen) {
    windows.push(page("Shop"));
    EXPECT_EQ(takeScreens(), "Shop ");
    const auto gift = page("Gift"), level = page("Level");
    popups.push(gift);
    EXPECT_EQ(takeScreens(), "Gift ");
    EXPECT_FALSE(windows.isShowing()) << "the popup covers it";
    windows.push(page("Book"));
    windows.pop();
    EXPECT_EQ(takeScreens(), "") << "nobody has seen the book";
    popups.push(level);
    popups.remove(*level);
    EXPECT_EQ(takeScreens(), "Level ") << "the gift was reported before";
    popups.remove(*gift);
    EXPECT_EQ(takeScreens(), "Shop ");
    EXPECT_TRUE(windows.isShowing());
    windows.pop();
    EXPECT_EQ(takeScreens(), "") << "there is no HUD";
}

TEST_F(Windows, LeaveRoomForOneNoteAtATime) {
    const auto first = std::make_shared<SpinnerNotification>(1),
               second = std::make_shared<SpinnerNotification>(1);
    std::string closed;
    first->setAutoCloseCallback([&](SpinnerNotification& spinner) {
        if (&spinner == first.get()) closed += "first ";
    });
    second->setAutoCloseCallback([&](SpinnerNotification&) { closed += "second "; });
    second->setTouchBlock(true);
    first->queue();
    second->queue();

    tap(200, 150);
    EXPECT_EQ(map.touches, 2);
    EXPECT_EQ(closed, "first ");
    tap(200, 150);
    EXPECT_EQ(map.touches, 2) << "the second one blocks them";
    runFrames(60);
    EXPECT_EQ(closed, "first second ");

    first->queue();
    first->hide();
    runFrames(90);
    EXPECT_EQ(closed, "first second ") << "somebody else has hidden it";

    NotificationController others;
    const auto other = std::make_shared<SpinnerNotification>(1, &others);
    first->queue();
    other->queue();
    EXPECT_TRUE(other->isShowing()) << "it waits for nobody else's";
}

}  // namespace
}  // namespace vandrel
