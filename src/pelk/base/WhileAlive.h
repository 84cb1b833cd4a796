#pragma once

#include <memory>
#include <utility>

namespace pelk {

/// For whoever may be called after the end: a member that wraps such calls, and silences them when it goes.
///
///     store.requestProducts(ids, _whileAlive([this](const Products& products) { show(products); }));
class WhileAlive {
public:
    WhileAlive() = default;
    WhileAlive(const WhileAlive&) = delete;
    WhileAlive& operator=(const WhileAlive&) = delete;

    template <class Work>
    [[nodiscard]] auto operator()(Work work) const {
        return [alive = std::weak_ptr(_alive), work = std::move(work)](auto&&... values) mutable {
            if (!alive.expired()) work(std::forward<decltype(values)>(values)...);
        };
    }

private:
    std::shared_ptr<char> _alive = std::make_shared<char>();
};

}  // namespace pelk
