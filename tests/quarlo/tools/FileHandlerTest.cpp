/*
 * Checks that files are stored with a checksum beside them and that a save is never lost halfway.
 * The first tests cover reading, writing, encoding, the worker's order and listings. The later
 * ones fork the process as an app that saves a city, and end it by a signal or at a chosen rename.
 * For that the program's own rename at the end of the file counts down `planned`, which saveWith()
 * sets for one save.
 */
#include "quarlo/tools/FileHandler.h"

#include "pelk/files/files.h"
#include "quarlo/FrameworkTest.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/wait.h>

#include <atomic>
#include <cerrno>
#include <csignal>
#include <cstdio>
#include <random>
#include <semaphore>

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

    // Written past the handler, so the checksum file still belongs to "abc".
    ASSERT_TRUE(pelk::files::write(path("save"), "abd"));
    EXPECT_EQ(fileHandler().readFile("save", documents), std::nullopt);
    EXPECT_TRUE(logged("Incorrect checksum when reading from file save"));
    EXPECT_EQ(fileHandler().getChecksum("save", documents), std::nullopt);
    EXPECT_EQ(fileHandler().readFile("save", documents, {.checksum = false}), "abd");

    EXPECT_EQ(fileHandler().writeFile("save", "abe", documents, {.checksum = false}), "abe");
    EXPECT_FALSE(pelk::files::exists(path("save.checksum"))) << "it was of another text";
}

TEST_F(FileHandlerTest, ChecksumsCoverTheStoredText) {
    // The length is given because the text holds a zero byte, at which a plain literal would end:
    // 3 + 1 + 5 = 9.
    const std::string text("any\0bytes", 9);
    const auto stored = fileHandler().writeFile("save", text, documents, {.base64 = true});
    EXPECT_EQ(stored, "YW55AGJ5dGVz");
    EXPECT_EQ(fileHandler().readFile("save", documents, {.base64 = true}), text);
    // Read without decoding, the text still passes its checksum, so the sum was taken of the
    // encoded form.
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
    std::string order, lastChecksum;
    const auto note = [&](const std::optional<StoredFile>& stored) {
        ASSERT_TRUE(stored);
        order += stored->text;
        lastChecksum = stored->checksum;
    };
    fileHandler().writeFileLater("save", "1", documents, {}, note);
    fileHandler().writeFileLater("save", "2", documents, {}, note);
    // Reading at once must already give the second text, although both writes were handed to a
    // worker.
    EXPECT_EQ(fileHandler().readFile("save", documents), "2");
    EXPECT_EQ(order, "") << "callbacks come between frames";
    runFrames(1);
    EXPECT_EQ(order, "12");
    EXPECT_EQ(lastChecksum, fileHandler().getChecksum("save", documents));
}

TEST_F(FileHandlerTest, FilesAreListedBelowTheirFolder) {
    for (const char* name : {"pack/b.png", "pack/sub/a.png"}) {
        ASSERT_TRUE(fileHandler().writeFile(name, "x", cache));
    }
    // The slashes at the end of the folder are dropped, and each result begins with one of its
    // own.
    EXPECT_EQ(FileHandler::getFiles(folder + "cache/pack//"),
              (std::vector<std::string>{"/b.png", "/sub/a.png"}));
    EXPECT_EQ(FileHandler::getPath("map/temp_map/roads.atlas"), "map/temp_map/");
    EXPECT_EQ(FileHandler::getPath("user_data.json"), std::nullopt);

    fileHandler().deleteFile("pack/b.png", cache);
    EXPECT_FALSE(fileHandler().fileExists("pack/b.png", cache));
    EXPECT_TRUE(fileHandler().dirExists("pack", cache));
}

/// An app of its own, as `fork` does. The worker is busy meanwhile and holds no lock, since one that it held
/// would stay locked in the app for ever.
pid_t startApp() {
    // The two semaphores hold the worker inside a job during the fork. isBusy tells that the job
    // has begun, and isStarted lets it end.
    pelk::FileWorker& worker = pelk::platform().fileWriter;
    std::binary_semaphore isBusy(0), isStarted(0);
    const auto stayBusy = [&] {
        isBusy.release();
        isStarted.acquire();
        return true;
    };
    worker.run(stayBusy, {});
    isBusy.acquire();
    const pid_t app = fork();
    // Only the parent goes in here, as the app has no copy of the worker's thread. finish() must
    // come before the return, since the job refers to semaphores on this stack.
    if (app != 0) {
        isStarted.release();
        worker.finish();
    }
    return app;
}

/// A city that tells by itself which one it is and whether it is whole.
std::string cityText(int number) {
    // City 27 is "27" and then 20000 times 'b'. Neighbouring cities use different letters, so a
    // mixture of two saves cannot pass for either.
    return std::to_string(number) + std::string(20000, static_cast<char>('a' + number % 26));
}

