#pragma once

#include <functional>
#include <optional>
#include <string>

namespace pelk {

/// Counts what players do.
class Analytics {
public:
    /// Amounts are in the currency.
    struct Purchase {
        std::string transaction;
        double revenue = 0, tax = 0, shipping = 0;
        std::string currencyCode;
        std::string name, sku;
        double price = 0;  ///< of one
        int quantity = 1;
    };

    virtual ~Analytics() = default;

    virtual void init(const std::string& trackingId) = 0;
    virtual void event(const std::string& category, const std::string& action, const std::string& label,
                       std::optional<double> value) = 0;
    virtual void timing(const std::string& category, double timing, const std::string& name,
                        const std::string& label) = 0;
    virtual void screen(const std::string& name) = 0;
    virtual void dimension(int index, const std::string& value) = 0;
    virtual void metric(int index, double value) = 0;
    virtual void purchase(const Purchase& purchase) = 0;
};

}  // namespace pelk
