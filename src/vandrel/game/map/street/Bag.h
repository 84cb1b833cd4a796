#pragma once

#include "quarlo/base/Random.h"

#include <vector>

namespace vandrel {

/// Draws kinds by chance, but each of them once before any comes again.
template <class Record>
class Bag {
public:
    /// `kinds` must not be empty, and must outlive the bag.
    template <class Kinds>
    [[nodiscard]] const Record& draw(const Kinds& kinds) {
        if (_left.empty()) {
            for (const Record& kind : kinds) _left.push_back(&kind);
        }
        const auto drawn =
            _left.begin() + quarlo::randomSource().whole(0, static_cast<int>(_left.size()) - 1);
        const Record& record = **drawn;
        _left.erase(drawn);
        return record;
    }

private:
    std::vector<const Record*> _left;
};

}  // namespace vandrel
