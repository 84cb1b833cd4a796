#include "quarlo/system/Analytics.h"

#include "pelk/Platform.h"
#include "quarlo/base/strings.h"
#include "quarlo/log/Logger.h"

namespace quarlo {
namespace {

constinit const Logger analyticsLog(Analytics::kClassName);

constexpr const char* none = "nil";

pelk::Analytics& bridge() { return *pelk::platform().outside.analytics; }

}  // namespace

void Analytics::start(const std::string& trackId) {
    if (trackId.empty()) {
        analyticsLog.warn("No track ID specified for analytics. Aborting initialize");
    } else if (!pelk::platform().outside.analytics) {
        analyticsLog.info("Google analytics not available on this platform.");
    } else {
        bridge().init(trackId);
        _isInitialized = true;
    }
}

bool Analytics::canSend() const {
    if (!_isInitialized)
        analyticsLog.warn("Trying to send analytics even though analytics is not initialized.");
    return _isInitialized;
}

void Analytics::send(const std::string& category, const std::string& action, const std::string& label,
                     std::optional<double> value) {
    if (canSend()) bridge().event(category, action, orString(label, none), value);
}

void Analytics::sendTimings(const std::string& category, double timing, const std::string& name,
                            const std::string& label) {
    if (canSend()) bridge().timing(category, timing, orString(name, none), orString(label, none));
}

void Analytics::setScreen(const std::string& name) {
    analyticsLog.debug("Analytics Screen:", name);
    if (!_isInitialized || name == _screen) return;
    _screen = name;
    bridge().screen(name);
}

void Analytics::setDimension(int index, const std::string& value) {
    if (_isInitialized) bridge().dimension(index, value);
}

void Analytics::setMetric(int index, double value) {
    if (_isInitialized) bridge().metric(index, value);
}

void Analytics::setPurchaseCompleted(const pelk::Analytics::Purchase& purchase) {
    if (!canSend()) return;
    analyticsLog.info("Reporting to analytics", purchase.transaction);
    bridge().purchase(purchase);
}

}  // namespace quarlo
