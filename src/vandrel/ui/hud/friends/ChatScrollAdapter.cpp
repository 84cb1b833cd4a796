#include "vandrel/ui/hud/friends/ChatScrollAdapter.h"

#include "pelk/time/Timer.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/localization/durations.h"
#include "quarlo/rig/SlotTextBox.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "quarlo/ui/elements/Rig.h"
#include "vandrel/game/Credentials.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/clubs/Clubs.h"
#include "vandrel/game/player/people/Memberships.h"
#include "vandrel/game/player/people/Profile.h"
#include "vandrel/game/player/people/faces.h"
#include "vandrel/game/player/people/maskedPicture.h"
#include "vandrel/ui/base/pressable.h"
#include "vandrel/ui/hud/friends/StripScreen.h"
#include "vandrel/ui/notifications/SpinnerNotification.h"

#include <algorithm>
#include <memory>
#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;
using Change = ChangedConversation::Change;

constexpr double messageHeight = 110, senderHeight = 40, timeHeight = 45, ticketHeight = 260;
/// After so many seconds of silence a message shows its time.
constexpr double pause = 300;
const std::string withTime = "_with_timestamp", unsent = "your_message_unsent", invitation = "invitation";

std::string nameOf(const std::string& userId) {
    const FriendRecord* record = clubs().getMember(userId);
    return profileOf(record ? *record : FriendRecord()).name;
}

}  // namespace

ChatScrollAdapter::ChatScrollAdapter(Talk& talk, Look look) : _talk(talk), _look(std::move(look)) {
    readMessages();
    events().addEventHandler(*this, {ChangedConversation::name, GameEvents::CLUB_DATA_RECEIVED,
                                     GameEvents::CLUB_IDS_RECEIVED, FACES_DRAWN});
}

void ChatScrollAdapter::readMessages() {
    _unsent.clear();
    for (const Talk::Unsent& one : _talk.getUnsent()) _unsent.insert(_unsent.begin(), one.text);
    const auto& messages = _talk.getConversation().getMessages();
    for (std::size_t i = _hasTime.size(); i < messages.size(); ++i) {
        _hasTime.push_back(i + 1 < messages.size() && messages[i].time - messages[i + 1].time >= pause);
        const bool invites =
            _look.onJoin && messages[i].invitation && messages[i].userId != credentials().getUserId();
        _isTicket.push_back(invites && _invitedTo.insert(messages[i].invitation->clubId).second);
    }
}

void ChatScrollAdapter::handleEvent(const Event& event) {
    const auto* changed = event.as<ChangedConversation>();
    if (!changed) return refreshElements();  // a name or a face has come, or a club is another one now
    if (&changed->conversation != &_talk.getConversation()) return;
    const bool hasGrown = changed->change == Change::extended;
    if (!hasGrown) {
        _hasTime.clear();
        _isTicket.clear();
        _invitedTo.clear();
    }
    readMessages();
    hasGrown ? reportGrowth() : reportChange();
}

const ChatMessage& ChatScrollAdapter::messageAt(std::size_t index) const {
    return _talk.getConversation().getMessages()[index - _unsent.size()];
}

ChatScrollAdapter::Height ChatScrollAdapter::heightOf(const std::string& kind) const {
    if (kind == invitation) return {ticketHeight};
    const bool hasSender = _look.showsSenders && kind.starts_with("friends");
    return {.message = messageHeight + (hasSender ? senderHeight : 0),
            .below = kind == unsent || kind.ends_with(withTime) ? timeHeight : 0};
}

double ChatScrollAdapter::getElementLength(std::size_t index) const {
    const auto [message, below] = heightOf(getElementKind(index));
    return unpacker().unpack(chatMethod, message + below);
}

std::string ChatScrollAdapter::getElementKind(std::size_t index) const {
    if (index < _unsent.size()) return unsent;
    const ChatMessage& message = messageAt(index);
    const bool isOwn = message.userId == credentials().getUserId();
    if (isTicket(index)) return invitation;
    return (isOwn ? "your_message" : "friends_message") + (hasTime(index) ? withTime : "");
}

