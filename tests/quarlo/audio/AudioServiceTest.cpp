#include "quarlo/audio/AudioService.h"

#include "pelk/Platform.h"
#include "pelk/files/files.h"
#include "quarlo/config/Config.h"
#include "quarlo/startup/Framework.h"
#include "support/tones.h"

#include <gtest/gtest.h>

#include <cmath>

namespace quarlo {
namespace {

/// Plays real files into memory: each key is a tone of its own pitch, so the test hears which ones sound and
/// how loud.
class Audio : public testing::Test {
protected:
    Audio() {
        folder = testing::TempDir() + "audio/";
        pelk::files::makeDirectories(folder);
        for (const auto& [name, hertz] : pitches) test::writeTone(folder + name + ".ogg", hertz, 4);

        AudioTable& table = config().audio;
        table.music["city"] = {.filename = folder + "city.ogg", .volume = 0.8, .loop = true};
        table.music["parade"] = {.filename = folder + "parade.ogg", .volume = 0.6, .loop = true};
        table.sounds["click"] = {.filename = folder + "click.ogg"};
        table.sounds["coins"] = {.filename = folder + "coins.ogg", .max = 2};
        table.sounds["fanfare"] = {.filename = folder + "fanfare.ogg", .expose = true};
        pelk::start(audioService().preloadSounds(Slicing::off));
        platform.mixer.setListener(
            [this](std::span<const float> block) { heard.insert(heard.end(), block.begin(), block.end()); });
    }
    ~Audio() override { pelk::files::removeDirectory(folder); }

    /// How loud the key's tone is over the next tenth of a second, 1 for a full tone.
    double volumeOf(const std::string& name) {
        heard.clear();
        pass(0.1);
        return test::loudness(heard, pitches.at(name));
    }
    void pass(double seconds) {
        for (double t = 0; t < seconds - 1e-9; t += 0.05) platform.step(0.05);
    }