TEST_F(FileHandlerTest, AKilledAppLosesNoCity) {
    struct Progress {
        std::atomic<int> begun, complete;
    };
    // Shared memory, because after a fork ordinary variables are separate copies and the app's
    // counts would not reach the test.
    void* const shared =
        mmap(nullptr, sizeof(Progress), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    ASSERT_NE(shared, MAP_FAILED);
    auto& progress = *new (shared) Progress{};

    ASSERT_TRUE(fileHandler().writeFile("city", cityText(0), documents));
    // A fixed seed gives the same series of pauses in each run.
    std::mt19937 random(7);
    int killedWhileSaving = 0;
    for (int kill = 0; kill < 200; ++kill) {
        const int completeBefore = progress.complete;
        const pid_t app = startApp();
        if (app == 0) {
            while (true) {
                // Raised before the save, while `complete` follows after it. A kill in between
                // leaves begun ahead, which is how the test recognises an interrupted save.
                const int number = ++progress.begun;
                const bool saved = fileHandler().writeFile("city", cityText(number), documents).has_value();
                // On failure -1 also ends the parent's wait for a change, and the exit that
                // follows shows up as an end without a signal.
                progress.complete = saved ? number : -1;
                if (!saved) _exit(1);
            }
        }
        // Only then it saves at its full speed.
        while (progress.complete == completeBefore) usleep(10);
        // Kills at an uneven moment, up to 1.5 milliseconds later, to meet different stages of a
        // save.
        usleep(random() % 1500);
        ::kill(app, SIGKILL);
        int status = 0;
        waitpid(app, &status, 0);
        ASSERT_TRUE(WIFSIGNALED(status)) << "saving failed";

        const std::optional<std::string> city = fileHandler().readFile("city", documents);
        ASSERT_TRUE(city) << "lost with kill " << kill;
        const int number = std::atoi(city->c_str());
        ASSERT_EQ(*city, cityText(number));
        // It may be greater: a kill can fall after the city was stored but before `complete` was
        // set.
        ASSERT_GE(number, progress.complete) << "a complete save was lost";
        if (progress.begun > progress.complete) ++killedWhileSaving;
        // The next app goes on from what this one left.
        progress.begun = progress.complete = number;
    }
    // More than half of the 200 kills must have hit a running save, or the test would prove
    // little.
    EXPECT_GT(killedWhileSaving, 100);
    munmap(shared, sizeof(Progress));
}

enum class Accident { killed, refused };

/// What happens instead of a coming rename, counted from 1; 0 when nothing is to happen.
struct {
    Accident accident;
    int atRename;
} planned;

/// Saves once and meets the accident. Whether the save was reported as written.
bool saveWith(decltype(planned) accident, const std::string& city) {
    // The plan is cleared after the save, so that later renames work as usual.
    const auto save = [&] {
        planned = accident;
        const bool saved = fileHandler().writeFile("city", city, documents).has_value();
        planned = {};
        return saved;
    };
    // A refused rename leaves the process alive, so no app of its own is needed.
    if (accident.accident == Accident::refused) return save();

    const pid_t app = startApp();
    // The plan is set only in the app's copy of the memory, so the parent's renames go
    // undisturbed. Its exit code carries the result back; an exit at the planned rename gives 1 as
    // well.
    if (app == 0) _exit(save() ? 0 : 1);
    int status = 0;
    waitpid(app, &status, 0);
    return WIFEXITED(status) && WEXITSTATUS(status) == 0;
}

TEST_F(FileHandlerTest, AFirstCityIsThereOrNotWhoeverAsks) {
    for (const int atRename : {1, 2, 3, 4}) {
        fileHandler().deleteFile("city", documents);
        saveWith({Accident::killed, atRename}, cityText(1));
        // A kill at the third rename leaves two done, and these are enough for the city to be
        // found. At the second only one is done, and all three questions must agree that there is
        // none.
        const bool isWhole = atRename > 2;  // text and checksum, if not yet under their names
        EXPECT_EQ(fileHandler().fileExists("city", documents), isWhole) << atRename;
        EXPECT_EQ(fileHandler().readFile("city", documents).has_value(), isWhole) << atRename;
        EXPECT_EQ(fileHandler().getChecksum("city", documents).has_value(), isWhole) << atRename;
    }
}

TEST_F(FileHandlerTest, NoSeriesOfThreeAccidentsLosesTheCity) {
    // A save renames four files, and before that up to two that the last one left.
    for (int series = 0; series < 2 * 4 * 6 * 6; ++series) {
        SCOPED_TRACE("series " + std::to_string(series));
        const Accident accident = series % 2 == 0 ? Accident::killed : Accident::refused;
        fileHandler().deleteFile("city", documents);
        ASSERT_TRUE(fileHandler().writeFile("city", "0", documents));

        std::string last = "0";
        // Reads the three places out of the series number. For 101, which is odd and so refused: 1
        // + 50 % 4 = 3, 1 + 12 % 6 = 1 and 1 + 2 = 3. The first goes only to 4, as the plain save
        // before it leaves nothing over.
        for (const int atRename : {1 + series / 2 % 4, 1 + series / 8 % 6, 1 + series / 48}) {
            const std::string next = last + "+";
            const bool saved = saveWith({accident, atRename}, next);
            const std::optional<std::string> city = fileHandler().readFile("city", documents);
            // The new city may be there even if its save was reported as failed, but the old one
            // only if it was. The next round builds on whichever was found.
            ASSERT_TRUE(city == next || (city == last && !saved)) << city.value_or("lost");
            last = *city;
        }
    }
}

}  // namespace
}  // namespace quarlo

/// Takes the place of the system's own in this program.
int rename(const char* from, const char* to) noexcept {
    using quarlo::Accident, quarlo::planned;
    // With 3 planned, two calls pass and the third brings the count to 0. There it stays, as the
    // first condition then stops the countdown.
    if (planned.atRename > 0 && --planned.atRename == 0) {
        // Ends before anything is renamed, so the file keeps its former name, and _exit runs none
        // of the test program's cleanup.
        if (planned.accident == Accident::killed) _exit(1);
        errno = EIO;
        return -1;
    }
    // Does the same work under another name; calling rename here would only lead back into this
    // function.
    return renameat(AT_FDCWD, from, AT_FDCWD, to);
}
