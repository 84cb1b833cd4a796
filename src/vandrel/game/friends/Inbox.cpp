#include "vandrel/game/friends/Inbox.h"

#include "pelk/base/contains.h"
#include "quarlo/log/Logger.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/online/GameClient.h"
#include "vandrel/game/online/ServerEvents.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/game/player/people/FriendMarks.h"
#include "vandrel/game/save/CityLoader.h"
#include "vandrel/game/save/SyncController.h"

#include <algorithm>
#include <set>

namespace vandrel {
namespace {

using pelk::Json;

constinit const quarlo::Logger inboxLog(Inbox::kClassName);

/// Notes that are handed out and wait for the player; the rest stays on the server meanwhile.
constexpr std::ptrdiff_t mostAtOnce = 20;
constexpr std::size_t mostMarks = 50;
/// Marks lie in the save, and anybody may have written them.
constexpr std::size_t longestMark = 100;

}  // namespace

void setMark(Json& content, const std::string& mark) {
    // A parade's gift is a list of houses, of which the first carries the mark.
    Json& first = content.is_array() && !content.empty() ? content.front() : content;
    if (first.is_object()) first["mark"] = mark;
}

std::string markOf(const Json& content) {
    const Json& first = content.is_array() && !content.empty() ? content.front() : content;
    const std::string mark = pelk::readText(first, "mark").value_or("");
    return mark.size() <= longestMark ? mark : "";
}

Inbox::Inbox() {
    _server.on(ServerEvents::NOTIFICATIONS, [this](const Json& answer) { hearNotes(answer["list"]); });
    quarlo::events().addEventHandler(
        *this, {CameOnline::name, FriendManager::FRIENDS_REFRESH, FriendManager::FRIENDS_LISTED});
}

bool Inbox::canDeliver() {
    return cityLoader().isCityLoaded() && getSyncController().canDisplayNotifications() && !isGuesting();
}

void Inbox::fetch() {
    if (canDeliver() && gameClient().isLoggedIn()) gameClient().getNotifications();
}

void Inbox::hearNotes(const Json& list) {
    if (!canDeliver()) return;
    std::erase_if(_handedOut, [](const auto& note) { return note.second.expired(); });
    const std::ptrdiff_t open = std::ssize(_handedOut);

    std::vector<std::string>& handled = friendMarks().getHandledNotes();
    std::vector<std::string> stillListed;
    std::vector<std::shared_ptr<const Note>> arrived;
    std::set<std::string> names;
    for (const Json& entry : list) {
        const std::string id = entry["id"], type = entry["type"], mark = markOf(entry["payload"]);
        const bool isKnown = pelk::contains(Note::Types::all, type);
        if (!isKnown) inboxLog.warn("Thrown away, for nobody deals with", type);
        if (!isKnown || pelk::contains(handled, id) ||
            pelk::contains(friendMarks().getHandledMarks(), mark)) {
            stillListed.push_back(id);
        } else if (const auto& name = mark.empty() ? id : mark;
                   !_handedOut.contains(name) && names.insert(name).second) {
            arrived.push_back(std::make_shared<const Note>(
                Note{.id = id, .type = type, .senderId = entry["originid"], .content = entry["payload"]}));
        }
    }
    // What nobody could deal with makes way for what comes for the first time.
    std::ranges::stable_sort(arrived, {}, [this](const auto& note) { return _timesHandedOut[note->id]; });
    if (std::ssize(arrived) > mostAtOnce - open) arrived.resize(static_cast<std::size_t>(mostAtOnce - open));
    // The server lists them because it has not heard that they were dealt with, so it is told again. Those
    // that it doesn't list any more need not be remembered.
    handled = stillListed;
    if (!handled.empty()) forget(handled);
    for (const auto& note : arrived) {
        const std::string mark = markOf(note->content);
        _handedOut[mark.empty() ? note->id : mark] = note;
        ++_timesHandedOut[note->id];
    }
    for (const auto& note : arrived) quarlo::events().fire(NoteArrived{note});
}

void Inbox::dismiss(const Note& note) {
    friendMarks().getHandledNotes().push_back(note.id);
    std::vector<std::string>& marks = friendMarks().getHandledMarks();
    if (const std::string mark = markOf(note.content); !mark.empty()) marks.push_back(mark);
    if (marks.size() > mostMarks) marks.erase(marks.begin());
    forget({note.id});
}

/// The server drops a note only after the city with its consequences is saved: should the game end before,
/// the note comes again.
void Inbox::forget(const std::vector<std::string>& noteIds) {
    getSyncController().afterSave([noteIds] { gameClient().dismissNotifications(noteIds); });
    quarlo::events().fire(WorthSaving());
}

void Inbox::handleEvent(const quarlo::Event& event) {
    // First come the friends: a note of somebody whom nobody knows yet would have to wait.
    event == CameOnline::name ? friendManager().refreshQuietly() : fetch();
}

}  // namespace vandrel
