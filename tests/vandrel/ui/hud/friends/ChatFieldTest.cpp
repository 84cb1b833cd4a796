/*
 * Types into the chat's input field through the platform's keyboard and watches what its callbacks
 * get. ChatPage puts the field on a panel that is one large button, so a tap in the middle starts
 * the input. The return key then hands the text to onSend, whose answer decides whether the field
 * is emptied.
 */
#include "vandrel/ui/hud/friends/ChatField.h"

#include "pelk/Platform.h"
#include "vandrel/ui/GameScreensTest.h"
#include "vandrel/ui/base/Screen.h"

#include <string>

namespace vandrel {
namespace {

/// The whole panel is the field.
std::string panelFile() {
    return drawn({.pictures = {{"chat_input_clickable", {300, 300}}},
                  .texts = {{"TYPE_HERE", {300, 100}}},
                  .animations = {"idle", "animation"}});
}

class ChatPage : public Screen {
public:
    // The field needs the view and the panel, which exist once the base class is built.
    explicit ChatPage(ChatField::Callbacks callbacks)
        : Screen({.name = "Chat", .children = {popupPanel({.file = "ui/chat.json"})}}),
          field(view(), panel(), std::move(callbacks)) {}

    ChatField field;
};

using ChatFieldTest = GameScreensTest;

TEST_F(ChatFieldTest, AllWordsThatTheServerDidNotTakeComeBack) {
    write("ui/chat.json", panelFile());
    std::string sent;
    const auto page = Screen::open<ChatPage>(ChatField::Callbacks{.onSend =
                                                                      [&](const std::string& text) {
                                                                          // The bar marks where one message ends, so a joined
                                                                          // "OneTwo" would show.
                                                                          sent += text + "|";
                                                                          return true;
                                                                      },
                                                                  .onResize = [](int) {}});
    runFrames(60);
    pelk::Keyboard& keyboard = pelk::platform().keyboard;
    tap(200, 150);
    page->field.takeBack("One");
    // The field holds "One" already, so "Two" waits until that is sent and appears with the next
    // tap.
    page->field.takeBack("Two");
    keyboard.typed("!");
    keyboard.returned();
    tap(200, 150);
    keyboard.typed("?");
    keyboard.returned();
    EXPECT_EQ(sent, "One!|Two?|");
}

TEST_F(ChatFieldTest, WhatCannotBeSentKeepsItsLines) {
    write("ui/chat.json", panelFile());
    int lines = 1;
    bool canSend = false;
    const auto page =
        Screen::open<ChatPage>(ChatField::Callbacks{.onSend = [&](const std::string&) { return canSend; },
                                                    .onResize = [&](int count) { lines = count; }});
    runFrames(60);
    tap(200, 150);
    // Seventy wide letters take more than one line.
    pelk::platform().keyboard.typed(std::string(70, 'W'));
    const int before = lines;
    ASSERT_GT(before, 1);
    pelk::platform().keyboard.returned();
    EXPECT_EQ(lines, before);
    // The text was kept, so it goes out now without being typed again, and the field shrinks to
    // one line.
    canSend = true;
    tap(200, 150);
    pelk::platform().keyboard.returned();
    EXPECT_EQ(lines, 1);
}

}  // namespace
}  // namespace vandrel