std::shared_ptr<UIElement> ChatScrollAdapter::createElement(const std::string& kind) {
    const auto [message, below] = heightOf(kind);
    UIDescription element{.size = unpacker().unpack(chatMethod, pelk::Size{0, message + below}),
                          .offset = {_look.origin, message / 2 + below},
                          .method = chatMethod};
    if (kind == invitation) {
        element.rig = rig({.file = "ui/friends/chat/chat_invitation.json",
                           .animations = {{"idle", "animation"}},
                           .highlighting = {pressableArea("tear_off", {"join", "join_additive"})}});
        return UIFactory().createUI(element);
    }
    std::map<std::string, std::string> fonts;
    if (!_look.font.empty())
        fonts = {{"FRIENDS_TEXT", _look.font}, {"YOUR_TEXT", _look.font}, {"UNSENT_TEXT", _look.font}};
    const double spacing = unpacker().unpack(chatMethod, _look.lineSpacing);
    element.rig =
        rig({.file = _look.file,
             .skin = kind,
             .animations = {{"idle", "animation"}},
             .fonts = std::move(fonts),
             .lineSpacing = {{"FRIENDS_TEXT", spacing}, {"YOUR_TEXT", spacing}, {"UNSENT_TEXT", spacing}},
             .offsets = {{"FRIENDS_TEXT", {_look.textShift, -10}}, {"YOUR_TEXT", {0, -10}}},
             .textboxscale = {{"FRIENDS_TEXT", {3.2, 2}}, {"YOUR_TEXT", {1.6, 2}}},
             .highlighting = {{.tappable = {"send_again"}, .sound = {"click"}}}});
    return UIFactory().createUI(element);
}

void ChatScrollAdapter::fillElement(UIElement& element, std::size_t index) {
    Rig& bubble = static_cast<Rig&>(element);
    if (index < _unsent.size()) return fillUnsent(bubble, index);
    const ChatMessage& message = messageAt(index);
    if (isTicket(index)) return fillInvitation(bubble, *message.invitation);
    const bool isFromOthers = message.userId != credentials().getUserId();
    const char* const tag = isFromOthers ? "FRIENDS_TEXT" : "YOUR_TEXT";
    if (SlotTextBox* box = bubble.getTextBox(tag)) box->setWordBreak(pelk::WordBreak::anywhere);
    bubble.setString(tag, message.text);
    if (hasTime(index)) {
        const double age = gameClock().getTime() - message.time;
        bubble.setString("LAST_MESSAGE_TIME", longTime(std::max(age, 1.0)));
    }
    if (!_look.showsSenders || !isFromOthers) return;
    const FriendRecord* sender = clubs().getMember(message.userId);
    const Profile profile = profileOf(sender ? *sender : FriendRecord());
    bubble.setString("CLUBS_NAME", profile.name);
    bubble.setAttachment("avatar_image_temp_rounded", "mood_img", maskedPictureIfAny(profile.picture));
}

void ChatScrollAdapter::fillUnsent(Rig& bubble, std::size_t index) {
    if (SlotTextBox* box = bubble.getTextBox("UNSENT_TEXT")) box->setWordBreak(pelk::WordBreak::anywhere);
    bubble.setString("UNSENT_TEXT", _unsent[index]);
    bubble.setString("NOT_SENT", _talk.isOver() ? tr("CHAT_IS_OVER", "This club has ended.")
                                                : tr("CHAT_NOT_SENT", "Not sent yet."));
    bubble.setString("TRY_AGAIN", _talk.isOver() ? LocalizedString() : tr("CHAT_TRY_AGAIN", "Try again"));
    bubble.onTap("send_again", [this] { _talk.sendAgain(); });
}

void ChatScrollAdapter::fillInvitation(Rig& ticket, const ClubInvitation& invitation) {
    const Club* club = clubs().getClub(invitation.clubId);
    const bool isGone = clubs().isGone(invitation.clubId);
    if (!club && !isGone && _askedClubs.insert(invitation.clubId).second)
        clubs().request({invitation.clubId});
    const bool isMember = memberships().isInClub(invitation.clubId);
    ticket.setSkin(isGone || isMember ? "closed" : "open");
    ticket.setString("INVITED_BY", format(tr("CLUB_INVITATION_TICKET", "${name} invites you to"),
                                          {{"name", nameOf(*_talk.getPartner())}}));
    ticket.setString("CLUBS_NAME", club ? club->name : invitation.clubName);
    ticket.setString("MEMBER_COUNT", club ? membersOf(*club) : LocalizedString());
    ticket.setString("BTN_JOIN", tr("CLUB_INVITATION_JOIN", "Join"));
    ticket.setString("CLUB_STATE", isMember ? tr("CLUB_INVITATION_JOINED", "You are in!")
                                            : tr("CHAT_IS_OVER", "This club has ended."));
    ticket.onTap("tear_off", [this, invitation] { _look.onJoin(invitation); });
}

void ChatScrollAdapter::postInsertion(std::size_t index) {
    if (index + 1 != getElementCount()) return;
    _talk.requestHistory();
    // Most pages come so soon that a spinner would only flash.
    constexpr double unnoticed = 0.3;
    pelk::after(unnoticed, _whileAlive([this] {
                    if (!_talk.getConversation().isTurningPage()) return;
                    const auto spinner = std::make_shared<SpinnerNotification>();
                    spinner->turnWhile([&talk = _talk] { return talk.getConversation().isTurningPage(); });
                    spinner->queue();
                }));
}

}  // namespace vandrel
