#include "quarlo/system/Cache.h"

#include "quarlo/log/Logger.h"

#include <utility>

namespace quarlo {

static constinit const Logger logger(Cache::kClassName);

void Cache::set(const std::string& key, std::any value) {
    const bool* const flag = std::any_cast<bool>(&value);
    if (!value.has_value() || (flag && !*flag)) return;
    _storage[key] = std::move(value);
    logger.debug("Cached value for key [" + key + "]");
}

std::any Cache::get(const std::string& key, const std::function<std::any()>& generator) {
    if (const auto known = _storage.find(key); known != _storage.end()) {
        logger.debug("Cache hit for key [" + key + "]");
        return known->second;
    }
    logger.debug("Cache miss for key [" + key + "]");
    if (!generator) return {};
    logger.debug("Invoking generator function");
    std::any made = generator();
    set(key, made);
    return made;
}

Cache::Stats Cache::getStats() const {
    logger.debug("Objects:", _storage.size());
    return {_storage.size()};
}

void Cache::clear() {
    _storage.clear();
    logger.debug("Cache cleared");
}

}  // namespace quarlo
