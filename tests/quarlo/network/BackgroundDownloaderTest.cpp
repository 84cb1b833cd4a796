/*
 * Fetches zipped packs from a test server and checks what lies unpacked in the resources folder,
 * which paths are reported and who gets an answer. Callbacks are waited for by running frames with
 * short sleeps between them, for 5000 rounds at the most. The version in a pack's name decides
 * which folders beside it have to go.
 */
#include "quarlo/network/BackgroundDownloader.h"

#include "pelk/files/files.h"
#include "quarlo/FrameworkTest.h"
#include "support/OneAnswerServer.h"
#include "support/zip.h"

#include <chrono>
#include <functional>
#include <optional>
#include <stdexcept>
#include <thread>

namespace quarlo {
namespace {

namespace files = pelk::files;

class BackgroundDownloaderTest : public FrameworkTest {
protected:
    // Content-Length is taken from the finished archive, so an answer is whole unless a test
    // shortens it afterwards.
    std::string answer(const std::string& content) const {
        test::zip(folder + "sent.zip", "ui/pages/07.txt", content);
        const std::string body = files::read(folder + "sent.zip").value();
        return "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
    }
    /// Asks for the pack and waits for the answer.
    std::optional<bool> fetch(const std::string& source, const std::string& target) {
        // Stays empty if no answer comes in time. That equals neither true nor false, so both
        // kinds of expectation fail.
        std::optional<bool> answered;
        downloader.addItem(source, target, [&](bool success, const std::vector<std::string>& list) {
            answered = success;
            found = list;
        });
        for (int i = 0; i < 5000 && !answered; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            runFrames(1);
        }
        return answered;
    }

    const std::string resources = folder + "resources/";
    BackgroundDownloader& downloader = backgroundDownloader();
    std::vector<std::string> found;
};

TEST_F(BackgroundDownloaderTest, AWholePackTakesThePlaceOfTheOlderOnes) {
    for (const char* old : {"pages_v1", "pages_v3", "pages_v5", "others_v1"}) {
        ASSERT_TRUE(files::makeDirectories(resources + old + "/ui"));
    }
    test::OneAnswerServer server(answer("a story"));
    EXPECT_EQ(fetch(server.url() + "pages_v4.zip", "pages_v4.zip"), true);
    EXPECT_EQ(files::read(resources + "pages_v4/ui/pages/07.txt"), "a story");
    EXPECT_EQ(found, std::vector<std::string>{"/ui/pages/07.txt"});
    EXPECT_EQ(downloader.getPaths(), std::vector<std::string>{resources + "pages_v4/"});
    // Versions 1 and 3 are older than 4 and go. Version 5 is newer and the others have a different
    // name, so these stay.
    EXPECT_EQ(files::listDirectories(resources),
              (std::vector<std::string>{"others_v1", "pages_v4", "pages_v5"}));

    // From now on a request could only fail, so a success must come from the folder that is
    // already there.
    server.setAnswer("HTTP/1.1 500 Oops\r\n\r\n");
    EXPECT_EQ(fetch(server.url() + "pages_v4.zip", "pages_v4.zip"), true)
        << "nobody is asked for what is there";
}

TEST_F(BackgroundDownloaderTest, WhatDoesNotArriveWholeIsNotThereAndTheNextOneComes) {
    const std::string whole = answer("a story");
    // The one that is cut off still promises the 30 bytes that never come. The last one has the
    // right length, but its four bytes are no zip.
    const struct {
        const char* name;
        std::string answer;
    } cases[] = {{"not there", "HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\n\r\nnope"},
                 {"empty", "HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n"},
                 {"cut off", whole.substr(0, whole.size() - 30)},
                 {"no archive", "HTTP/1.1 200 OK\r\nContent-Length: 4\r\n\r\nnope"}};
    for (const auto& c : cases) {
        test::OneAnswerServer server(c.answer);
        EXPECT_EQ(fetch(server.url(), "pages_v4.zip"), false) << c.name;
        EXPECT_TRUE(downloader.getPaths().empty()) << c.name;
        EXPECT_FALSE(files::exists(resources + "pages_v4")) << c.name;
    }
    // The same target as in the failed cases: a failure must not keep a pack from being asked for
    // again.
    test::OneAnswerServer server(whole);
    EXPECT_EQ(fetch(server.url(), "pages_v4.zip"), true);
}

TEST_F(BackgroundDownloaderTest, WhoHearsOfAPackMayAskForOthersAndEvenFail) {
    test::OneAnswerServer server(answer("a story"));
    std::vector<std::string> heard;
    const auto ask = [&](const std::string& pack, const std::function<void()>& then = nullptr) {
        // Runs after ask() has returned, so it holds copies of the name and of the function, and a
        // reference only to the list that outlives them.
        downloader.addItem(server.url(), pack + ".zip", [&heard, pack, then](bool success, const auto&) {
            // Noted before the function runs, so that a pack stands ahead of those it asks for,
            // and is counted even if the function throws.
            heard.push_back(success ? pack : "no " + pack);
            if (then) then();
        });
    };
    const auto hear = [&heard, this](std::size_t answers) {
        for (int i = 0; i < 5000 && heard.size() < answers; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            runFrames(1);
        }
        return heard;
    };
    ask("a", [&] {
        ask("b");
        ask("c");
    });
    EXPECT_EQ(hear(3), (std::vector<std::string>{"a", "b", "c"})) << "each gets its own answer";

    // Nothing in the waiting loop catches this, so the exception must not come out of the frames,
    // and the queue has to go on to the next pack.
    ask("d", [] { throw std::runtime_error("the story can't be shown"); });
    ask("e");
    EXPECT_EQ(hear(5).back(), "e") << "it waits behind the one that failed";
}

}  // namespace
}  // namespace quarlo
