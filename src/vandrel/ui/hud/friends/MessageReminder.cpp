#include "vandrel/ui/hud/friends/MessageReminder.h"

#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/base/localized.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/base/whenTownIsFree.h"
#include "vandrel/game/friends/Chats.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendMarks.h"

namespace vandrel {

MessageReminder::MessageReminder() {
    _server.on(ServerEvents::LOGGEDIN, [this](const pelk::Json&) { _hasReminded = false; });
    quarlo::events().addEventHandler(*this, {FoundUnreadChats::name});
    gameLoops().addFastUIObject(*this);
}

void MessageReminder::handleEvent(const quarlo::Event& /*event*/) {
    whenTownIsFree(_whileAlive([this] { remind(); }));
}

bool MessageReminder::isDue() {
    const double silence = gameClock().getTime() - friendMarks().getLastChatTimestamp();
    return chats().hasFriendWritten() && silence >= tables().misc.newMessagesDisplayAfterTime;
}

void MessageReminder::remind() {
    const bool hasButton = hasTrigger(PermanentTriggers::SHOW_FRIENDS_BTN);
    if (_hasReminded || !hasButton || !isDue()) return;
    _hasReminded = true;
    _helper->show("ftue_button_popup",
                  {.consequentText = {localized(tables().social.newMessages)}, .closePopupOnTextOver = true});
}

void MessageReminder::update(double /*seconds*/) {
    if (!_helper->isElementVisible()) return;
    if (!isDue()) return _helper->hide();
    isTownFree() ? _helper->unHide() : _helper->hide(HelperLady::OnlyHide::yes);
}

}  // namespace vandrel
