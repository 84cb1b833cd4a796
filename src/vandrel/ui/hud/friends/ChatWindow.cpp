#include "vandrel/ui/hud/friends/ChatWindow.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/system/Unpacker.h"
#include "vandrel/ui/base/pressable.h"

#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

/// Where the list of messages lies on the screen, y down.
pelk::Rect messageArea(double left, double top, double width) {
    const pelk::Size window = renderService().getWindowSize();
    const double unit = unpacker().multiplier(chatMethod);
    const double x = window.width / 2 + left * unit, y = window.height - top * unit;
    return {x, y, x + width * unit, y + (top - heightOfStrip()) * unit};
}

UIDescription panelOf(RigSettings settings) {
    settings.skin = "chat_1_line";
    settings.animations = {{"idle", "animation"}};
    settings.strings.insert(
        {{"TYPE_HERE", tr("CHAT_TYPE_HERE", "Type here...")}, {"X_NUMBER_OF_SYMBOLS_LEFT", ""}});
    settings.offsets["TYPE_HERE"] = {0, -12};
    settings.lineSpacing["TYPE_HERE"] = unpacker().unpack(chatMethod, settings.lineSpacing["TYPE_HERE"]);
    settings.highlighting.push_back(pressable("send"));
    settings.propagateTouch = false;
    return {.id = "window",
            .globalId = "chat_window",
            .position = {center, bottom},
            .depth = stripWindowDepth,
            .method = chatMethod,
            .rig = rig(std::move(settings))};
}

std::vector<UIDescription> layout(RigSettings panel, const pelk::Rect& messages,
                                  std::vector<UIDescription> others) {
    others.insert(others.begin(), {panelOf(std::move(panel)),
                                   {.id = "messages",
                                    .position = {messages.xMin, messages.yMin},
                                    .size = {messages.width(), messages.height()},
                                    .depth = 3000,
                                    .scroll = ScrollSettings{.orientation = Orientation::vertical}}});
    return others;
}

}  // namespace

ChatWindow::ChatWindow(Talk& talk, Look look)
    : StripScreen({.name = look.name,
                   .openSound = "",
                   .closeSound = "",
                   .children = layout(std::move(look.panel), messageArea(look.left, look.top, look.width),
                                      std::move(look.others))}),
      _talk(talk),
      _messageArea(messageArea(look.left, look.top, look.width)),
      _messages(view().getElementById<Scroll>("messages")),
      _field(view(), panel(),
             {.onSend =
                  [this, &talk](const std::string& text) {
                      if (!talk.say(text)) return false;
                      noteSaid();
                      return true;
                  },
              .onResize = [this](int lines) { makeRoom(lines); }}) {
    _messages->setAdapter(std::move(look.messages));
    events().addEventHandler(*this, {ReturnedWords::name});
}

void ChatWindow::handleEvent(const Event& event) {
    const auto* returned = event.as<ReturnedWords>();
    if (returned && &returned->conversation == &_talk.getConversation()) _field.takeBack(returned->text);
}

void ChatWindow::makeRoom(int lines) {
    // With each line more.
    constexpr double lower = 40, shorter = 50;
    const double step = (lines - 1) * unpacker().multiplier(chatMethod);
    const bool showsNewest = _messages->getScrollPosition() <= 0;
    _messages->setPosition({_messageArea.xMin, _messageArea.yMin + lower * step});
    _messages->setSize({_messageArea.width(), _messageArea.height() - shorter * step});
    if (showsNewest) _messages->resetScrollPosition();
}

}  // namespace vandrel
