#pragma once

#include "pelk/base/geometry.h"
#include "pelk/outside/Analytics.h"
#include "pelk/outside/Notifications.h"
#include "pelk/outside/Social.h"
#include "pelk/outside/Store.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace pelk {

class Browser {
public:
    virtual ~Browser() = default;
    /// Only web addresses and the app stores' own can be opened.
    [[nodiscard]] virtual bool canOpen(const std::string& url) const = 0;
    virtual bool open(const std::string& url) = 0;
    /// A page inside the game's own window; false where the device has no such view.
    virtual bool show(const Rect& window, const std::string& url) = 0;
    virtual void hide() = 0;
};

class Location {
public:
    enum class Answer { ok, noPermission, failed };

    virtual ~Location() = default;
    [[nodiscard]] virtual bool available() const = 0;
    virtual void request(std::function<void(Answer, double latitude, double longitude)> done) = 0;
};

class Mail {
public:
    virtual ~Mail() = default;
    [[nodiscard]] virtual bool available() const = 0;
    virtual bool compose(const std::string& to, const std::string& subject, const std::string& body) = 0;
};

class CrashReporter {
public:
    virtual ~CrashReporter() = default;
    [[nodiscard]] virtual bool available() const = 0;
    virtual void report(const std::string& name, const std::string& message,
                        const std::vector<std::string>& trace) = 0;
};

/// The phone's services beyond the game. On the desktop each answers "not available".
struct Outside {
    std::unique_ptr<Analytics> analytics;
    std::unique_ptr<Store> store;
    std::unique_ptr<Social> social;
    std::unique_ptr<Notifications> notifications;
    std::unique_ptr<Browser> browser;
    std::unique_ptr<Location> location;
    std::unique_ptr<Mail> mail;
    std::unique_ptr<CrashReporter> crashReporter;
};

/// The desktop forms. `record` takes a line for each call, so that tests see what a phone would have been
/// told.
[[nodiscard]] Outside desktopOutside(std::function<void(const std::string& call)> record = {});

}  // namespace pelk
