#include "pelk/base/GameThread.h"
#include "pelk/base/guard.h"
#include "pelk/files/FileWorker.h"
#include "pelk/files/FolderLock.h"
#include "pelk/files/SecretStore.h"
#include "pelk/files/digest.h"
#include "pelk/files/files.h"
#include "support/zip.h"

#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>
#include <future>

namespace pelk {
namespace {

using test::zip;

class Files : public testing::Test {
protected:
    Files() {
        folder = testing::TempDir() + "files-" + std::to_string(::getpid()) + "/";
        files::removeDirectory(folder);
        files::makeDirectories(folder);
    }
    ~Files() override { files::removeDirectory(folder); }

    std::string folder;
};

TEST_F(Files, AFailedWriteSaysSoAndKeepsTheOldContent) {
    const std::string path = folder + "city";
    ASSERT_TRUE(files::write(path, "old"));
    ASSERT_TRUE(files::makeDirectories(path + ".writing"));  // stands in the way of the new content
    EXPECT_FALSE(files::write(path, "new"));
    EXPECT_EQ(files::read(path), "old");
    EXPECT_FALSE(files::write(folder + "no/such/folder", "x"));
    EXPECT_EQ(files::read(folder + "absent"), std::nullopt);
    EXPECT_EQ(files::read(folder), std::nullopt) << "a folder has no text";
}

TEST_F(Files, LaterWritesKeepTheirOrderAndAnswerOnTheGameThread) {
    GameThread gameThread;
    int answers = 0;
    {
        FileWorker writer(gameThread);
        for (int i = 0; i < 20; ++i) {
            writer.write(folder + "save", std::to_string(i), [&](bool written) { answers += written; });
        }
        writer.finish();
        EXPECT_EQ(files::read(folder + "save"), "19");
        EXPECT_EQ(answers, 0);
    }
    gameThread.run();
    EXPECT_EQ(answers, 20);
}

TEST_F(Files, WorkThatThrowsFailsAndTheNextGoesOn) {
    GameThread gameThread;
    std::string answers, errors;
    setErrorSink([&](const std::exception_ptr& error) { errors += describe(error); });
    {
        FileWorker writer(gameThread);
        const auto note = [&](bool ok) { answers += ok ? "done " : "failed "; };
        writer.run([]() -> bool { throw std::runtime_error("no memory"); }, note);
        writer.run([] { return true; }, note);
    }
    gameThread.run();
    setErrorSink(nullptr);
    EXPECT_EQ(answers, "failed done ");
    EXPECT_EQ(errors, "no memory");
}

TEST_F(Files, AnArchiveMayNotLeaveItsFolder) {
    for (const std::string name : {"art/pack.txt", "art/Ökö 城.txt"}) {
        zip(folder + "good.zip", name);
        EXPECT_TRUE(files::unzip(folder + "good.zip", folder + "packs/")) << name;
        EXPECT_EQ(files::read(folder + "packs/" + name), "hello");
    }

    for (const char* name : {"../escaped.txt", "/tmp/escaped.txt", "art/../../escaped.txt"}) {
        zip(folder + "bad.zip", name);
        EXPECT_FALSE(files::unzip(folder + "bad.zip", folder + "packs")) << name;
    }
    EXPECT_FALSE(files::exists(folder + "escaped.txt"));
}

TEST_F(Files, ADamagedArchiveSaysSo) {
    zip(folder + "good.zip", "art/pack.txt");
    const std::string whole = files::read(folder + "good.zip").value();
    const std::size_t contentEnd = whole.find("hello") + 5;
    for (std::size_t length = 0; length < contentEnd; ++length) {
        ASSERT_TRUE(files::write(folder + "cut.zip", whole.substr(0, length)));
        EXPECT_FALSE(files::unzip(folder + "cut.zip", folder + "packs")) << length;
    }
    EXPECT_FALSE(files::exists(folder + "packs")) << "half a pack would count as a whole one";
}

TEST_F(Files, ASmallArchiveMayNotFillTheDisk) {
    zip(folder + "bomb.zip", "zeros", std::string(3'000'000, '\0'));
    EXPECT_FALSE(files::unzip(folder + "bomb.zip", folder + "packs", 2'999'999));
    EXPECT_EQ(files::listDirectories(folder).size(), 0u);
    EXPECT_TRUE(files::unzip(folder + "bomb.zip", folder + "packs", 3'000'000));
}

TEST_F(Files, OnlyOneGameKeepsAFolder) {
    std::optional<FolderLock> first = FolderLock::take(folder + "city");
    EXPECT_TRUE(first);
    EXPECT_FALSE(FolderLock::take(folder + "city"));
    first.reset();
    EXPECT_TRUE(FolderLock::take(folder + "city"));
}

TEST_F(Files, AReaderWaitsForItsOwnFileOnly) {
    GameThread gameThread;
    std::promise<void> unpacked;
    FileWorker worker(gameThread);
    worker.write(folder + "save", "new", {});
    worker.run([&] { return unpacked.get_future().wait(), true; }, {});
    worker.finishWriting(folder + "save");
    EXPECT_EQ(files::read(folder + "save"), "new");
    unpacked.set_value();
}

TEST_F(Files, TwoThreadsWorkSideBySide) {
    GameThread gameThread;
    std::promise<void> begun;
    bool haveMet = false;
    FileWorker worker(gameThread, 2);
    worker.run(
        [&] {
            return haveMet =
                       begun.get_future().wait_for(std::chrono::seconds(20)) == std::future_status::ready;
        },
        {});
    worker.run([&] { return begun.set_value(), true; }, {});
    worker.finish();
    EXPECT_TRUE(haveMet);
}

TEST_F(Files, ASecretIsReadableForItsOwnerOnly) {
    const std::string path = folder + "secret";
    ASSERT_TRUE(files::write(path, "left by an older version, open to all"));
    SecretStore store(path);
    ASSERT_TRUE(store.set("key"));
    EXPECT_EQ(store.get(), "key");
    struct stat info{};
    ASSERT_EQ(::stat(path.c_str(), &info), 0);
    EXPECT_EQ(info.st_mode & 0777, 0600u);
    EXPECT_TRUE(store.clear());
    EXPECT_EQ(store.get(), std::nullopt);
}

TEST(Digest, MatchesPublishedExamples) {
    EXPECT_EQ(toMD5(""), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(toMD5("abc"), "900150983cd24fb0d6963f7d28e17f72");

    const std::pair<std::string, std::string> pairs[] = {
        {"", ""},
        {"f", "Zg=="},
        {"fo", "Zm8="},
        {"foo", "Zm9v"},
        {"foob", "Zm9vYg=="},
        {"foobar", "Zm9vYmFy"},
        {std::string("\0\xff\x10", 3), "AP8Q"},
    };
    for (const auto& [plain, encoded] : pairs) {
        EXPECT_EQ(toBase64(plain), encoded);
        EXPECT_EQ(fromBase64(encoded), plain);
    }
    EXPECT_EQ(fromBase64("Zm9v\nYmFy\n"), "foobar");
    for (const char* broken : {"Z", "Zg=a", "Zm9v*", "Zg==="})
        EXPECT_EQ(fromBase64(broken), std::nullopt) << broken;
}

}  // namespace
}  // namespace pelk
