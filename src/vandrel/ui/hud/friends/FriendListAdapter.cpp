#include "vandrel/ui/hud/friends/FriendListAdapter.h"

#include "pelk/base/contains.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "quarlo/ui/elements/Rig.h"
#include "vandrel/game/player/people/maskedPicture.h"
#include "vandrel/ui/hud/friends/StripScreen.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;
using Item = FriendListAdapter::Item;
using Kind = Item::Kind;

constexpr double middle = 118;
constexpr const char* divider = "divider";

double widthOf(Kind kind) {
    switch (kind) {
        case Kind::divider:
            return 18;
        case Kind::club:
            return 150;
        default:
            return 160;
    }
}

UIDescription dividerLine() {
    constexpr pelk::Size line{12, 167};
    return {.id = divider,
            .size = unpacker().unpack("ui", pelk::Size{widthOf(Kind::divider), stripHeight}),
            .children = {{.position = {0, unpacker().unpack("ui", stripHeight - middle - line.height / 2)},
                          .size = unpacker().unpack("ui", line),
                          .image = ImageSettings{.texture = "ui/friends/clubs/clubs_divider.png"}}}};
}

UIDescription itemOf(double width) {
    return {.size = unpacker().unpack("ui", pelk::Size{width, stripHeight}),
            .offset = {width / 2, middle},
            .method = "ui",
            .rig = rig({.file = "ui/friends/chat/chat_friend_list_item.json",
                        .skin = "default",
                        .highlighting = {
                            {.tappable = {"user_mood_bg"}, .zoom = {"avatar_icon"}, .sound = {"click"}}}})};
}

}  // namespace

void FriendListAdapter::setItems(std::vector<Item> items) {
    const bool isSameRow = items == _items;
    _items = std::move(items);
    isSameRow ? refreshElements() : reportChange();
}

void FriendListAdapter::insert(Item item, std::size_t place) {
    _items.insert(_items.begin() + static_cast<std::ptrdiff_t>(std::min(place, _items.size())),
                  std::move(item));
    reportChange();
}

void FriendListAdapter::remove(const std::string& id) {
    if (std::erase_if(_items, [&](const Item& item) { return item.id == id; }) > 0) reportChange();
}

bool FriendListAdapter::contains(const std::string& id) const {
    return pelk::contains(_items, id, &Item::id);
}

void FriendListAdapter::markUnread(const std::string& friendId) {
    const auto found = std::ranges::find(_items, friendId, &Item::id);
    if (found == _items.end()) return;
    found->hasNews = true;
    refreshElements();
}

void FriendListAdapter::setOpen(const std::string& id) {
    if (_open == id) return;
    _open = id;
    const auto found = std::ranges::find(_items, id, &Item::id);
    const bool isFace = found != _items.end() && found->kind == Kind::face;
    if (isFace) found->hasNews = false;
    refreshElements();
    if (!isFace) return;
    if (const auto face = findElement(static_cast<std::size_t>(found - _items.begin())))
        static_cast<Rig&>(*face).switchAnimation("jump", Playing::once, {}, "jump_idle");
}

double FriendListAdapter::getElementLength(std::size_t index) const {
    return unpacker().unpack("ui", widthOf(_items[index].kind));
}

std::string FriendListAdapter::getElementKind(std::size_t index) const {
    const Kind kind = _items[index].kind;
    return kind == Kind::divider ? divider : kind == Kind::club ? "club" : "item";
}

std::shared_ptr<UIElement> FriendListAdapter::createElement(const std::string& kind) {
    if (kind == divider) return UIFactory().createUI(dividerLine());
    const auto item = UIFactory().createUI<Rig>(itemOf(widthOf(kind == "club" ? Kind::club : Kind::face)));
    item->onTap("user_mood_bg", [this, shown = std::weak_ptr(item)] {
        const auto tapped = shown.lock();
        const auto found = std::ranges::find(_items, tapped ? tapped->getId() : "", &Item::id);
        if (found == _items.end()) return;
        // The answer may change the items.
        const Item chosen = *found;
        _onTap(chosen.id, chosen.kind);
    });
    return item;
}

void FriendListAdapter::fillElement(UIElement& element, std::size_t index) {
    const Item& item = _items[index];
    if (item.kind == Kind::divider) return;
    Rig& rig = static_cast<Rig&>(element);
    rig.setId(item.id);
    rig.setString("ADD_FRIEND", item.text);
    rig.setString("CLUB_ABBREVIATION", item.letters);
    rig.setAttachment("avatar_icon", "ui/main_screen/user/avatar_icon", maskedFaceIfAny(item.picture));
    rig.switchAnimation(lookOf(item), Playing::inLoop);
}

std::string FriendListAdapter::lookOf(const Item& item) const {
    if (item.kind == Kind::button) return "add_friend";
    if (item.kind == Kind::club) return "club_idle";
    if (item.id == _open) return "jump_idle";
    return item.hasNews ? "idle_new_messages" : "idle";
}

}  // namespace vandrel
