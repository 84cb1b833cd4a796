#include "vandrel/game/reports.h"

#include "pelk/Platform.h"
#include "vandrel/game/Game.h"

namespace vandrel {

void reportAction(const std::string& occasion, std::optional<double> value) {
    const auto& rows = tables().reports.analytics;
    const auto row = rows.find(occasion);
    if (row == rows.end()) return;
    const AnalyticsEvent& event = row->second;
    pelk::platform().outside.analytics->event(event.category, event.action, "", value.value_or(event.value));
}

void reportDimension(const std::string& name, const std::string& value) {
    const auto& rows = tables().reports.analyticsDimensions;
    const auto row = rows.find(name);
    if (row != rows.end()) pelk::platform().outside.analytics->dimension(row->second, value);
}

}  // namespace vandrel
