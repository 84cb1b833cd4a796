#pragma once

#include <memory>
#include <utility>

namespace quarlo {

/// Who gave callbacks to something that may outlive him, such as a screen that is still fading away.
///
///     const auto keptAlive = owner.hold();
///     if (!owner.hasGone()) callback();
class Owner {
public:
    /// Nobody who could go.
    Owner() = default;
    explicit Owner(std::weak_ptr<const void> owner) : _owner(std::move(owner)), _isSet(true) {}

    [[nodiscard]] bool isSet() const { return _isSet; }
    [[nodiscard]] bool hasGone() const { return _isSet && _owner.expired(); }
    /// Keeps the owner for the time of a call, which may drop him.
    [[nodiscard]] std::shared_ptr<const void> hold() const { return _owner.lock(); }

private:
    std::weak_ptr<const void> _owner;
    bool _isSet = false;
};

}  // namespace quarlo
