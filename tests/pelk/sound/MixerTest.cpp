#include "pelk/sound/Mixer.h"

#include "pelk/Platform.h"
#include "pelk/files/files.h"
#include "pelk/sound/Sound.h"
#include "support/tones.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <cmath>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace pelk {
namespace {

TEST(Mixer, ANightAsleepIsNotMadeUpFor) {
    GameThread gameThread;
    Mixer mixer(gameThread);
    double heard = 0;
    mixer.setListener([&](std::span<const float> samples) {
        heard += static_cast<double>(samples.size()) / 2 / Mixer::rate;
    });
    mixer.pass(1);
    EXPECT_NEAR(heard, 1, 0.01);
    mixer.pass(8 * 3600);
    EXPECT_LT(heard, 60);
}

/// Hears a tone that lasts for a tenth of a second.
class Listening : public testing::Test {
protected:
    Listening() {
        test::writeTone(file, hertz, 0.1);
        platform.mixer.setListener(
            [this](std::span<const float> block) { heard.insert(heard.end(), block.begin(), block.end()); });
    }
    ~Listening() override { files::remove(file); }

    [[nodiscard]] std::unique_ptr<Sound> play() const {
        auto sound = std::make_unique<Sound>();
        EXPECT_TRUE(sound->load(file));
        sound->play();
        return sound;
    }
    /// Between neighbours of the left side.
    [[nodiscard]] double greatestStep() const {
        double greatest = 0;
        for (std::size_t i = 2; i < heard.size(); i += 2) {
            greatest = std::max(greatest, static_cast<double>(std::abs(heard[i] - heard[i - 2])));
        }
        return greatest;
    }

    static constexpr double hertz = 400;
    const std::string file = testing::TempDir() + "tone-" + std::to_string(::getpid()) + ".ogg";
    Platform platform;
    std::vector<float> heard;
};

TEST_F(Listening, ASoundIsClearFromItsFirstMomentOn) {
    const auto sound = play();
    platform.mixer.pass(0.01);
    EXPECT_GT(test::loudness(heard, hertz), 0.9);
}

TEST_F(Listening, NothingPopsWhereASoundIsCutOff) {
    struct Case {
        const char* name;
        std::function<void(std::unique_ptr<Sound>&)> cut;
    };
    const Case cases[] = {
        {"stopped", [](auto& sound) { sound->stop(); }},
        {"paused", [](auto& sound) { sound->pause(); }},
        {"begun anew", [](auto& sound) { sound->play(); }},
        {"moved on", [](auto& sound) { sound->setPosition(0.06); }},
        {"gone", [](auto& sound) { sound = nullptr; }},
    };
    for (const Case& c : cases) {
        heard.clear();
        std::unique_ptr<Sound> sound = play();
        platform.mixer.pass((20 + 0.25) / hertz);  // to the top of a wave
        c.cut(sound);
        platform.mixer.pass(0.02);
        EXPECT_LT(greatestStep(), 0.1) << c.name;
    }
}

TEST_F(Listening, ASoundThatIsPausedInItsLastMomentsStillEnds) {
    const auto sound = play();
    int ends = 0;
    sound->onStop([&] { ++ends; });
    platform.mixer.pass(sound->getLength() - 0.002);
    sound->pause();
    platform.step(0.05);
    EXPECT_EQ(ends, 0);
    sound->play();
    platform.step(0.05);
    platform.step(0.05);
    EXPECT_EQ(ends, 1);
}

}  // namespace
}  // namespace pelk
