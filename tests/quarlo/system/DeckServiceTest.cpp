/*
 * Loads pictures from the bundle, from downloaded packs and from the web, and checks which file is
 * picked, when it is ready and how long it is kept. Decks know their size early, while textures
 * may become ready in a later frame, so many tests run frames until a condition holds. There are
 * two caches, one for pictures in use and one for those kept until memory runs short. The test
 * pictures are one pixel high and differ in width, so a width tells which file was loaded.
 */
#include "quarlo/system/DeckService.h"

#include "pelk/files/files.h"
#include "quarlo/FrameworkTest.h"
#include "support/OneAnswerServer.h"

#include <cstdint>
#include <thread>

namespace quarlo {
namespace {

class DeckServiceTest : public FrameworkTest {
protected:
    DeckServiceTest() {
        // Set before initService, so that the service starts with a large screen, for which files
        // ending in "--large" are preferred.
        framework.host.simulated.screenWidth = 1920;
        framework.host.simulated.screenHeight = 1080;
        config().game.bundlePath = folder + "bundle/";
        config().game.defaultTexture.clear();
        deckService().initService();
        pelk::files::makeDirectories(folder + "resources/pack");
        EXPECT_TRUE(backgroundDownloader().hasTarget("pack.zip"));
    }

    void writePicture(const std::string& name, int width) {
        const std::string path = folder + name;
        pelk::files::makeDirectories(path.substr(0, path.find_last_of('/')));
        ASSERT_TRUE(pelk::writePng(
            {width, 1, std::vector<std::uint8_t>(static_cast<std::size_t>(width) * 4, 255)}, path));
    }
    double widthOf(const std::string& name) { return deckService().deckForImage(name)->realSize.width; }
    // Gives up silently after 500 rounds, which is why the tests check the result again after
    // calling it.
    void waitFor(const std::function<bool()>& done) {
        for (int i = 0; i < 500 && !done(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
            runFrames(1);
        }
    }
};

TEST_F(DeckServiceTest, FindsTheBestFileForTheScreen) {
    writePicture("bundle/ui/a.png", 1);
    writePicture("bundle/ui/a--large.png", 2);
    writePicture("bundle/ui/b.png", 3);
    writePicture("resources/pack/ui/b.png", 4);
    writePicture("resources/pack/ui/c--large.png", 5);
    EXPECT_EQ(bundlePaths().resolutionClass(), "DEVICE_LARGE");
    // For a the large file wins over the plain one, for b the bundle wins over the pack, and c
    // exists only as a large file in the pack.
    const std::pair<const char*, int> widths[] = {{"ui/a.png", 2}, {"ui/b.png", 3}, {"ui/c.png", 5}};
    for (const auto& [name, width] : widths) EXPECT_EQ(widthOf(name), width) << name;
    // The dot belongs to the folder, so it must not be taken for the start of a file ending. A
    // file that is nowhere gets its path in the bundle.
    EXPECT_EQ(deckService().pathForBundleFile("ui.v2/none"), folder + "bundle/ui.v2/none");
    EXPECT_EQ(deckService().getTextureData(folder + "bundle/ui/a--large.png").texture,
              deckService().getTextureData("ui/a.png", Keep::forever).texture)
        << "one texture, whichever way it is asked for";
}

TEST_F(DeckServiceTest, AnotherPictureStandsInForOneThatIsNotThere) {
    writePicture("bundle/ui/face.png", 3);
    writePicture("bundle/ui/ann.png", 5);
    const std::pair<const char*, int> widths[] = {{"ui/ann.png", 5}, {"ui/nobody.png", 3}};
    for (const auto& [name, width] : widths) {
        const auto texture =
            deckService().deckForMultiImage({name}, {.standIn = "ui/face.png"})->getTexture();
        waitFor([&, width = width] { return texture->size().width == width; });
        EXPECT_EQ(texture->size().width, width) << name;
    }
}

TEST_F(DeckServiceTest, APictureHasItsPlaceBeforeItHasCome) {
    // Wide enough that decoding takes noticeable work, while the size has to be known at once.
    constexpr int wide = 8000;
    writePicture("bundle/ui/wide.png", wide);
    const auto deck = deckService().deckForImage("ui/wide.png");
    const auto texture = deckService().getTextureData("ui/wide.png", Keep::whileUsed, Decode::later).texture;
    EXPECT_EQ(deck->realSize.width, wide);
    // No frame may run between the request and this check, or the picture could be ready already.
    EXPECT_FALSE(texture->isReady()) << "no frame waits for it";
    waitFor([&] { return texture->isReady(); });
    EXPECT_EQ(texture->size().width, wide);
}

TEST_F(DeckServiceTest, WhatWasMissingIsLoadedOnceItsPackHasCome) {
    const auto deck = deckService().deckForImage("ui/late.png");
    // Held from before the pack arrives. The same texture object has to turn from failed to ready,
    // as the deck made above goes on using it.
    const TextureData data = deckService().getTextureData("ui/late.png");
    EXPECT_TRUE(data.texture->failed());
    writePicture("resources/pack/ui/late.png", 7);
    // Names the files that have come, with a leading slash. The missing picture is looked for
    // again on this call.
    deckService().updateAtlases({"/ui/late.png"});
    waitFor([&] { return data.texture->isReady(); });
    EXPECT_EQ(data.texture->size().width, 7);
    EXPECT_EQ(deck->getTexture(), data.texture);
}

TEST_F(DeckServiceTest, OfTheWebOnlyPicturesAreKept) {
    writePicture("face.png", 3);
    const std::string face = pelk::files::read(folder + "face.png").value();
    test::OneAnswerServer server("HTTP/1.1 404 Gone\r\nContent-Length: 2\r\n\r\nno");
    const auto missing = deckService().getTextureData(server.url()).texture;
    waitFor([&] { return missing->failed(); });
    // The body of a failed answer must not end up on disk, where it would later pass for the
    // picture.
    EXPECT_TRUE(FileHandler::getFiles(folder + "cache").empty());

    server.setAnswer("HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(face.size()) + "\r\n\r\n" + face);
    // The same address as before: the failed texture must not be handed out again.
    const auto arrived = deckService().getTextureData(server.url()).texture;
    waitFor([&] { return arrived->isReady(); });
    EXPECT_EQ(arrived->size().width, 3) << "asked for again";
    // Web addresses are taken as they are, so "--large" is not cut off or added as it is for
    // bundle files.
    const std::string ofAnothersClass = server.url() + "/face--large.png";
    EXPECT_EQ(deckService().getTextureData(ofAnothersClass).filename, ofAnothersClass);

    // The file has to be written completely before the picture is dropped from memory and asked
    // for again.
    platform.fileWriter.finish();
    // From here on the server has no picture to give, so the one that arrives can only come from
    // the cache folder.
    server.setAnswer("HTTP/1.1 404 Gone\r\nContent-Length: 2\r\n\r\nno");
    deckService().removeFromCache(server.url());
    const auto kept = deckService().getTextureData(server.url()).texture;
    waitFor([&] { return kept->isReady(); });
    EXPECT_TRUE(kept->isReady()) << "from its file";
}

TEST_F(DeckServiceTest, APortraitAsLargeAsAWallIsRefused) {
    // From the web this width is refused, while a bundle file of 8000 was accepted above.
    writePicture("wall.png", 1025);
    const std::string wall = pelk::files::read(folder + "wall.png").value();
    const test::OneAnswerServer server("HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(wall.size()) +
                                       "\r\n\r\n" + wall);
    const auto portrait = deckService().getTextureData(server.url()).texture;
    waitFor([&] { return portrait->failed(); });
    EXPECT_TRUE(portrait->failed());
}

TEST_F(DeckServiceTest, IPhonesTakeThePictureMadeForTheirChip) {
    writePicture("bundle/sea.png", 1);
    // No real picture, as only the choice of the path is checked. Both files are there, so the
    // brand alone decides.
    ASSERT_TRUE(pelk::files::write(folder + "bundle/sea.pvr", "PVR"));
    EXPECT_TRUE(deckService().pathForBundleFile("sea.png").ends_with("sea.png"));
    platform.device.osBrand = "iOS";
    EXPECT_TRUE(deckService().pathForBundleFile("sea.png").ends_with("sea.pvr"));
}

TEST_F(DeckServiceTest, APictureLeavesTheCacheThatItIsIn) {
    writePicture("bundle/a.png", 1);
    const auto load = [](Keep keep) { return deckService().getTextureData("a.png", keep).texture; };
    const auto shown = load(Keep::whileUsed);
    // Names the cache that the picture is not in, so nothing may happen.
    deckService().removeFromCache("a.png", Keep::forever);
    EXPECT_EQ(load(Keep::whileUsed), shown) << "it was in the other one";
    deckService().removeFromCache("a.png");
    // Goes into the other cache. The removal after it names none and so means the one for pictures
    // in use, which leaves this picture alone.
    const auto anew = load(Keep::forever);
    EXPECT_NE(anew, shown);
    deckService().removeFromCache("a.png");
    EXPECT_EQ(load(Keep::forever), anew);
    deckService().removeFromCache("a.png", Keep::forever);
    EXPECT_NE(load(Keep::forever), anew);

    // Memory is not freed at once: nothing has happened after 0.05 seconds, and after 0.05 + 2 *
    // 0.06 = 0.17 it has been freed exactly once.
    DeckService::releaseTextures();
    int freed = 0;
    quarlo::system().addOnFreeMemoryCallback([&freed](MemoryNeed) { ++freed; });
    runFrames(1, 0.05);
    EXPECT_EQ(freed, 0);
    runFrames(2, 0.06);
    EXPECT_EQ(freed, 1);
}

TEST_F(DeckServiceTest, KeptPicturesGoOnlyWhenMemoryRunsShortAndNobodyShowsThem) {
    writePicture("bundle/idle.png", 1);
    writePicture("bundle/shown.png", 1);
    // A weak pointer doesn't keep the texture alive, so the cache is its only owner. The other one
    // is held by a shared pointer and counts as shown.
    const std::weak_ptr idle = deckService().getTextureData("idle.png", Keep::forever).texture;
    const auto shown = deckService().getTextureData("shown.png", Keep::forever).texture;
    // An ordinary freeing spares the kept pictures, and only the device's warning below lets the
    // idle one go.
    quarlo::system().freeMemory();
    EXPECT_FALSE(idle.expired());
    platform.device.onMemoryWarning();
    EXPECT_TRUE(idle.expired());
    EXPECT_EQ(deckService().getTextureData("shown.png").texture, shown);
}

TEST_F(DeckServiceTest, AnAtlasIsReadOncePerNameAndTextAtlasesAreNone) {
    pelk::files::makeDirectories(folder + "pack");
    const std::string atlas =
        R"({"frames": {"hat.png": {"frame": {"x": 0, "y": 0, "w": 4, "h": 2}, "sourceSize": {"w": 4, "h": 2},
                                   "spriteSourceSize": {"x": 0, "y": 0, "w": 4, "h": 2}}},
            "meta": {"image": "page.png", "size": {"w": 8, "h": 8}, "scale": 0.5}})";
    ASSERT_TRUE(pelk::files::write(folder + "resources/pack/a.atlas", atlas));
    ASSERT_TRUE(pelk::files::write(folder + "resources/pack/native.atlas", "page.png\nformat: RGBA8888\n"));
    // Only the first is an atlas of pictures. The large one was never written, and the third is in
    // a plain text format.
    deckService().updateAtlases({"/a.atlas", "/a--large.atlas", "/native.atlas"});
    // A frame 4 wide at a scale of 0.5 stands for a picture 4 / 0.5 = 8 wide.
    EXPECT_EQ(widthOf("hat.png"), 8) << "drawn at half its size";
    EXPECT_FALSE(logged("no JSON data")) << "neither of the two others is an atlas of pictures";
    // Causes the log line on purpose, after the check that it is absent, which shows that the line
    // does appear for a file that can't be read.
    EXPECT_FALSE(deckService().loadAtlasMetadata("none.atlas", false));
    EXPECT_TRUE(logged("no JSON data"));
}

}  // namespace
}  // namespace quarlo
