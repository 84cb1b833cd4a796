#include "quarlo/tools/FileHandler.h"

#include "pelk/files/files.h"
#include "quarlo/FrameworkTest.h"

#include <sys/mman.h>
#include <sys/wait.h>

#include <atomic>
#include <csignal>
#include <random>

namespace quarlo {
namespace {

using enum PathType;

class FileHandlerTest : public FrameworkTest {
protected:
    [[nodiscard]] std::string path(const std::string& name) const { return folder + "documents/" + name; }
};

TEST_F(FileHandlerTest, OnlyAFileThatFitsItsChecksumIsRead) {
    EXPECT_EQ(fileHandler().writeFile("save", "abc", documents), "abc");
    EXPECT_EQ(fileHandler().readFile("save", documents), "abc");
    EXPECT_EQ(fileHandler().getChecksum("save", documents), pelk::files::read(path("save.checksum")));

    ASSERT_TRUE(pelk::files::write(path("save"), "abd"));
    EXPECT_EQ(fileHandler().readFile("save", documents), std::nullopt);
    EXPECT_TRUE(logged("Incorrect checksum when reading from file save"));
    EXPECT_EQ(fileHandler().getChecksum("save", documents), std::nullopt);
    EXPECT_EQ(fileHandler().readFile("save", documents, {.checksum = false}), "abd");
}

TEST_F(FileHandlerTest, ChecksumsCoverTheStoredText) {
    const std::string text("any\0bytes", 9);
    const auto stored = fileHandler().writeFile("save", text, documents, {.base64 = true});
    EXPECT_EQ(stored, "YW55AGJ5dGVz");
    EXPECT_EQ(fileHandler().readFile("save", documents, {.base64 = true}), text);
    EXPECT_EQ(fileHandler().readFile("save", documents), stored);
}

TEST_F(FileHandlerTest, AFailedWriteIsToldAndKeepsTheOldFile) {
    ASSERT_TRUE(fileHandler().writeFile("save", "old", documents));
    // A folder stands where the new text would be written.
    ASSERT_TRUE(pelk::files::makeDirectories(path("save.new.writing")));
    EXPECT_EQ(fileHandler().writeFile("save", "new", documents), std::nullopt);
    EXPECT_TRUE(logged("Could not write file save"));
    EXPECT_EQ(fileHandler().readFile("save", documents), "old");
}

TEST_F(FileHandlerTest, WorkersWriteInOrder) {
    std::string order;
    fileHandler().writeFileLater("save", "1", documents, {},
                                 [&](const auto& stored) { order += stored.value_or("-"); });
    fileHandler().writeFileLater("save", "2", documents, {},
                                 [&](const auto& stored) { order += stored.value_or("-"); });
    EXPECT_EQ(fileHandler().readFile("save", documents), "2");
    EXPECT_EQ(order, "") << "callbacks come between frames";
    runFrames(1);
    EXPECT_EQ(order, "12");
}

TEST_F(FileHandlerTest, FilesAreListedBelowTheirFolder) {
    for (const char* name : {"pack/b.png", "pack/sub/a.png"}) {
        ASSERT_TRUE(fileHandler().writeFile(name, "x", cache));
    }
    EXPECT_EQ(FileHandler::getFiles(folder + "cache/pack//"),
              (std::vector<std::string>{"/b.png", "/sub/a.png"}));
    EXPECT_EQ(FileHandler::getPath("map/temp_map/roads.atlas"), "map/temp_map/");
    EXPECT_EQ(FileHandler::getPath("user_data.json"), std::nullopt);

    fileHandler().deleteFile("pack/b.png", cache);
    EXPECT_FALSE(fileHandler().fileExists("pack/b.png", cache));
    EXPECT_TRUE(fileHandler().dirExists("pack", cache));
}

/// A city that tells by itself which one it is and whether it is whole.
std::string cityText(int number) {
    return std::to_string(number) + std::string(20000, static_cast<char>('a' + number % 26));
}

TEST_F(FileHandlerTest, AKilledAppLosesNoCity) {
    struct Progress {
        std::atomic<int> begun, complete;
    };
    void* const shared =
        mmap(nullptr, sizeof(Progress), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    ASSERT_NE(shared, MAP_FAILED);
    auto& progress = *new (shared) Progress{};

    ASSERT_TRUE(fileHandler().writeFile("city", cityText(0), documents));
    std::mt19937 random(7);
    int killedWhileSaving = 0;
    for (int kill = 0; kill < 200; ++kill) {
        const int completeBefore = progress.complete;
        const pid_t app = fork();
        if (app == 0) {
            while (true) {
                const int number = ++progress.begun;
                const bool saved = fileHandler().writeFile("city", cityText(number), documents).has_value();
                progress.complete = saved ? number : -1;
                if (!saved) _exit(1);
            }
        }
        // Only then it saves at its full speed.
        while (progress.complete == completeBefore) usleep(10);
        usleep(random() % 1500);
        ::kill(app, SIGKILL);
        int status = 0;
        waitpid(app, &status, 0);
        ASSERT_TRUE(WIFSIGNALED(status)) << "saving failed";

        const std::optional<std::string> city = fileHandler().readFile("city", documents);
        ASSERT_TRUE(city) << "lost with kill " << kill;
        const int number = std::atoi(city->c_str());
        ASSERT_EQ(*city, cityText(number));
        ASSERT_GE(number, progress.complete) << "a complete save was lost";
        if (progress.begun > progress.complete) ++killedWhileSaving;
        // The next app goes on from what this one left.
        progress.begun = progress.complete = number;
    }
    EXPECT_GT(killedWhileSaving, 100);
    munmap(shared, sizeof(Progress));
}

}  // namespace
}  // namespace quarlo
