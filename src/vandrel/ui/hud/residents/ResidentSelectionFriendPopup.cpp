#include "vandrel/ui/hud/residents/ResidentSelectionFriendPopup.h"

#include "quarlo/base/Random.h"
#include "quarlo/localization/Localization.h"
#include "quarlo/ui/elements/ListDataAdapter.h"
#include "quarlo/ui/elements/Scroll.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/ui/base/SoundInView.h"

#include <functional>
#include <utility>

namespace vandrel {
namespace {

using quarlo::tr, quarlo::UIElement;

/// Of hundreds of friends only those in view have a card.
class FriendCards : public quarlo::ListDataAdapter {
public:
    using MakeCard = std::function<std::shared_ptr<UIElement>(const Candidate&)>;
    FriendCards(std::vector<Candidate> friends, double cardWidth, MakeCard makeCard)
        : _friends(std::move(friends)), _makeCard(std::move(makeCard)) {
        count = _friends.size();
        width = cardWidth;
    }

protected:
    [[nodiscard]] std::string getElementKind(std::size_t index) const override {
        return std::to_string(index);
    }
    std::shared_ptr<UIElement> createElement(const std::string& index) override {
        return _makeCard(_friends[std::stoul(index)]);
    }

private:
    std::vector<Candidate> _friends;
    MakeCard _makeCard;
};

}  // namespace

ResidentSelectionFriendPopup::ResidentSelectionFriendPopup(std::vector<std::string> userIds)
    : ResidentPicker(
          {.name = "Resident Selection Friend Popup",
           .backdrop = Backdrop::plain,
           .openSound = "",
           .closeSound = "",
           .children = {popupPanel({.file = "ui/popups/popup_upgrade.json",
                                    .animations = {{"hide", "fade"}},
                                    .strings = {{"POPUP_TITLE",
                                                 tr("RESIDENT_SELECTION_FRIENDS_TITLE", "Pick friends!")},
                                                {"POPUP_UPGRADE_DESCRIPTION",
                                                 tr("UPGRADE_SELECTION_FRIENDS_DESCRIPTION",
                                                    "Pick one of your friends to live in this residence")},
                                                {"POPUP_UPGRADE_TOLVL", ""}},
                                    .highlighting = {{.tappable = {"cancel"},
                                                      .highlight = {"cancel_additive"},
                                                      .zoom = {"cancel_icon"},
                                                      .sound = {"click"}}}}),
                        rowLayout({-600, 195}, 1200)}}) {
    view().addElement(std::make_shared<SoundInView>());
    quarlo::randomSource().shuffle(userIds);
    std::vector<Candidate> friends;
    for (const std::string& userId : userIds) {
        if (const FriendRecord* record = friendManager().getFriend(userId))
            friends.push_back({userId, *record});
    }
    view()
        .getElementById<quarlo::Scroll>("scroller")
        ->setAdapter(std::make_shared<FriendCards>(std::move(friends), cardWidth(),
                                                   [this](const Candidate& one) { return makeCard(one); }));
}

}  // namespace vandrel
