#pragma once

#include <exception>
#include <string>

namespace pelk {

/// The calls that led to the place where it was thrown, the innermost first, a line each. Before them stand a
/// heading and the two calls that noted them. Empty when the error is older than some others, and where the
/// system can't tell.
[[nodiscard]] std::string traceOf(const std::exception_ptr& error);

}  // namespace pelk
