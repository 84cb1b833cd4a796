#pragma once

#include <memory>

namespace quarlo {

/// What it holds back stays so until the last copy is gone.
using Hold = std::shared_ptr<const void>;

/// Holds something back for as long as anybody wants it: an open shop and the tutorial may both keep the
/// player from selecting houses, and neither gives that back for the other.
class Locks {
public:
    Locks() = default;
    Locks(const Locks&) = delete;
    Locks& operator=(const Locks&) = delete;

    [[nodiscard]] Hold hold() const { return _key; }
    [[nodiscard]] bool isLocked() const { return _key.use_count() > 1; }

private:
    Hold _key = std::make_shared<char>();
};

}  // namespace quarlo
