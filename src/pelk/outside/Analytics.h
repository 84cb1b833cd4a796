#pragma once

#include <functional>
#include <optional>
#include <string>

namespace pelk {

/// Counts what players do.
class Analytics {
public:
    virtual ~Analytics() = default;

    virtual void init(const std::string& trackingId) = 0;
    virtual void event(const std::string& category, const std::string& action, const std::string& label,
                       std::optional<double> value) = 0;
    virtual void timing(const std::string& category, double timing, const std::string& name,
                        const std::string& label) = 0;
    virtual void screen(const std::string& name) = 0;
    virtual void dimension(int index, const std::string& value) = 0;
    virtual void metric(int index, double value) = 0;
    virtual void purchase(const std::string& transactionId, const std::string& productId, double price,
                          const std::string& currency) = 0;
};

}  // namespace pelk
