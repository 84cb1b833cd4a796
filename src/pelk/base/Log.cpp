#include "pelk/base/Log.h"

#include <cstdio>
#include <mutex>
#include <utility>

namespace pelk {
namespace {

// Workers (decoding, HTTP) report too, so the sink is shared between threads.
std::mutex sinkMutex;
LogSink currentSink;

void writeToStderr(Severity severity, std::string_view source, std::string_view message) {
    if (severity == Severity::debug) return;
    std::fprintf(stderr, "%.*s: %.*s\n", static_cast<int>(source.size()), source.data(),
                 static_cast<int>(message.size()), message.data());
}

}  // namespace

void setLogSink(LogSink sink) {
    const std::lock_guard lock(sinkMutex);
    currentSink = std::move(sink);
}

void logLine(Severity severity, std::string_view source, std::string_view message) {
    const std::lock_guard lock(sinkMutex);
    if (currentSink) {
        currentSink(severity, source, message);
    } else {
        writeToStderr(severity, source, message);
    }
}

}  // namespace pelk
