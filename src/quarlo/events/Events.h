#pragma once

#include "quarlo/events/Event.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace quarlo {

/// Hears events. One that dies leaves the bus by itself.
class EventHandler {
public:
    EventHandler() = default;
    virtual ~EventHandler();
    EventHandler(const EventHandler&) = delete;
    EventHandler& operator=(const EventHandler&) = delete;

    virtual void handleEvent(const Event& event) = 0;

private:
    friend class Events;
    /// What the bus keeps in place of the handler, which may die while an event is on its way.
    struct Link {
        EventHandler* handler = nullptr;
        std::shared_ptr<EventHandler> keptAlive;
    };
    std::weak_ptr<Link> _link;
};

/// Carries named events between the parts of the game that don't know each other.
/// A handler that is removed during an event still receives that one, and none that begins later.
class Events {
public:
    static constexpr const char* kClassName = "quarlo.events.Events";

    /// A name, or a struct: `fire("startedGameLoops")`, `fire(StructureBuilt{house})`.
    void fire(const Event& event);

    /// The handler hears every event. Each registration counts: one that is added twice hears twice.
    void addEventHandler(EventHandler& handler);
    void addEventHandler(EventHandler& handler, const std::vector<std::string>& events);
    void removeEventHandler(EventHandler& handler);

    enum class Then { stop, listenOn };
    /// Calls back for these events until the callback answers `stop`. What the callback needs may be gone by
    /// then: let it hold weak pointers.
    using Callback = std::function<Then(const Event& event)>;
    void listen(const std::vector<std::string>& events, Callback callback);
    /// Calls back for every event.
    void listen(Callback callback);
    template <EventWithValues E, std::invocable<const E&> Hear>
    void listen(Hear hear) {
        listen({E::name}, [hear = std::move(hear)](const Event& event) {
            const E* heard = event.as<E>();
            return heard ? hear(*heard) : Then::listenOn;
        });
    }

private:
    using Link = EventHandler::Link;
    using Handlers = std::vector<std::shared_ptr<Link>>;

    static std::shared_ptr<Link> linkOf(EventHandler& handler);
    /// The bus holds it until it is removed.
    static void keep(std::shared_ptr<EventHandler> handler);

    // Never changed, only replaced: an event that is on its way walks the lists as they were when it began.
    std::shared_ptr<const Handlers> _forAll;
    std::map<std::string, std::shared_ptr<const Handlers>, std::less<>> _byName;
};

[[nodiscard]] Events& events();

/// Passes events on to a callback until that answers `stop`, for whoever wants to end the waiting himself:
/// it ends with this object. `Events::listen` needs no owner.
class SingleEventHandler : public EventHandler {
public:
    static constexpr const char* kClassName = "quarlo.events.SingleEventHandler";

    explicit SingleEventHandler(Events::Callback callback);
    SingleEventHandler(const std::vector<std::string>& events, Events::Callback callback);

    void handleEvent(const Event& event) override;

private:
    Events::Callback _callback;
    bool _done = false;
};

}  // namespace quarlo
