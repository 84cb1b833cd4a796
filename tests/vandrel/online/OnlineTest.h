#pragma once

#include "support/Townhall.h"
#include "support/hours.h"
#include "vandrel/game/AppLife.h"
#include "vandrel/game/ReturningPlayerTest.h"
#include "vandrel/game/login/CityChoice.h"
#include "vandrel/game/online/ServerDataValidator.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/player/Wallet.h"

#include <chrono>
#include <ctime>
#include <functional>
#include <iostream>
#include <memory>
#include <optional>
#include <string>
#include <thread>

namespace vandrel {

/// Plays with a game server, which all tests of a suite share: each has its own player there. Frames take as
/// long as they say.
class OnlineTest : public ReturningPlayerTest {
protected:
    static void SetUpTestSuite() {
        const std::string folder = testing::TempDir() + "townhall_" + std::to_string(getpid());
        townhall = std::make_unique<test::Townhall>(folder, TOWNHALL_TABLES);
    }
    static void TearDownTestSuite() { townhall.reset(); }

    OnlineTest() {
        framework.config.game.server.url = townhall->url();
        // The town hall has the true time. This device is a day ahead of it whenever the tests run, so that
        // the one clock is never taken for the other.
        now = static_cast<double>(std::time(nullptr)) + day;
    }

    /// What the game told meanwhile says most about a test that fails.
    void TearDown() override {
        if (!HasFailure()) return;
        for (const std::string& line : logLines) std::cerr << line << "\n";
    }

    /// Starts the game, which then goes its way through the login.
    void launch() {
        message.reset();
        choice.reset();
        pushes = 0;
        game.emplace(readTables(), Town::makeRoads());
        screens().showMessage = [this](const Message& shown) { message = shown; };
        screens().chooseCity = [this](const CityChoice& asked, Then then) {
            choice = asked;
            keepLocal = std::move(then);
        };
        gameClient().on(ServerEvents::STATE_PUSHED, [this](const auto&) { ++pushes; });
        appLife().start(AppLife::Ready::yes);
    }

    /// Seconds per frame for what the game does after a while. Faster, and it gives the server up before an
    /// answer can be here.
    static constexpr double hurried = 0.02;

    template <class Condition>
    [[nodiscard]] bool until(Condition condition, double secondsPerFrame = 0.001) {
        // Other programs may need the machine, too.
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
        // A condition that does something does it once.
        while (!condition()) {
            if (std::chrono::steady_clock::now() > end) return false;
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            runFrames(1, secondsPerFrame);
        }
        return true;
    }
    /// Answers come in order: after the one to this question no earlier one is open.
    [[nodiscard]] bool isAllAnswered() {
        const std::string nobody = "asked for " + std::to_string(++questions);
        bool isAnswered = false;  // others may ask, too, and be answered in the same frame
        ServerListener server;
        server.on(ServerEvents::USER_DETAILS,
                  [&](const pelk::Json& answer) { isAnswered |= answer["userid"] == nobody; });
        gameClient().getUserDetails(nobody);
        return until([&] { return isAnswered; });
    }
    /// Others go on meanwhile.
    [[nodiscard]] bool breakLine(const std::function<void()>& meanwhile = [] {}) {
        townhall->wish("cut " + credentials().getUserId());
        if (!until([] { return !gameClient().isLoggedIn(); })) return false;
        meanwhile();
        return until([] { return gameClient().isLoggedIn(); }, hurried) && isAllAnswered();
    }
    [[nodiscard]] bool plays() {
        return until([] { return cityLoader().isCityLoaded() && gameController().isRunning(); });
    }
    [[nodiscard]] bool isAsked() {
        return until([this] { return choice.has_value(); });
    }
    /// Hurry only where the game tells it after a while: else it may tell that no answer came in time.
    [[nodiscard]] bool isTold(const std::string& title, double secondsPerFrame = 0.001) {
        return until([&] { return message && message->title.get() == title; }, secondsPerFrame);
    }
    void press(std::size_t button) {
        const Message shown = *std::exchange(message, std::nullopt);
        (void)shown.buttons.at(button).onPress();
    }

    /// Tells when the server has all that has happened until now. An earlier save may still be on its way.
    [[nodiscard]] static std::shared_ptr<const bool> watchSending() {
        auto isSent = std::make_shared<bool>(false);
        getSyncController().afterSending([isSent] { *isSent = true; });
        return isSent;
    }
    /// Plays till the server has this many coins more.
    void earn(double coins) {
        now += 10;
        wallet().addCoins(coins);
        const auto isSent = watchSending();
        getSyncController().save();
        ASSERT_TRUE(until([&] { return *isSent; }));
    }
    /// Each device has an account of its own.
    void sitDownAt(const std::string& device) {
        framework.config.game.documentsPath = folder + device + "/";
        std::filesystem::create_directories(folder + device);
    }
    /// Another device with the same account, and no city of its own.
    void takeDevice(const std::string& name) {
        const std::string account = documents() + "account";
        framework.config.game.documentsPath = folder + name;
        std::filesystem::create_directories(folder + name);
        std::filesystem::copy_file(account, folder + name + "/account",
                                   std::filesystem::copy_options::overwrite_existing);
    }
    void takeFirstDevice() { framework.config.game.documentsPath = folder + "documents"; }

    static inline std::unique_ptr<test::Townhall> townhall;
    std::optional<Message> message;
    std::optional<CityChoice> choice;
    Then keepLocal;
    int pushes = 0, questions = 0;
};

}  // namespace vandrel
