#include "vandrel/ui/hud/clubs/ClubFriendsPopup.h"

#include "quarlo/events/Events.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/ui/UIFactory.h"
#include "quarlo/ui/elements/ListDataAdapter.h"
#include "quarlo/ui/elements/Scroll.h"
#include "vandrel/game/clubs/Clubs.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/game/player/people/Profile.h"
#include "vandrel/game/player/people/faces.h"
#include "vandrel/game/player/people/maskedPicture.h"
#include "vandrel/ui/base/popupPlace.h"
#include "vandrel/ui/base/pressable.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;

constexpr pelk::Size listSize{1110, 350};
constexpr double rowHeight = 95, friendWidth = 524;
constexpr double listTop = 200;
constexpr std::size_t inRow = 2;

RigSettings panelFor(ClubStep::Of club) {
    const bool isNew = club == ClubStep::Of::newClub;
    return {.file = "ui/popups/popup_create_a_club_step_3.json",
            .skin = "checkbox_off",
            .strings =
                {{"POPUP_TITLE", isNew ? tr("POPUP_CREATE_CLUB_TITLE2_3", "Create Club")
                                       : tr("POPUP_INVITE_FRIENDS_CLUB_TITLE2_3", "Invite friends to club")},
                 {"STEP_3_3", isNew ? tr("POPUP_CREATE_CLUB_STEP3_3", "Step 3/3: Invite Friends")
                                    : tr("POPUP_INVITE_FRIENDS_STEP3_3", "Invite friends")},
                 {"BTN_NEXT", isNew ? tr("CLUB_CREATE_FRIENDS_POPUP_NEXT", "Next")
                                    : tr("CLUB_INVITE_FRIENDS_POPUP_NEXT", "Invite")},
                 {"BOTTOM_LEFT_TIP_LINE_1", tr("CLUB_CREATE_FRIENDS_TIP_LINE_1", "Invite your friends to")},
                 {"BOTTOM_LEFT_TIP_LINE_2", isNew ? tr("CLUB_CREATE_FRIENDS_TIP_LINE_2", "your new club!")
                                                  : tr("CLUB_INVITE_FRIENDS_TIP_LINE_2", "your club!")},
                 {"SELECT_ALL", tr("CLUB_CREATE_FRIENDS_SELECT_ALL", "Select all")}},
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
class ClubFriendsPopup::Rows : public ListDataAdapter, public EventHandler {
public:
    struct Candidate {
        std::string id;
        Profile profile;
        bool isTicked = false;
    };

    explicit Rows(std::function<void()> onChange) : _onChange(std::move(onChange)) {
        events().addEventHandler(*this, {FACES_DRAWN});
    }

    std::vector<Candidate> candidates;

    [[nodiscard]] std::size_t getElementCount() const override {
        return (candidates.size() + inRow - 1) / inRow;
    }
    [[nodiscard]] double getElementLength(std::size_t /*index*/) const override {
        return popupSize(0, rowHeight).height;
    }

    void handleEvent(const Event& /*event*/) override {
        for (Candidate& one : candidates) {
            if (const FriendRecord* record = friendManager().getFriend(one.id))
                one.profile = profileOf(*record);
        }
        refreshElements();
    }

protected:
    std::shared_ptr<UIElement> createElement(const std::string& /*kind*/) override {
        const auto row = UIFactory().createUI({.size = popupSize(listSize.width, rowHeight)});
        for (std::size_t place = 0; place < inRow; ++place) {
            const double middle = listSize.width / 2 + friendWidth * (static_cast<double>(place) - 0.5);
            row->addElement(UIFactory().createUI(
                {.size = popupSize(listSize.width, rowHeight),
                 .offset = {middle, rowHeight / 2},
                 .method = popupMethod,
                 .rig = rig({.file = "ui/popups/popup_create_a_club_step_3_friend_item.json",
                             .skin = boxOf(false),
                             .animations = {{"idle", "animation"}},
                             .textboxscale = {{"USERNAME", {1.5, 1}}},
                             .highlighting = {{.tappable = {"friend", "checkbox"}, .sound = {"click"}}}})}));
        }
        return row;
    }

    void fillElement(UIElement& element, std::size_t index) override {
        for (std::size_t place = 0; place < inRow; ++place) {
            Rig& item = static_cast<Rig&>(*element.getElements()[place]);
            const std::size_t number = index * inRow + place;
            item.getTransformation().setVisible(number < candidates.size());
            if (number < candidates.size()) fill(item, number);
        }
    }

private:
    void fill(Rig& item, std::size_t number) {
        const Candidate& shown = candidates[number];
        item.setString("USERNAME", shown.profile.name);
        item.setSkin(boxOf(shown.isTicked));
        item.setAttachment("avatar_icon", "ui/main_screen/user/avatar_icon",
                           maskedPictureIfAny(shown.profile.picture));
        for (const char* slot : {"friend", "checkbox"}) {
            item.onTap(slot, [this, number] {
                if (number >= candidates.size()) return;
                candidates[number].isTicked = !candidates[number].isTicked;
                refreshElements();
                _onChange();
            });
        }
    }

    std::function<void()> _onChange;
};

ClubFriendsPopup::ClubFriendsPopup(const std::string& clubId)
    : ClubStep({.name = "Club Friends Popup",
                .panel = panelFor(clubId.empty() ? Of::newClub : Of::ownClub),
                .next = "next",
                .others = {listLayout()}}),
      _rows(std::make_shared<Rows>([this] { refreshAll(); })) {
    const auto& friendsClubs = clubs().getFriendsClubs();
    for (const auto& [friendId, record] : friendManager().getOwnFriends()) {
        const auto found = friendsClubs.find(friendId);
        const bool isMember =
            found != friendsClubs.end() && std::ranges::find(found->second, clubId) != found->second.end();
        if (!isMember) _rows->candidates.push_back({.id = friendId, .profile = profileOf(record)});
    }
    std::ranges::stable_sort(
        _rows->candidates, {}, [](const Rows::Candidate& one) -> const auto& { return one.profile.name; });
    view().getElementById<Scroll>("main_scroll")->setAdapter(_rows);
    onTap("checkbox", [this] { tickAll(); });
}

void ClubFriendsPopup::tickAll() {
    const bool areAllTicked = std::ranges::all_of(_rows->candidates, &Rows::Candidate::isTicked);
    for (Rows::Candidate& one : _rows->candidates) one.isTicked = !areAllTicked;
    _rows->refreshElements();
    refreshAll();
}

void ClubFriendsPopup::refreshAll() {
    const auto& all = _rows->candidates;
    panel().setSkin(boxOf(!all.empty() && std::ranges::all_of(all, &Rows::Candidate::isTicked)));
}

std::vector<std::string> ClubFriendsPopup::getSelectedFriends() const {
    std::vector<std::string> ids;
    for (const Rows::Candidate& one : _rows->candidates) {
        if (one.isTicked) ids.push_back(one.id);
    }
    return ids;
}

}  // namespace vandrel
