#include "pelk/base/guard.h"

#include "pelk/base/Log.h"

#include <stdexcept>

namespace pelk {
namespace {

std::function<void(std::exception_ptr)> errorSink;

}  // namespace

std::string describe(const std::exception_ptr& error) {
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& known) {
        return known.what();
    } catch (...) {
        return "an exception of unknown kind";
    }
}

bool expect(bool holds, const char* mistake) {
    if (!holds) guarded([&] { throw std::logic_error(mistake); });
    return holds;
}

void setErrorSink(std::function<void(std::exception_ptr)> sink) { errorSink = std::move(sink); }

void reportError(std::exception_ptr error) {
    if (errorSink) {
        errorSink(error);
    } else {
        logLine(Severity::error, "pelk", "Uncaught: " + describe(error));
    }
}

}  // namespace pelk
