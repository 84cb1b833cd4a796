/*
 * Checks the height that the chat's list reserves for a message, which is worked out from the
 * count of its letters before anything is drawn. ShortTalk supplies a conversation of a single
 * message, and the adapter is asked for the length of that element.
 */
#include "vandrel/ui/hud/friends/ChatScrollAdapter.h"

#include "quarlo/system/Unpacker.h"
#include "vandrel/ui/GameScreensTest.h"
#include "vandrel/ui/hud/friends/StripScreen.h"

#include <optional>
#include <string>

namespace vandrel {
namespace {

/// A friend has said one thing.
class ShortTalk : public Talk {
public:
    explicit ShortTalk(const std::string& text) {
        _conversation.setElements({.messages = {{.userId = "ann", .text = text, .time = 1}}, .length = 1});
    }
    [[nodiscard]] const std::optional<std::string>& getPartner() const override { return _partner; }
    [[nodiscard]] const Conversation& getConversation() const override { return _conversation; }
    void requestHistory() override {}

private:
    [[nodiscard]] bool canSend() const override { return false; }
    void send(const std::string& /*text*/) override {}

    std::optional<std::string> _partner = "ann";
    Conversation _conversation;
};

using ChatScrollAdapterTest = GameScreensTest;

TEST_F(ChatScrollAdapterTest, LongMessagesHaveRoomForALineMore) {
    // Takes a string, as one letter may consist of several bytes.
    const auto repeated = [](const std::string& letter, int count) {
        std::string text;
        for (int i = 0; i < count; ++i) text += letter;
        return text;
    };
    struct Case {
        const char* name;
        std::string text;
        double height;
    };
    // A line holds 50 letters, and one line is added: 50 letters get two lines, 51 get three, and
    // a line more adds 54. Letters count, not bytes, so 50 of two bytes still get two. Wide ones
    // count double: 26 make 52 and get three.
    const Case cases[] = {{"two lines", repeated("a", 50), 110},
                          {"three", repeated("a", 51), 164},
                          {"two lines of letters that take two bytes", repeated("\u0436", 50), 110},
                          {"three lines of wide letters", repeated("\u738b", 26), 164}};
    for (const Case& c : cases) {
        ShortTalk talk(c.text);
        const ChatScrollAdapter messages(talk, {.file = "", .mostLetters = 50, .mostOwnLetters = 50});
        EXPECT_DOUBLE_EQ(messages.getElementLength(0), quarlo::unpacker().unpack(chatMethod, c.height))
            << c.name;
    }
}

}  // namespace
}  // namespace vandrel
