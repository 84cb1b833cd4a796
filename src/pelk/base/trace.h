#pragma once

#include <exception>
#include <string>

namespace pelk {

/// The calls that led to the place where it was thrown, the innermost first, a line each. Empty when that is
/// longer ago than some other errors, and where the system can't tell.
[[nodiscard]] std::string traceOf(const std::exception_ptr& error);

}  // namespace pelk
