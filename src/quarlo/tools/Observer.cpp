#include "quarlo/tools/Observer.h"

#include "quarlo/log/Logger.h"

#include <map>
#include <vector>

namespace quarlo {
namespace {

constinit const Logger observerLog(Observer::kClassName);

struct Entry {
    std::string observer;
    std::weak_ptr<const std::function<void(const Event&)>> handler;
};

/// By event.
std::map<std::string, std::vector<Entry>, std::less<>>& registry() {
    static std::map<std::string, std::vector<Entry>, std::less<>> entries;
    return entries;
}

void removeEntry(std::vector<Entry>& entries, const std::string& observer) {
    std::erase_if(entries,
                  [&](const Entry& entry) { return entry.observer == observer || entry.handler.expired(); });
}

}  // namespace

void Observer::subscribe(const std::string& event, const std::string& observer, const Handler& handler) {
    std::vector<Entry>& entries = registry()[event];
    removeEntry(entries, observer);
    entries.push_back({observer, handler});
    observerLog.debug("Observer subscribe to event #" + event + " observer #" + observer);
}

void Observer::unsubscribe(const std::string& event, const std::string& observer) {
    const auto entries = registry().find(event);
    if (entries == registry().end()) return;
    removeEntry(entries->second, observer);
    if (entries->second.empty()) registry().erase(entries);
    observerLog.debug("Observer unsubscribe from event #" + event + " observer #" + observer);
}

void Observer::notify(const Event& event) {
    const std::string name(event.getName());
    const auto entries = registry().find(name);
    if (entries == registry().end()) return observerLog.debug("No Event #" + name);
    // A copy: handlers may come and go meanwhile.
    for (const Entry& entry : std::vector(entries->second)) {
        if (const auto handler = entry.handler.lock()) (*handler)(event);
    }
    observerLog.debug("Observer notify event #" + name);
}

}  // namespace quarlo
