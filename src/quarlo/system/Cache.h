#pragma once

#include <any>
#include <cstddef>
#include <functional>
#include <map>
#include <string>

namespace quarlo {

/// Keeps values that take long to make.
class Cache {
public:
    static constexpr const char* kClassName = "quarlo.system.Cache";

    /// Keeps a value, but for empty ones and false.
    void set(const std::string& key, std::any value);
    /// The value of that key. Where there is none the generator makes one, which is kept.
    [[nodiscard]] std::any get(const std::string& key, const std::function<std::any()>& generator = {});

    struct Stats {
        std::size_t objects = 0;
    };
    [[nodiscard]] Stats getStats() const;
    void clear();

private:
    std::map<std::string, std::any> _storage;
};

[[nodiscard]] Cache& cache();

}  // namespace quarlo
