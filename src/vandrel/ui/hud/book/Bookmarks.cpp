#include "vandrel/ui/hud/book/Bookmarks.h"

#include "pelk/base/contains.h"
#include "quarlo/achievements/AchievementService.h"
#include "quarlo/rig/SlotTextBox.h"
#include "quarlo/ui/UIFactory.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/Book.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/game/player/people/Profile.h"
#include "vandrel/game/player/people/maskedPicture.h"
#include "vandrel/ui/hud/book/bookSize.h"
#include "vandrel/ui/hud/book/leaderboard.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;
using enum Anchor;

constexpr std::size_t longestBookmark = 15;
/// The further a friend is ahead or behind, the further the mark sticks out, up to so many chapters.
constexpr int MAX_BOOKMARK_OFFSET = 23;

// Places in units of the magazine, from its middle. On the right the button for the next page has its place.
// There the marks stand closer, so that the last one ends above "Start!".
constexpr double edge = 1050, leftTop = 526, leftStep = 150, rightTop = 587, rightStep = 130;
constexpr std::size_t beforeButton = 2;
constexpr double buttonPlaces = 2.3;

}  // namespace

void Bookmarks::show(int chapter) {
    release();
    if (!getBook().hasFinishedFTUELevels() ||
        !achievementService().isQuestCompleted(tables().quests.highscoresEnabledId)) {
        return;
    }
    std::vector<Friend> behind, ahead;
    for (const auto& [user, record] : friendManager().getFriends()) {
        if (record.level > 0) (record.level < chapter ? behind : ahead).push_back({user, record.level});
    }
    fill(Side::left, _left, behind, chapter);
    fill(Side::right, _right, ahead, chapter);
}

void Bookmarks::fill(Side side, std::vector<Mark>& marks, const std::vector<Friend>& friends, int chapter) {
    for (Mark& mark : marks) {
        if (!mark.rig || pelk::contains(friends, mark.user, &Friend::user)) continue;
        _view->removeElement(mark.rig);
        mark = {};
    }
    for (const Friend& shown : friends) {
        auto mark = std::ranges::find(marks, shown.user, &Mark::user);
        if (mark == marks.end()) {
            mark = std::ranges::find(marks, nullptr, &Mark::rig);
            if (mark == marks.end()) continue;  // those behind may have theirs already
            *mark = {shown.user, makeMark(side, shown.user)};
            _view->addElement(mark->rig);
        }
        // The friend may have got on since the magazine was opened.
        mark->rig->setString("PAGE", shown.level);
        const auto slot = static_cast<std::size_t>(mark - marks.begin());
        const bool isRight = side == Side::right;
        const double place = static_cast<double>(slot) + (isRight && slot >= beforeButton ? buttonPlaces : 0);
        const double shift = std::clamp(shown.level - chapter, -MAX_BOOKMARK_OFFSET, MAX_BOOKMARK_OFFSET);
        const pelk::Size screen = renderService().getWindowSize();
        mark->rig->setPosition(
            {screen.width / 2 + bookPixels((isRight ? edge : -edge) + shift),
             screen.height / 2 - bookPixels((isRight ? rightTop : leftTop) -
                                            (isRight ? rightStep : leftStep) * (0.5 + place))});
    }
}

std::shared_ptr<Rig> Bookmarks::makeMark(Side side, const std::string& user) {
    const FriendRecord* record = friendManager().getFriend(user);
    const Profile profile = profileOf(record ? *record : FriendRecord{});
    const std::string ending = side == Side::left ? "_left" : "_right";
    const auto mark = UIFactory().createUI<Rig>(
        {.id = "bookmark" + ending,
         .depth = 500000,
         .method = UI_METHOD,
         .rig = rig({.file = "ui/magazine/magazine_other_player.json",
                     .scale = bookScale(),
                     .animations = {{"show", "appear" + ending}, {"idle", "idle" + ending}},
                     .strings = {{"NAME", shortName(profile.name, longestBookmark)}, {"PAGE", profile.level}},
                     .textboxscale = {{"NAME", {1.2, 1}}}})});
    mark->initDefaultShow();
    mark->setAttachment("avatar", "general/empty",
                        profile.picture.empty() ? SlotPicture(FriendManager::getDefaultAvatar())
                                                : maskedFace(profile.picture));
    if (side == Side::right) {
        // Text boxes come with the skeleton.
        mark->addStateCallback(Rig::StateType::show, [mark = mark.get()](SkeletonObject&) {
            if (SlotTextBox* name = mark->getTextBox("NAME"))
                name->setAlignment(pelk::HAlign::right, name->getVerticalAlignment());
        });
    }
    const std::weak_ptr<Rig> touched = mark;
    mark->addTouchCallback("bookmark_click", Touch::Type::down,
                           [this, touched, side](const auto&, UIElement*) {
                               if (const auto opened = touched.lock()) open(opened, side);
                               return true;
                           });
    return mark;
}

void Bookmarks::open(const std::shared_ptr<Rig>& mark, Side side) {
    release();
    _opened = mark;
    _openedSide = side;
    mark->switchAnimation(side == Side::left ? "name_appear_left" : "name_appear_right", Playing::once, {},
                          "name_idle");
}

void Bookmarks::release() {
    const auto mark = std::exchange(_opened, nullptr);
    if (!mark) return;
    const std::string ending = _openedSide == Side::left ? "_left" : "_right";
    mark->switchAnimation("name_disappear" + ending, Playing::once, {}, "idle");
}

}  // namespace vandrel
