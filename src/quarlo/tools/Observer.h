#pragma once

#include "quarlo/events/Event.h"

#include <functional>
#include <memory>
#include <string>

namespace quarlo {

/// Calls functions by the name of an event, each under a name of its own. `Events` serves objects that hear
/// many events; this serves those who have one function to offer.
struct Observer {
    static constexpr const char* kClassName = "quarlo.tools.Observer";

    /// Called for as long as somebody else holds it.
    using Handler = std::shared_ptr<const std::function<void(const Event& event)>>;

    /// Sets the observer's handler for this event, in place of its last one.
    static void subscribe(const std::string& event, const std::string& observer, const Handler& handler);
    static void unsubscribe(const std::string& event, const std::string& observer);
    /// Calls the event's handlers in the order in which they came.
    static void notify(const Event& event);
};

}  // namespace quarlo
