#include "vandrel/ui/hud/clubs/ClubFriendsPopup.h"

#include "quarlo/events/Events.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/ui/UIFactory.h"
#include "quarlo/ui/elements/ListDataAdapter.h"
#include "quarlo/ui/elements/Scroll.h"
#include "vandrel/game/clubs/FriendsClub.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/game/player/people/maskedPicture.h"
#include "vandrel/ui/base/popupPlace.h"
#include "vandrel/ui/base/pressable.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;

constexpr pelk::Size listSize{1000, 350}, friendSize{560, 50};
constexpr double rowHeight = 95, friendOrigin = 220;
constexpr double listTop = 200;
constexpr std::size_t inRow = 2;

RigSettings friendsPanel(ClubStep::Of club) {
    const bool isNew = club == ClubStep::Of::newClub;
    return {
        .file = "ui/popups/popup_create_a_club_step_3.json",
        .skin = "checkbox_off",
        .strings = {{"POPUP_TITLE", isNew
                                        ? tr("POPUP_CREATE_CLUB_TITLE2_3", "Create Club")
                                        : tr("POPUP_INVITE_FRIENDS_CLUB_TITLE2_3", "Invite friends to club")},
                    {"STEP_3_3", isNew ? tr("POPUP_CREATE_CLUB_STEP3_3", "Step 3/3: Invite Friends")
                                       : tr("POPUP_INVITE_FRIENDS_STEP3_3", "Invite friends")},
                    {"BTN_NEXT", isNew ? tr("CLUB_CREATE_FRIENDS_POPUP_NEXT", "Next")
                                       : tr("CLUB_INVITE_FRIENDS_POPUP_NEXT", "Invite")},
                    {"BOTTOM_LEFT_TIP_LINE_1",
                     isNew ? tr("CLUB_CREATE_FRIENDS_TIP_LINE_1", "Invite your friends to")
                           : tr("CLUB_INVITE_FRIENDS_TIP_LINE_1", "Invite your friends to")},
                    {"BOTTOM_LEFT_TIP_LINE_2", isNew ? tr("CLUB_CREATE_FRIENDS_TIP_LINE_2", "your new club!")
                                                     : tr("CLUB_INVITE_FRIENDS_TIP_LINE_2", "your club!")},
                    {"SELECT_ALL", isNew ? tr("CLUB_CREATE_FRIENDS_SELECT_ALL", "Select all")
                                         : tr("CLUB_INVITE_FRIENDS_SELECT_ALL", "Select all")}},
        .highlighting = {pressable("checkbox")}};
}

UIDescription listLayout() {
    return {.id = "main_scroll",
            .position = popupPlace(-listSize.width / 2, listTop),
            .size = popupSize(listSize.width, listSize.height),
            .depth = 3000,
            .scroll = ScrollSettings{.orientation = Orientation::vertical}};
}

const char* boxOf(bool isTicked) { return isTicked ? "checkbox_on" : "checkbox_off"; }

}  // namespace

/// The list of friends, two in a row. There may be thousands.
class ClubFriendsPopup::Rows : public ListDataAdapter {
public:
    struct Candidate {
        Friend who;
        bool isTicked = false;

        /// Who isn't on the network is left out; the row then has room to spare.
        [[nodiscard]] const SocialInfo* facebook() const { return findFacebook(who.record.socialInfo); }
    };

    explicit Rows(std::function<void()> onChange) : _onChange(std::move(onChange)) {}

    std::vector<Candidate> candidates;

    void tickAll() {
        const bool isTicked = !areAllTicked();
        for (Candidate& one : candidates) one.isTicked = isTicked && one.facebook();
        refreshElements();
    }
    [[nodiscard]] bool areAllTicked() const {
        const auto isVisible = [](const Candidate& one) { return one.facebook() != nullptr; };
        return std::ranges::any_of(candidates, isVisible) &&
               std::ranges::all_of(candidates,
                                   [&](const Candidate& one) { return one.isTicked || !isVisible(one); });
    }

