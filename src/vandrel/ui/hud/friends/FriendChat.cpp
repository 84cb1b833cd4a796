#include "vandrel/ui/hud/friends/FriendChat.h"

#include "pelk/time/Timer.h"
#include "quarlo/base/Random.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/shaders/UIGrayscaleShader.h"
#include "quarlo/system/RenderService.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/localized.h"
#include "vandrel/game/base/reports.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/friends/Chats.h"
#include "vandrel/game/friends/askForParade.h"
#include "vandrel/game/online/notConnected.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/game/player/people/FriendMarks.h"
#include "vandrel/game/player/people/Profile.h"
#include "vandrel/game/player/people/maskedPicture.h"
#include "vandrel/ui/avatar/AvatarFigure.h"
#include "vandrel/ui/base/WindowController.h"
#include "vandrel/ui/base/notch.h"
#include "vandrel/ui/base/pressable.h"
#include "vandrel/ui/hud/friends/FriendsController.h"
#include "vandrel/ui/hud/friends/FriendsStrip.h"
#include "vandrel/ui/popups/Popup.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;

constexpr std::size_t offeredHints = 3;
constexpr pelk::Size hintSize{560, 150};

RigSettings panelWith(const std::string& name) {
    return {.file = "ui/friends/chat/chat_window.json",
            .strings = {{"FRIENDS_NAME", name},
                        {"NO_WORDS", ""},
                        {"GIFT", tr("CHAT_GIFT", "Gift")},
                        {"POKE", tr("CHAT_REQUEST_PARADE", "Request Parade")},
                        {"VISIT", tr("CHAT_VISIT", "Visit")}},
            .fonts = {{"TYPE_HERE", "chat"}},
            .lineSpacing = {{"TYPE_HERE", -33}},
            .highlighting = {pressable("poke", {"poke_icon"}), pressable("visit", {"visit_icon"})}};
}

/// Beside the chat: easy things to say.
UIDescription hintList() {
    // The strip's button to close it reaches above the strip.
    constexpr double strip = 320, margin = 24, chatWidth = 950;
    const pelk::Size window = renderService().getWindowSize();
    const pelk::Size hints =
        unpacker().unpack(chatMethod, pelk::Size{hintSize.width, hintSize.height * (offeredHints + 1)});
    const double lowest = window.height - unpacker().unpack("ui", strip) - hints.height;
    // Tablets have no room to spare beside the chat.
    const double beside = (window.width - unpacker().unpack(chatMethod, chatWidth)) / 2 - hints.width;
    const double free = std::clamp(beside, 0.0, unpacker().unpack(chatMethod, margin));
    return {.id = "convoHintsList",
            .position = {window.width - hints.width - notchDepth() - free,
                         std::min((window.height - hints.height) / 2, lowest)},
            .size = hints,
            .depth = 4000,
            .list = ListSettings{.orientation = Orientation::vertical}};
}

/// In front of the panels at the top of the screen, which don't react while the chat is open.
UIDescription veil() {
    UIDescription tint = screenTint();
    tint.depth = stripWindowDepth - 50;
    return tint;
}

UIDescription blurBehind() {
    constexpr double width = 700, lower = 200;
    const double height = renderService().getWindowSize().height - unpacker().unpack(chatMethod, lower);
    return blurredArea({Anchor::center, Anchor::top}, {unpacker().unpack(chatMethod, width), height});
}

std::shared_ptr<Rig> makeHint(const char* file, const char* tag, const LocalizedString& text,
                              std::vector<RigHighlight> buttons = {}) {
    return UIFactory().createUI<Rig>({.size = unpacker().unpack(chatMethod, hintSize),
                                      .offset = {hintSize.width / 2, hintSize.height / 2},
                                      .method = chatMethod,
                                      .rig = rig({.file = std::string("ui/friends/chat/") + file,
                                                  .animations = {{"idle", "animation"}},
                                                  .strings = {{tag, text}},
                                                  .highlighting = std::move(buttons)})});
}

void tellOfRequest(const LocalizedString& text, const Popup::Button& button) {
    Popup::open(
        {.title = tr("REQUEST_PARADE_SENT_TITLE", "Request Parade"), .text = text, .buttons = {button}});
}

FriendRecord recordOf(const std::string& friendId) {
    const FriendRecord* record = friendManager().getFriend(friendId);
    return record ? *record : FriendRecord();
}

}  // namespace

