#pragma once

#include <set>

namespace quarlo {

/// Holds something back for as long as anybody wants it: an open shop and the tutorial may both keep the
/// player from selecting houses, and neither gives that back for the other.
class Locks {
public:
    void set(const void* owner, bool locked) {
        locked ? void(_owners.insert(owner)) : void(_owners.erase(owner));
    }
    [[nodiscard]] bool isLocked() const { return !_owners.empty(); }

private:
    std::set<const void*> _owners;
};

}  // namespace quarlo
