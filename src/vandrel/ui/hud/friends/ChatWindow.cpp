#include "vandrel/ui/hud/friends/ChatWindow.h"

#include "quarlo/localization/Localization.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/system/Unpacker.h"
#include "vandrel/game/base/reports.h"
#include "vandrel/ui/base/pressable.h"

#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

/// Where the list of messages lies on the screen, y down. Its lower end is behind the strip of friends.
pelk::Rect messageArea(double left, double top, double width) {
    constexpr double hidden = 40;
    const pelk::Size window = renderService().getWindowSize();
    const double unit = unpacker().multiplier(chatMethod);
    const double x = window.width / 2 + left * unit;
    return {x, window.height - top * unit, x + width * unit,
            window.height - unpacker().unpack("ui", stripHeight) + hidden * unit};
}

UIDescription panelOf(RigSettings settings) {
    settings.skin = "chat_1_line";
    settings.animations = {{"idle", "animation"}};
    settings.strings.insert(
        {{"TYPE_HERE", tr("CHAT_TYPE_HERE", "Type here...")}, {"X_NUMBER_OF_SYMBOLS_LEFT", ""}});
    settings.offsets["TYPE_HERE"] = {0, -12};
    settings.lineSpacing["TYPE_HERE"] = unpacker().unpack(chatMethod, settings.lineSpacing["TYPE_HERE"]);
    settings.highlighting.insert(settings.highlighting.end(), {pressable("cancel"), pressable("send")});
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
      _messageArea(messageArea(look.left, look.top, look.width)),
      _messages(view().getElementById<Scroll>("messages")),
      _field(view(), panel(), talk.getDraft(look.partner),
             {.onSend =
                  [&talk](const std::string& text) {
                      talk.say(text);
                      reportAction("chat_message");
                  },
              .onResize = [this](int lines) { makeRoom(lines); }}) {
    _messages->setAdapter(std::make_shared<ChatScrollAdapter>(talk, look.messages));
}

void ChatWindow::makeRoom(int lines) {
    const double lower = (lines - 1) * ChatField::lineHeight * unpacker().multiplier(chatMethod);
    _messages->setPosition({_messageArea.xMin, _messageArea.yMin + lower});
    _messages->setSize({_messageArea.width(), _messageArea.height() - lower});
}

}  // namespace vandrel
