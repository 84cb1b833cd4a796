#include "vandrel/ui/hud/friends/FriendChat.h"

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
#include "vandrel/ui/popups/Popup.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;

constexpr std::size_t offeredHints = 3;
constexpr pelk::Size hintSize{600, 130}, hintListSize{150, 400};

RigSettings panelWith(const std::string& name) {
    return {.file = "ui/friends/chat/chat_window.json",
            .strings = {{"FRIENDS_NAME", name},
                        {"GIFT", tr("CHAT_GIFT", "Gift")},
                        {"POKE", tr("CHAT_REQUEST_PARADE", "Request Parade")},
                        {"VISIT", tr("CHAT_VISIT", "Visit")}},
            .fonts = {{"TYPE_HERE", "chat"}},
            .lineSpacing = {{"TYPE_HERE", -27}},
            .highlighting = {pressable("cancel", {"ui/buttons/icon_close"}), pressable("poke", {"poke_icon"}),
                             pressable("visit", {"visit_icon"})}};
}

/// At the right edge: easy things to say.
UIDescription hintList() {
    const pelk::Size window = renderService().getWindowSize();
    const pelk::Size list = unpacker().unpack(chatMethod, hintListSize);
    // The title and the hints are higher than their list. In its middle they would reach down to the strip's
    // button on wide phones.
    const double height = unpacker().unpack(chatMethod, (1 + offeredHints) * hintSize.height);
    return {.id = "convoHintsList",
            .position = {window.width - list.width - notchDepth(), (window.height - height) / 2},
            .size = list,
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
    return UIFactory().createUI<Rig>(
        {.size = unpacker().unpack(chatMethod, hintSize),
         // They are wider than their list, and end where it ends.
         .offset = {hintListSize.width - hintSize.width / 2, hintSize.height / 2},
         .method = chatMethod,
         .rig = rig({.file = std::string("ui/friends/chat/") + file,
                     .animations = {{"idle", "animation"}},
                     .strings = {{tag, text}},
                     .highlighting = std::move(buttons),
                     .propagateTouch = false})});
}

std::shared_ptr<ChatScrollAdapter> makeMessages() {
    return std::make_shared<ChatScrollAdapter>(
        chats(), ChatScrollAdapter::Look{.file = "ui/friends/chat/chat_text_box.json",
                                         .origin = 340,
                                         .font = "chat",
                                         .textShift = -15,
                                         .lineSpacing = -18,
                                         .youngest = 1,
                                         .mostLetters = 50,
                                         .mostOwnLetters = 50});
}

FriendRecord recordOf(const std::string& friendId) {
    const FriendRecord* record = friendManager().getFriend(friendId);
    return record ? *record : FriendRecord();
}

}  // namespace

FriendChat::FriendChat(const std::string& friendId)
    : ChatWindow(chats(), {.name = "Chat Window Controller",
                           .panel = panelWith(profileOf(recordOf(friendId)).name),
                           .messages = makeMessages(),
                           .left = -340,
                           .top = 1250,
                           .width = 685,
                           .others = {hintList(), veil(), blurBehind()}}),
      _friendId(friendId) {
    addHints();
    onTap("poke", [this] { requestParade(); });
    onTap("visit", [this] { visit(); });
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

void FriendChat::noteSaid() { sendByConfig("chat_message"); }

void FriendChat::showFriend() {
    const FriendRecord record = recordOf(_friendId);
    const Profile profile = profileOf(record);
    if (!profile.picture.empty())
        panel().setAttachment("friends_avatar", "friends_avatar", maskedFace(profile.picture));
    if (!profile.mood.empty())
        panel().setAttachment("your_avatar", "your_avatar", maskedPicture(moodPicture(profile.mood)));
    renderOnSlot(panel(), "avatar_thumbnail", "avatar_thumbnail", record.avatar,
                 {.scale = 0.7, .method = chatMethod, .animation = "idle_02"});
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
            if (!chats().say(text.get())) return;
            sendByConfig("template_chat_message");
            view().getElementById("convoHintsList")->removeAll();
        });
        list->addElement(item);
    }
}

void FriendChat::requestParade() {
    if (!friendMarks().canRequestParade(_friendId)) {
        Popup::open(
            {.title = tr("REQUEST_PARADE_TIMEOUT_TITLE", "Request Parade"),
             .text = tr("REQUEST_PARADE_TIMEOUT_DESC",
                        "You can request a parade from each player only every 30 minutes. Please "
                        "wait a bit to request again!"),
             .buttons = {{.title = tr("REQUEST_PARADE_TIMEOUT_OK", "Got it"), .skin = Popup::Style::red}}});
        return;
    }
    if (showNotConnectedPopup()) return;
    askForParade(_friendId);
    refreshRequest();
    Popup::open({.title = tr("REQUEST_PARADE_SENT_TITLE", "Request Parade"),
                 .text = tr("REQUEST_PARADE_SENT_DESC", "Your request was successfully sent!"),
                 .buttons = {{.title = tr("REQUEST_PARADE_SENT_OK", "Alright!")}}});
}

void FriendChat::refreshRequest() {
    const auto look = friendMarks().canRequestParade(_friendId) ? nullptr : uiGrayscaleShader().getShader();
    for (const char* slot : {"poke", "poke_icon", "poke_additive", "POKE"}) {
        if (SkeletonObject* skeleton = panel().getSkeleton()) skeleton->setShader(slot, look);
    }
}

void FriendChat::visit() { friendsController().visit(_friendId); }

}  // namespace vandrel
