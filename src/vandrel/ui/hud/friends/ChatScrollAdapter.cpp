#include "vandrel/ui/hud/friends/ChatScrollAdapter.h"

#include "pelk/base/letters.h"
#include "quarlo/localization/durations.h"
#include "quarlo/rig/SlotTextBox.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "quarlo/ui/elements/Rig.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/clubs/FriendsClub.h"
#include "vandrel/game/login/Credentials.h"
#include "vandrel/ui/hud/friends/StripScreen.h"

#include <algorithm>
#include <memory>
#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;
using Change = ChangedConversation::Change;

/// A message alone, one with its time, and what a long one has more.
constexpr double MESSAGE_HEIGHT = 110, TIMESTAMP_HEIGHT = 155, thirdLine = 54;
/// After so many seconds of silence a message shows its time.
constexpr double pause = 300;
const std::string withTime = "_with_timestamp", ofThreeLines = "_long";

double heightOf(const std::string& kind) {
    const double height = kind.ends_with(withTime) ? TIMESTAMP_HEIGHT : MESSAGE_HEIGHT;
    const bool isLong = kind.find(ofThreeLines) != std::string::npos;
    return unpacker().unpack(chatMethod, height + (isLong ? thirdLine : 0));
}

/// About how many letters would be as wide. Measuring thousands of messages would take too long.
std::size_t widthOf(const std::string& text) {
    std::size_t width = 0;
    for (const char byte : text) {
        // Chinese, Korean and Japanese letters and emoji take three bytes or more, and two places.
        const bool isWide = static_cast<unsigned char>(byte) >= 0xE0;
        if (!pelk::continuesLetter(byte)) width += isWide ? 2 : 1;
    }
    return width;
}

}  // namespace

ChatScrollAdapter::ChatScrollAdapter(Talk& talk, Look look) : _talk(talk), _look(std::move(look)) {
    readMessages();
    events().addEventHandler(*this, {ChangedConversation::name, MetMembers::name});
}

void ChatScrollAdapter::readMessages() {
    const auto& messages = _talk.getConversation().getMessages();
    for (std::size_t i = _hasTime.size(); i < messages.size(); ++i)
        _hasTime.push_back(i + 1 < messages.size() && messages[i].time - messages[i + 1].time >= pause);
}

void ChatScrollAdapter::handleEvent(const Event& event) {
    const auto* changed = event.as<ChangedConversation>();
    if (!changed) return refreshElements();  // somebody's name and picture have come
    if (&changed->conversation != &_talk.getConversation()) return;
    const bool hasGrown = changed->change == Change::extended;
    if (!hasGrown) _hasTime.clear();
    readMessages();
    hasGrown ? reportGrowth() : reportChange();
}

const ChatMessage& ChatScrollAdapter::messageAt(std::size_t index) const {
    return _talk.getConversation().getMessages()[index];
}

double ChatScrollAdapter::getElementLength(std::size_t index) const {
    return heightOf(getElementKind(index));
}

std::string ChatScrollAdapter::getElementKind(std::size_t index) const {
    const ChatMessage& message = messageAt(index);
    const bool isOwn = message.userId == credentials().getUserId();
    const bool isLong = widthOf(message.text) > (isOwn ? _look.mostOwnLetters : _look.mostLetters);
    return (isOwn ? "your_message" : "friends_message") + (isLong ? ofThreeLines : "") +
           (_hasTime[index] ? withTime : "");
}

std::shared_ptr<UIElement> ChatScrollAdapter::createElement(const std::string& kind) {
    std::map<std::string, std::string> fonts;
    if (!_look.font.empty()) fonts = {{"FRIENDS_TEXT", _look.font}, {"YOUR_TEXT", _look.font}};
    const double spacing = unpacker().unpack(chatMethod, _look.lineSpacing);
    // The time stands above the message.
    return UIFactory().createUI(
        {.size = {0, heightOf(kind)},
         .offset = {_look.origin, MESSAGE_HEIGHT / 2},
         .method = chatMethod,
         .rig = rig({.file = _look.file,
                     .skin = kind,
                     .animations = {{"idle", "animation"}},
                     .fonts = std::move(fonts),
                     .lineSpacing = {{"FRIENDS_TEXT", spacing}, {"YOUR_TEXT", spacing}},
                     .offsets = {{"FRIENDS_TEXT", {_look.textShift, -10}}, {"YOUR_TEXT", {0, -10}}},
                     .textboxscale = {{"FRIENDS_TEXT", {3.2, 2}}, {"YOUR_TEXT", {1.6, 2}}}})});
}

void ChatScrollAdapter::fillElement(UIElement& element, std::size_t index) {
    Rig& bubble = static_cast<Rig&>(element);
    const ChatMessage& message = messageAt(index);
    const bool isFromOthers = message.userId != credentials().getUserId();
    const char* const tag = isFromOthers ? "FRIENDS_TEXT" : "YOUR_TEXT";
    if (SlotTextBox* box = bubble.getTextBox(tag)) box->setWordBreak(pelk::WordBreak::anywhere);
    bubble.setString(tag, message.text);
    if (_hasTime[index]) {
        const double age = gameClock().getTime() - message.time;
        bubble.setString("LAST_MESSAGE_TIME", longTime(std::max(age, _look.youngest)));
    }
}

void ChatScrollAdapter::postInsertion(std::size_t index, std::size_t /*place*/, UIElement& /*element*/) {
    if (index + 1 == getElementCount()) _talk.requestHistory();
}

}  // namespace vandrel
