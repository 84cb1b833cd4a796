#include "quarlo/base/Steps.h"

#include "pelk/time/Clock.h"

namespace quarlo {

double Steps::getDelta() const {
    constexpr double usual = 1.0 / 60;
    const double gap = pelk::clock().simStep();
    return _limitingTime && gap > *_limitingTime ? usual : gap;
}

}  // namespace quarlo