    const std::map<std::string, double> pitches = {
        {"city", 400}, {"parade", 700}, {"click", 1100}, {"coins", 1500}, {"fanfare", 2100}};
    pelk::Platform platform;
    Framework framework;
    std::string folder;
    std::vector<float> heard;
};

TEST_F(Audio, AParadesMusicTakesTheCitysPlaceAndGivesItBack) {
    audioService().setBGMPlaylist({"city"});
    audioService().playBGM();
    pass(0.1);
    EXPECT_NEAR(volumeOf("city"), 0.8, 0.05);

    audioService().switchMusic("parade");
    pass(0.2);
    const double fading = volumeOf("city");
    EXPECT_GT(fading, 0.05);
    EXPECT_LT(fading, 0.7);
    pass(0.5);
    EXPECT_NEAR(volumeOf("city"), 0, 0.02);
    EXPECT_NEAR(volumeOf("parade"), 0.6, 0.05);

    audioService().releaseMusic();
    pass(0.7);
    EXPECT_NEAR(volumeOf("parade"), 0, 0.02);
    EXPECT_NEAR(volumeOf("city"), 0.8, 0.05);
}

TEST_F(Audio, AParadeThatIsLeftAtOnceLeavesTheCityItsMusic) {
    audioService().setBGMPlaylist({"city"});
    audioService().playBGM();
    audioService().switchMusic("parade");
    pass(0.2);
    audioService().releaseMusic();
    pass(1);
    EXPECT_NEAR(volumeOf("parade"), 0, 0.02);
    EXPECT_NEAR(volumeOf("city"), 0.8, 0.05);
}

TEST_F(Audio, AParadeSoundsAgainAfterOneThatEndedInSilence) {
    audioService().setBGMPlaylist({"city"});
    audioService().playBGM();
    audioService().switchMusic("parade");
    pass(0.7);
    audioService().enableMusic(false);
    audioService().releaseMusic();
    audioService().enableMusic(true);
    pass(0.1);
    EXPECT_NEAR(volumeOf("city"), 0.8, 0.05);

    audioService().switchMusic("parade");
    pass(0.7);
    EXPECT_NEAR(volumeOf("parade"), 0.6, 0.05);
}

TEST_F(Audio, MusicStepsBackForAFanfare) {
    audioService().setBGMPlaylist({"city"});
    audioService().playBGM();
    audioService().playSound("fanfare");
    pass(0.1);
    EXPECT_NEAR(volumeOf("city"), 0.1, 0.03);
    EXPECT_GT(volumeOf("fanfare"), 0.9);
    pass(4);
    EXPECT_NEAR(volumeOf("city"), 0.5, 0.05);

    audioService().playSound("fanfare");
    audioService().switchMusic("parade");
    pass(0.7);
    EXPECT_NEAR(volumeOf("parade"), 0.1, 0.03) << "a march that begins meanwhile";
    pass(4);
    audioService().playSound("fanfare");
    pass(0.1);
    EXPECT_NEAR(volumeOf("parade"), 0.1, 0.03) << "a march that plays already";
    audioService().releaseMusic();
    pass(0.7);
    EXPECT_NEAR(volumeOf("city"), 0.1, 0.03) << "the music that comes back";
    pass(4);
    EXPECT_NEAR(volumeOf("city"), 0.5, 0.05);
}

TEST_F(Audio, AShortFanfareLeavesALongOneItsQuiet) {
    test::writeTone(folder + "jingle.ogg", 2900, 1);
    const SoundEntry jingle{.filename = folder + "jingle.ogg", .expose = true};
    audioService().loadSound("jingle", config().audio.sounds["jingle"] = jingle);
    audioService().setBGMPlaylist({"city"});
    audioService().playBGM();
    audioService().playSound("fanfare");
    pass(1);
    audioService().playSound("jingle");
    pass(2);
    EXPECT_NEAR(volumeOf("city"), 0.1, 0.03);
    pass(1);
    EXPECT_NEAR(volumeOf("city"), 0.5, 0.05);
}

TEST_F(Audio, AKeyHasAsManyVoicesAsItsEntryAllows) {
    EXPECT_EQ(audioService().playSound("click"), audioService().playSound("click"));
    const auto first = audioService().playSound("coins"), second = audioService().playSound("coins");
    EXPECT_NE(first, second);
    EXPECT_EQ(audioService().playSound("coins"), nullptr) << "both are busy";
    pass(4.1);
    EXPECT_EQ(audioService().playSound("coins"), first) << "free again";
    EXPECT_EQ(audioService().playSound("unknown"), nullptr);

    audioService().enableSounds(false);
    EXPECT_EQ(audioService().playSound("click"), nullptr);
}

TEST_F(Audio, EachPlayingOfAVoiceTellsItsOwnEnd) {
    const auto click = audioService().playSound("click");
    int firstEnds = 0, secondEnds = 0;
    click->onStop([&] { ++firstEnds; });
    // Played again in the very frame in which it ended, before the game has heard of that.
    pelk::TimerHandle frames = pelk::every(0.01, [&] {
        platform.gameThread.post([&] {
            if (click->isPlaying()) return;
            frames.stop();
            EXPECT_EQ(firstEnds, 0);
            audioService().playSound("click", [&] { ++secondEnds; });
        });
    });
    pass(4.5);
    EXPECT_EQ(firstEnds, 1);
    EXPECT_EQ(secondEnds, 0);
    pass(4);
    EXPECT_EQ(secondEnds, 1);
}

TEST_F(Audio, SwitchingMusicOffSilencesEverythingThatLoops) {
    audioService().setBGMPlaylist({"city"});
    audioService().playBGM();
    audioService().playSecondaryBGM("parade");
    audioService().enableMusic(false);
    pass(0.1);
    EXPECT_NEAR(volumeOf("city") + volumeOf("parade"), 0, 0.02);
    audioService().enableMusic(true);
    pass(0.1);
    EXPECT_GT(volumeOf("city"), 0.7);
    EXPECT_GT(volumeOf("parade"), 0.5);
}

}  // namespace
}  // namespace quarlo
