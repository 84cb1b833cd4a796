#pragma once

#include "pelk/Platform.h"
#include "quarlo/events/Events.h"
#include "quarlo/map/Cell.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/Message.h"

#include <functional>
#include <memory>

namespace vandrel {

class Structure;

using Then = std::function<void()>;
template <class Subject>
using Ask = std::function<void(const Subject&, Then then)>;

// What happens while there is no screen: an offer is left, a message is read.
inline constexpr auto leaveIt = [](const auto&, const Then&) {};
inline constexpr auto goOn = [](const auto&, Then then) { pelk::performAfterDelay(0, std::move(then)); };

/// The newest chapter's mission is won.
struct LevelUp {
    int level = 1;  ///< the new one
};
/// The mission of an older chapter is won again, which brings no level.
struct MissionWonAgain {
    int chapter = 1;
    double score = 0;
};

/// What a run of the parade brought.
struct ParadeResult;
/// Two copies of the city, of which the player keeps one.
struct CityChoice;

/// Tells that a form is over which had nothing to ask. In the next frame: a quest that begins with the city
/// hears nothing before.
inline void skipForm(const char* event) {
    pelk::performAfterDelay(0, [event] { quarlo::events().fire(event); });
}

/// Turns in the middle of the screen while an answer is awaited, for a few seconds at most.
struct Spinner {
    std::function<void()> show = [] {};
    std::function<void()> hide = [] {};
};

/// What the game asks the player. No answer comes inside the call.
struct Screens {
    // When coins or a builder are missing; `withCoins` and `withBuilder` ask.
    /// then: the price can be paid. `onEnterShop`: the player goes to the shop for gems.
    std::function<void(double price, Then then, Then onEnterShop)> offerCoins = [](double, const Then&,
                                                                                   const Then&) {};
    /// The construction that ends soonest; then: a builder is free.
    Ask<quarlo::Cell> offerBuilder = leaveIt;
    // Player and parade
    Ask<LevelUp> showLevelUp = goOn;
    Ask<MissionWonAgain> showMissionWonAgain = goOn;
    Ask<ParadeResult> showParadeResult = goOn;
    // Online
    Ask<int> showDailyReward = goOn;    ///< the day; then: claimed
    Ask<CityChoice> chooseCity = goOn;  ///< brings what "Use Server" does; then: this device's city stays
    // Forms. Each fires its event when it is over, whether or not the player has filled it in.
    std::function<void()> askToConnectSocial = [] { skipForm(GameEvents::CONNECTED_TO_SOCIAL); };
    std::function<void()> gatherInterests = [] { skipForm(GameEvents::INTERESTS_GATHERED); };
    /// Offers somebody who could live there.
    std::function<void(const std::shared_ptr<Structure>&)> selectResident = [](const auto&) {};
    // Anyone. The buttons bring their own actions.
    std::function<void(const Message&)> showMessage = [](const Message&) {};
    Spinner spinner;
    std::function<void()> hideBook = [] {};
    /// Opens the quests while the reward for the chat square lies there; else false.
    std::function<bool()> offerChatSquareReward = [] { return false; };
};
[[nodiscard]] Screens& screens();

}  // namespace vandrel
