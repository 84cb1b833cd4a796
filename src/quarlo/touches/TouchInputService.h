#pragma once

#include "quarlo/touches/MouseInputController.h"
#include "quarlo/touches/Touch.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace quarlo {

/// Is offered every touch until one receiver takes it.
class TouchReceiver {
public:
    virtual ~TouchReceiver() = default;
    /// true when the event is taken and nobody else should see it.
    virtual bool handleTouch(const std::shared_ptr<Touch>& touch) = 0;
    /// The finger has gone, and perhaps somebody else took its lift.
    virtual void forgetTouch(const Touch& /*touch*/) {}

    /// Also asked while the loading screen is up.
    bool handleDuringLoading = false;
};

/// Brings fingers, and on the desktop the mouse, to the receivers.
class TouchInputService {
public:
    static constexpr const char* kClassName = "quarlo.touches.TouchInputService";

    TouchInputService() = default;
    ~TouchInputService();
    TouchInputService(const TouchInputService&) = delete;
    TouchInputService& operator=(const TouchInputService&) = delete;

    /// Begins to listen to the platform.
    void start();

    /// Receivers are asked in this order; they must be removed before they die.
    void addTouchReceiver(TouchReceiver& receiver) { _receivers.push_back(&receiver); }
    /// `position` counts from 0.
    void insertTouchReceiver(TouchReceiver& receiver, std::size_t position);
    void removeTouchReceiver(TouchReceiver& receiver) { std::erase(_receivers, &receiver); }
    void clearTouchReceivers();

    using Labels = std::shared_ptr<const std::vector<std::string>>;
    /// Only these elements and slots may be touched, and those on other owners' lists: nobody shuts out what
    /// another one waits for. nullptr lifts the owner's limit. The caller may go on filling the list.
    void setFilterLabels(const void* owner, Labels labels) { set(_whitelists, owner, std::move(labels)); }
    /// These may not, whatever the other lists say.
    void setLabelBlacklist(const void* owner, Labels labels) { set(_blacklists, owner, std::move(labels)); }
    /// Asked by whoever owns a label.
    [[nodiscard]] bool canTouchLabel(const std::string& label) const;

    void disableForLoading(bool disable) { _disabledForLoading = disable; }
    [[nodiscard]] bool isDisabledForLoading() const { return _disabledForLoading; }

    void onTouch(const pelk::TouchEvent& event);
    /// Takes all fingers away, wherever they are.
    void cancelTouches();
    [[nodiscard]] std::size_t getTouchCount() const { return _touches.size(); }

private:
    using LabelLists = std::map<const void*, Labels>;
    static void set(LabelLists& lists, const void* owner, Labels labels);
    void offer(const std::shared_ptr<Touch>& touch);
    void forget(const Touch& touch);

    std::vector<TouchReceiver*> _receivers;
    std::map<int, std::shared_ptr<Touch>> _touches;
    LabelLists _whitelists, _blacklists;
    std::optional<MouseInputController> _mouse;
    bool _disabledForLoading = false;
    bool _listens = false;
};

[[nodiscard]] TouchInputService& touchInputService();

}  // namespace quarlo
