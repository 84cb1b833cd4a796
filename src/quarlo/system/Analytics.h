#pragma once

#include "pelk/outside/Analytics.h"

#include <optional>
#include <string>

namespace quarlo {

/// Tells the makers how the game is played. Before `start`, and where nobody counts, what is told is dropped,
/// so that nobody has to ask.
class Analytics {
public:
    static constexpr const char* kClassName = "quarlo.system.Analytics";

    void start(const std::string& trackId);
    [[nodiscard]] bool isInitialized() const { return _isInitialized; }

    void send(const std::string& category, const std::string& action, const std::string& label = {},
              std::optional<double> value = {});
    /// How long something took.
    void sendTimings(const std::string& category, double timing, const std::string& name = {},
                     const std::string& label = {});
    /// What the player sees from now on.
    void setScreen(const std::string& name);
    // They go along with every later report.
    void setDimension(int index, const std::string& value);
    void setMetric(int index, double value);
    void setPurchaseCompleted(const pelk::Analytics::Purchase& purchase);

private:
    /// Warns when it is not.
    [[nodiscard]] bool canSend() const;

    bool _isInitialized = false;
    std::string _screen;
};

[[nodiscard]] Analytics& analytics();

}  // namespace quarlo