FriendChat::FriendChat(const std::string& friendId)
    : ChatWindow(chats(), {.name = "Chat Window Controller",
                           .partner = friendId,
                           .panel = panelWith(profileOf(recordOf(friendId)).name),
                           .messages = {.file = "ui/friends/chat/chat_text_box.json",
                                        .origin = 430,
                                        .font = "chat",
                                        .textShift = -15,
                                        .lineSpacing = -18,
                                        .onJoin =
                                            [](const ClubInvitation& invitation) {
                                                friendsController().getStrip().doors.joinClub(invitation);
                                            }},
                           .left = -430,
                           .top = 1250,
                           .width = 860,
                           .others = {hintList(), veil(), blurBehind()}}),
      _friendId(friendId) {
    addHints();
    onTap("poke", [this] { requestParade(); });
    onTap("visit", [this] { visit(); });
    events().addEventHandler(*this, {ChangedConversation::name});
}

FriendChat::~FriendChat() {
    // The chat with another friend may be open already.
    if (chats().getPartner() == _friendId) chats().close();
}

void FriendChat::show(std::shared_ptr<pelk::Layer> layer) {
    StripScreen::show(std::move(layer));
    chats().open(_friendId);
    showFriend();
    refreshRequest();
    events().fire(GameEvents::OPEN_CHAT);
}

void FriendChat::handleEvent(const Event& /*event*/) {
    // What was said before comes a moment after the chat has opened.
    constexpr double moment = 1;
    const auto isSilent = [] {
        return chats().getConversation().getMessages().empty() && chats().getUnsent().empty();
    };
    if (!isSilent()) return panel().setString("NO_WORDS", "");
    pelk::after(moment, _whileAlive([this, isSilent] {
                    if (!isSilent()) return;
                    panel().setString("NO_WORDS",
                                      format(tr("CHAT_NO_WORDS", "Not a word yet.\n${name} is all ears!"),
                                             {{"name", profileOf(recordOf(_friendId)).name}}));
                }));
}

void FriendChat::showFriend() {
    const FriendRecord record = recordOf(_friendId);
    const Profile profile = profileOf(record);
    if (!profile.picture.empty())
        panel().setAttachment("friends_avatar", "friends_avatar", maskedPicture(profile.picture));
    panel().setAttachment("your_avatar", "your_avatar", maskedPicture(moodPicture(profile.mood)));
    panel().setAttachment("avatar_thumbnail", "avatar_thumbnail",
                          std::shared_ptr<SlotGuest>(std::make_shared<AvatarFigure>(
                              record.avatar, AvatarFigure::Options{.scale = 0.7, .method = chatMethod})));
}

void FriendChat::addHints() {
    const auto list = view().getElementById("convoHintsList");
    list->addElement(makeHint("chat_convo_starter_title.json", "CONVO_STARTER_TITLE",
                              tr("CHAT_CONVO_HINTS", "Some easy convo-starters:")));
    std::vector<GameText> hints = tables().social.convoHints;
    randomSource().shuffle(hints);
    hints.resize(std::min(hints.size(), offeredHints));
    for (const GameText& hint : hints) {
        const auto item =
            makeHint("chat_convo_starter_item.json", "STARTER_MSG", localized(hint), {pressable("send")});
        item->onTap("send", [this, text = localized(hint)] {
            chats().say(text.get());
            reportAction("template_chat_message");
            view().getElementById("convoHintsList")->removeAll();
        });
        list->addElement(item);
    }
}

void FriendChat::requestParade() {
    if (!friendMarks().canRequestParade(_friendId)) {
        return tellOfRequest(tr("REQUEST_PARADE_TIMEOUT_DESC",
                                "You can request a parade from each player only every 30 minutes. Please "
                                "wait a bit to request again!"),
                             {.title = tr("REQUEST_PARADE_TIMEOUT_OK", "Got it"), .skin = Popup::Style::red});
    }
    if (showNotConnected()) return;
    askForParade(_friendId);
    refreshRequest();
    tellOfRequest(tr("REQUEST_PARADE_SENT_DESC", "Your request was successfully sent!"),
                  {.title = tr("REQUEST_PARADE_SENT_OK", "Alright!")});
}

void FriendChat::refreshRequest() {
    const auto look = friendMarks().canRequestParade(_friendId) ? nullptr : UIGrayscaleShader().getShader();
    for (const char* slot : {"poke", "poke_icon", "poke_additive"}) {
        if (SkeletonObject* skeleton = panel().getSkeleton()) skeleton->setSlotShader(slot, look);
    }
}

void FriendChat::visit() { friendsController().visit(_friendId); }

}  // namespace vandrel
