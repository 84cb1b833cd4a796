#include "pelk/input/Input.h"

#include <gtest/gtest.h>

namespace pelk {
namespace {

TEST(Keyboard, ReportsTheWholeTextAndLetsTheListenerRefuseLetters) {
    Keyboard keyboard;
    std::vector<std::string> heard;
    std::string returned;
    keyboard.start(
        [&](const std::string& text) {
            heard.push_back(text);
            if (text.size() > 4) keyboard.setText(text.substr(0, 4));
        },
        [&](const std::string& text) {
            returned = text;
            keyboard.stop();
        },
        "a");
    keyboard.typed("é");
    keyboard.erased();
    keyboard.typed("bcd");
    keyboard.typed("e");
    keyboard.returned();
    keyboard.typed("ignored");

    EXPECT_EQ(heard, (std::vector<std::string>{"a", "aé", "a", "abcd", "abcde"}));
    EXPECT_EQ(returned, "abcd");
    EXPECT_FALSE(keyboard.isOpen());
    EXPECT_EQ(keyboard.getText(), "") << "the next field begins empty";
}

TEST(Keyboard, ErasesAnEmojiAsAWholeAndElsewhereALettersMarkFirst) {
    struct Case {
        std::string last, left;
    };
    const Case cases[] = {{"a", ""},  {"é", ""}, {"王", ""}, {"👍🏿", ""}, {"👩🏽‍🚀", ""},
                          {"🇫🇷", ""}, {"ที่", "ที"}};
    for (const Case& c : cases) {
        Keyboard keyboard;
        keyboard.start([](const auto&) {}, {}, "Hi " + c.last);
        keyboard.erased();
        EXPECT_EQ(keyboard.getText(), "Hi " + c.left) << c.last;
    }
}

TEST(Keyboard, BeginsTheNextTextWithWhatItIsGiven) {
    Keyboard keyboard;
    std::string text;
    const auto type = [&](const std::string& letters) {
        keyboard.typed(letters);
        return text;
    };
    keyboard.setText("Hel");
    keyboard.start([&](const std::string& typed) { text = typed; },
                   [&](const std::string& typed) {
                       if (typed == "no") keyboard.setText(typed);
                   });
    EXPECT_EQ(type("lo"), "Hello");
    keyboard.returned();
    EXPECT_EQ(type("no"), "no") << "the first text has gone";
    keyboard.returned();
    EXPECT_EQ(type("w"), "now") << "who can't use a text may keep it";
}

TEST(Keyboard, IsNotWaitedForWhereThereIsNone) {
    Keyboard keyboard;
    keyboard.setExists(false);
    bool isHeard = false;
    keyboard.start([&](const std::string&) { isHeard = true; }, [&](const std::string&) { isHeard = true; },
                   "a");
    keyboard.typed("b");
    keyboard.returned();
    EXPECT_FALSE(isHeard || keyboard.isOpen());
}

}  // namespace
}  // namespace pelk
