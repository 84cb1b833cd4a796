#pragma once

namespace quarlo {

enum class LogLevel { debug = 10, info = 20, x = 25, warn = 30, todo = 35, error = 40, critical = 50 };

}  // namespace quarlo
