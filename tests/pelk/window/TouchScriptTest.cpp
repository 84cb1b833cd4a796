#include "pelk/window/TouchScript.h"

#include "pelk/Platform.h"
#include "pelk/base/Log.h"

#include <gtest/gtest.h>

#include <sstream>

using namespace pelk;

TEST(TouchScript, PlaysHandsAndKeysAtTheirTimes) {
    struct Case {
        const char* script;
        const char* heard;  // until the fourth second
        int linesLeftOut = 0;
    };
    const Case cases[] = {
        {"1 tap 30 40", "at 30,40 down up "},
        {"2 up\n0 down 1 2\n  1 move 3 4\n", "at 1,2 down at 3,4 up "},
        {"0 press tab\n1 tap 5 6\n2 release tab", "+tab at 5,6 down up -tab "},
        {"1 key z\n9 tap 5 6", "+z -z "},
        {"# a remark\n\n1 tap 5\n1 jump 5 5\nhello\n1 key\n1 key z", "+z -z ", 4},
    };
    for (const Case& c : cases) {
        Platform platform;
        std::ostringstream heard;
        platform.input.onPointerMove = [&](Vec2 p) { heard << "at " << p.x << ',' << p.y << ' '; };
        platform.input.onPointerButton = [&](bool down) { heard << (down ? "down " : "up "); };
        platform.input.onKey = [&](const std::string& key, bool down) {
            heard << (down ? '+' : '-') << key << ' ';
        };
        int lines = 0;
        setLogSink([&](Severity, std::string_view, std::string_view) { ++lines; });
        TouchScript script(c.script);
        setLogSink(nullptr);
        for (double now = 0; now < 4; now += 0.25) script.play(now);
        EXPECT_EQ(heard.str(), c.heard) << c.script;
        EXPECT_EQ(lines, c.linesLeftOut) << c.script;
    }
}

TEST(TouchScript, TypesIntoTheOpenKeyboard) {
    Platform platform;
    std::string text;
    int keys = 0;
    platform.input.onKey = [&](const std::string&, bool down) { keys += down; };
    platform.keyboard.start([&](const std::string& now) { text = now; }, {});
    TouchScript("0 type Zoë!\n1 key backspace\n2 key z").play(3);
    EXPECT_EQ(text, "Zoë");
    EXPECT_EQ(keys, 1) << "letters are no commands meanwhile";
}
