/*
 * Keeps lists of registered handlers, one for all events and one for each event name, and passes
 * fired events on to them. The lists hold shared links instead of handlers: a handler's destructor
 * empties its link, and a walk that meets an empty one clears out the dead. A change of
 * registration replaces the list by a changed copy, so a walk under way goes on over the old one.
 * Callbacks given to `listen` become handlers that their own link keeps alive.
 */
#include "quarlo/events/Events.h"

#include <algorithm>

namespace quarlo {
namespace {

template <class List, class Link>
void append(std::shared_ptr<const List>& handlers, const Link& link) {
    List longer = handlers ? *handlers : List{};
    longer.push_back(link);
    handlers = std::make_shared<const List>(std::move(longer));
}

/// Drops the dead ones too.
template <class List>
void remove(std::shared_ptr<const List>& handlers, const EventHandler* handler) {
    // With a null `handler` just the dead links match, which is how `fire` cleans up.
    const auto leaves = [handler](const auto& link) { return !link->handler || link->handler == handler; };
    if (!handlers || std::ranges::none_of(*handlers, leaves)) return;
    List shorter = *handlers;
    std::erase_if(shorter, leaves);
    handlers = std::make_shared<const List>(std::move(shorter));
}

}  // namespace

EventHandler::~EventHandler() {
    if (const auto link = _link.lock()) link->handler = nullptr;
}

void Events::addEventHandler(EventHandler& handler) { append(_forAll, linkOf(handler)); }

void Events::addEventHandler(EventHandler& handler, const std::vector<std::string>& events) {
    const std::shared_ptr<Link> link = linkOf(handler);
    for (const std::string& event : events) append(_byName[event], link);
}

void Events::removeEventHandler(EventHandler& handler) {
    remove(_forAll, &handler);
    for (auto& [event, handlers] : _byName) remove(handlers, &handler);
}

void Events::listen(const std::vector<std::string>& events, Callback callback) {
    keep(std::make_shared<SingleEventHandler>(events, std::move(callback)));
}

void Events::listen(Callback callback) { keep(std::make_shared<SingleEventHandler>(std::move(callback))); }

void Events::keep(std::shared_ptr<EventHandler> handler) {
    const std::shared_ptr<Link> link = linkOf(*handler);
    // The constructor has already registered the handler, so the lists hold the link and the link
    // holds the handler. When the last list or walk lets go of the link, both are destroyed.
    link->keptAlive = std::move(handler);
}

SingleEventHandler::SingleEventHandler(Events::Callback callback) : _callback(std::move(callback)) {
    events().addEventHandler(*this);
}

SingleEventHandler::SingleEventHandler(const std::vector<std::string>& events, Events::Callback callback)
    : _callback(std::move(callback)) {
    // Qualified, since the parameter `events` hides the function.
    quarlo::events().addEventHandler(*this, events);
}

void SingleEventHandler::handleEvent(const Event& event) {
    // What the callback does may fire the next event, and that one may have ended the waiting.
    if (_done || _callback(event) == Events::Then::listenOn) return;
    _done = true;
    // During `fire` the old list still holds the link, so a handler that its link owns outlives
    // this call.
    events().removeEventHandler(*this);
}

std::shared_ptr<Events::Link> Events::linkOf(EventHandler& handler) {
    std::shared_ptr<Link> link = handler._link.lock();
    if (!link) {
        link = std::make_shared<Link>(Link{.handler = &handler});
        // Weak, because a link with `keptAlive` owns its handler: a strong pointer back would keep
        // both forever.
        handler._link = link;
    }
    return link;
}

void Events::fire(const Event& event) {
    const auto known = _byName.find(event.getName());
    const std::shared_ptr<const Handlers> lists[] = {_forAll,
                                                     known == _byName.end() ? nullptr : known->second};

    bool anyDied = false;
    for (const auto& handlers : lists) {
        if (!handlers) continue;
        for (const auto& link : *handlers) {
            if (link->handler) link->handler->handleEvent(event);
            // Asked after the call, so that a handler that died in its own call counts too.
            anyDied = anyDied || !link->handler;
        }
    }
    if (!anyDied) return;
    remove<Handlers>(_forAll, nullptr);
    for (auto& [other, handlers] : _byName) remove<Handlers>(handlers, nullptr);
}

}  // namespace quarlo
