#include "quarlo/base/YieldHelper.h"

namespace quarlo {

using std::chrono::steady_clock;

void YieldHelper::start(Slicing slicing) {
    if (slicing == Slicing::on) _sliceStart = steady_clock::now();
}

YieldHelper::Pause YieldHelper::yield(Slicing slicing) {
    const bool isDue = slicing == Slicing::on && steady_clock::now() - _sliceStart > slice;
    return {isDue ? this : nullptr};
}

}  // namespace quarlo
