#pragma once

#include <cstdlib>
#include <ctime>
#include <optional>
#include <string>

namespace test {

/// Where the device is, for as long as this lives.
class TimeZone {
public:
    explicit TimeZone(const char* zone) {
        if (const char* const before = std::getenv("TZ")) _before = before;
        ::setenv("TZ", zone, 1);
        ::tzset();
    }
    ~TimeZone() {
        _before ? ::setenv("TZ", _before->c_str(), 1) : ::unsetenv("TZ");
        ::tzset();
    }
    TimeZone(const TimeZone&) = delete;
    TimeZone& operator=(const TimeZone&) = delete;

private:
    std::optional<std::string> _before;
};

}  // namespace test
