#include "vandrel/ui/avatar/AvatarPicture.h"

#include "vandrel/game/player/people/FriendRecord.h"
#include "vandrel/game/player/people/outfit.h"
#include "vandrel/ui/GameScreensTest.h"
#include "vandrel/ui/avatar/AvatarFigure.h"
#include "vandrel/ui/hud/HudNeighbours.h"

#include <random>
#include <span>

namespace vandrel {
namespace {

/// A figure that is nothing but a green head.
class Figures : public GameScreensTest {
protected:
    Figures() {
        Drawing figure{.animations = {"idle_freeze", "idle_freeze_fat", "idle_01", "idle_02"}};
        for (const char* physique : {"skinny", "normal", "curvy"}) {
            figure.pictures.push_back({.slot = "head",
                                       .size = {900, 900},
                                       .place = {0, 400},
                                       .key = "peeps/avatar/physique/" + std::string(physique) + "_head"});
        }
        write("peeps/avatar/avatar_attachments.json", drawn(figure));
        quarlo::events().listen({HudNeighbours::avatarPrerendered}, [this](const quarlo::Event&) {
            ++told;
            return quarlo::Events::Then::listenOn;
        });
    }
    void drawAll() {
        for (int i = 0; i < 40; ++i) {
            stage.platform.fileWriter.finish();
            stage.platform.pictureReader.finish();
            runFrames(1);
            (void)drawWindow();
        }
    }

    static constexpr Pixel skin = greenPixel;  // more or less: it has a tint

    AvatarPicture pictures;
    int told = 0;
};

TEST_F(Figures, HaveAPictureOnceItIsDrawn) {
    EXPECT_EQ(pictures.getAvatarImagePath(), "");
    drawAll();
    EXPECT_EQ(told, 1);
    const std::string path = pictures.getAvatarImagePath();
    const std::string file = pelk::files::read(path).value_or("");
    const std::optional<pelk::Image> picture = pelk::decodeImage(std::as_bytes(std::span(file)));
    ASSERT_TRUE(picture) << path;
    EXPECT_TRUE(isNear(pixelAt(*picture, 64, 128), skin, 40));
}

TEST_F(Figures, AreDrawnLaterWhereTheScreenWasDark) {
    (void)pictures.getAvatarImagePath();
    for (int i = 0; i < 40; ++i) {
        stage.platform.fileWriter.finish();
        stage.platform.pictureReader.finish();
        runFrames(1);
    }
    EXPECT_EQ(pictures.getAvatarImagePath(), "") << "an empty picture would be kept for ever";
    drawAll();
    EXPECT_NE(pictures.getAvatarImagePath(), "");
}

TEST_F(Figures, GiveUpOnAFullDisk) {
    write("cache", "a file where the folder should be");
    (void)pictures.getAvatarImagePath();
    drawAll();
    EXPECT_EQ(told, 0) << "who hears it asks again, and so on for ever";
}

TEST_F(Figures, ComeBackWithOpenEyes) {
    const Drawing::Picture none{.slot = "eyes_closed", .size = {1, 1}, .key = "general/empty"};
    const Drawing::Picture lids{.slot = "eyes_closed",
                                .size = {900, 900},
                                .place = {0, 400},
                                .key = "peeps/avatar/lids/normal_closed"};
    write("peeps/avatar/avatar_attachments.json",
          drawn({.pictures = {none, lids}, .animations = {{"idle_04", 2}}}));
    write("peeps/avatar/lids/closed.png", "");
    writePicture("peeps/avatar/lids/closed.png", {{redPixel}});

    AvatarConfig avatar;
    avatar.parts["physique"] = "normal";
    const auto figure = std::make_shared<AvatarFigure>(avatar, AvatarFigure::Options{.animation = "idle_04"});
    const auto hasOpenEyes = [this] { return isNear(pixelAt(draw(), 50, 50), blackPixel); };
    figure->show(layer);
    runFrames(20);
    EXPECT_TRUE(hasOpenEyes());
    runFrames(14);
    EXPECT_FALSE(hasOpenEyes()) << "it blinks";
    figure->hide();
    figure->show(layer);
    runFrames(2);
    EXPECT_TRUE(hasOpenEyes());
    figure->hide();
}

/// What another player's game, or a cheat's, may send.
class RandomAvatars {
public:
    pelk::Json next() {
        pelk::Json parts = pelk::Json::object(), colors = pelk::Json::object();
        for (const auto& [category, known] : tables().designer.allParts) {
            parts[category] =
                pick(3) != 0 ? pelk::Json(known[static_cast<std::size_t>(pick(known.size()))]) : anything();
            colors[category] = pick(2) == 0 ? pelk::Json(pick(9)) : anything();
        }
        return {{"avatarConfig", pick(20) == 0 ? anything() : parts},
                {"avatarColors", pick(20) == 0 ? anything() : colors}};
    }

private:
    int pick(std::size_t count) {
        return std::uniform_int_distribution(0, static_cast<int>(count) - 1)(_random);
    }
    pelk::Json anything() {
        const pelk::Json things[] = {nullptr,
                                     -1,
                                     0,
                                     1e300,
                                     2147483648.0,
                                     true,
                                     "",
                                     "none",
                                     "../../a",
                                     "%s%n",
                                     "\u4e16",
                                     std::string(5000, 'x'),
                                     pelk::Json::array({1}),
                                     {{"physique", {}}}};
        return things[pick(std::size(things))];
    }
    std::mt19937 _random{20261};
};

TEST_F(Figures, BearWhateverOthersSend) {
    RandomAvatars avatars;
    for (int i = 0; i < 10000; ++i) {
        const FriendRecord record = readFriendRecord(avatars.next());
        const std::string body = dressed(record.avatar, "their").parts.at("physique");
        ASSERT_TRUE(body == "skinny" || body == "normal" || body == "curvy") << body;
        if (i % 100 != 0) continue;
        const auto figure = std::make_shared<AvatarFigure>(record.avatar);
        figure->show(layer);
        runFrames(2);
        EXPECT_TRUE(isNear(pixelAt(draw(), 50, 50), skin, 140)) << i;
        figure->hide();
    }
}

}  // namespace
}  // namespace vandrel
