#include "quarlo/system/Cache.h"

#include "quarlo/log/Logger.h"

#include <utility>

namespace quarlo {

static constinit const Logger cacheLog(Cache::kClassName);

void Cache::set(const std::string& key, std::any value) {
    const bool* const flag = std::any_cast<bool>(&value);
    if (!value.has_value() || (flag && !*flag)) return;
    _storage[key] = std::move(value);
    cacheLog.debug("Cached value for key [" + key + "]");
}

std::any Cache::get(const std::string& key, const std::function<std::any()>& generator) {
    if (const auto known = _storage.find(key); known != _storage.end()) {
        cacheLog.debug("Cache hit for key [" + key + "]");
        return known->second;
    }
    cacheLog.debug("Cache miss for key [" + key + "]");
    if (!generator) return {};
    cacheLog.debug("Invoking generator function");
    std::any made = generator();
    set(key, made);
    return made;
}

Cache::Stats Cache::getStats() const {
    cacheLog.debug("Objects:", _storage.size());
    return {_storage.size()};
}

void Cache::clear() {
    _storage.clear();
    cacheLog.debug("Cache cleared");
}

}  // namespace quarlo