    [[nodiscard]] std::size_t getElementCount() const override {
        return (candidates.size() + inRow - 1) / inRow;
    }
    [[nodiscard]] double getElementLength(std::size_t /*index*/) const override {
        return popupSize(0, rowHeight).height;
    }

protected:
    std::shared_ptr<UIElement> createElement(const std::string& /*kind*/) override {
        const auto row = UIFactory().createUI({.size = popupSize(listSize.width, rowHeight)});
        for (std::size_t place = 0; place < inRow; ++place) {
            const double left = friendSize.width * static_cast<double>(place);
            row->addElement(UIFactory().createUI(
                {.size = popupSize(listSize.width, rowHeight),
                 .offset = {left + friendOrigin, rowHeight / 2},
                 .method = popupMethod,
                 .comesAndGoes = true,
                 .rig = rig({.file = "ui/popups/popup_create_a_club_step_3_friend_item.json",
                             .skin = boxOf(false),
                             .animations = {{"show", "appear"}, {"idle", "animation"}, {"hide", "fade"}},
                             .textboxscale = {{"USERNAME", {1.5, 1}}},
                             .highlighting = {{.tappable = {"friend"},
                                               .highlight = {"checkbox_additive"},
                                               .zoom = {"checkbox", "checkbox_additive"},
                                               .sound = {"click"}}}})}));
        }
        return row;
    }

    void fillElement(UIElement& element, std::size_t index) override {
        std::size_t number = index * inRow;
        const std::size_t end = std::min(number + inRow, candidates.size());
        for (const auto& place : element.getElements()) {
            while (number < end && !candidates[number].facebook()) ++number;
            const bool isTaken = number < end;
            place->getTransformation().setVisible(isTaken);
            place->setTouchable(isTaken);
            if (isTaken) fill(static_cast<Rig&>(*place), number, *candidates[number].facebook());
            ++number;
        }
    }

private:
    void fill(Rig& item, std::size_t number, const SocialInfo& facebook) {
        item.setString("USERNAME", facebook.uname.value_or(""));
        item.setSkin(boxOf(candidates[number].isTicked));
        item.setAttachment("avatar_icon", "ui/main_screen/user/avatar_icon",
                           maskedFaceIfAny(facebook.image.value_or("")));
        item.onTap("friend", [this, number] {
            if (number >= candidates.size()) return;
            candidates[number].isTicked = !candidates[number].isTicked;
            refreshElements();
            _onChange();
        });
    }

    std::function<void()> _onChange;
};

ClubFriendsPopup::ClubFriendsPopup(const std::string& clubId)
    : ClubStep({.name = "Club Friends Popup",
                .panel = friendsPanel(clubId.empty() ? Of::newClub : Of::ownClub),
                .next = "next",
                .others = {listLayout()}}),
      _clubId(clubId),
      _rows(std::make_shared<Rows>([this] { refreshAll(); })) {
    view().getElementById<Scroll>("main_scroll")->setAdapter(_rows);
    onTap("checkbox", [this] { tickAll(); });
    events().addEventHandler(*this, {FriendManager::FRIENDS_REFRESH});
    friendManager().refreshFriends();
}

void ClubFriendsPopup::handleEvent(const Event& /*event*/) {
    events().removeEventHandler(*this);
    for (const auto& [userId, record] : friendManager().getOwnFriends()) {
        if (_clubId.empty() || !clubs().isFriendInClub(userId, _clubId))
            _rows->candidates.push_back({.who = {userId, record}});
    }
    _rows->reportChange();
}

void ClubFriendsPopup::tickAll() {
    _rows->tickAll();
    refreshAll();
}

void ClubFriendsPopup::refreshAll() { panel().setSkin(boxOf(_rows->areAllTicked())); }

std::vector<ClubFriendsPopup::Friend> ClubFriendsPopup::getSelectedFriends() const {
    std::vector<Friend> selected;
    for (const Rows::Candidate& one : _rows->candidates) {
        if (one.isTicked) selected.push_back(one.who);
    }
    return selected;
}

}  // namespace vandrel
