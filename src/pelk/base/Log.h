#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace pelk {

enum class Severity { debug, info, warning, error };

using LogSink = std::function<void(Severity, std::string_view source, std::string_view message)>;

/// Where the platform's own lines go; the framework's logging takes them over at start. By default: stderr.
void setLogSink(LogSink sink);

/// `source` names the culprit's home, for example "pelk.Texture".
void logLine(Severity severity, std::string_view source, std::string_view message);

}  // namespace pelk
