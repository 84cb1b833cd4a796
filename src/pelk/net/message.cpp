#include "pelk/net/message.h"

#include <algorithm>

namespace pelk {
namespace {

constexpr int deepest = 32;

bool isDeeperThan(int levels, const Json& value) {
    if (!value.is_structured()) return false;
    if (levels == 0) return true;
    return std::any_of(value.begin(), value.end(),
                       [levels](const Json& element) { return isDeeperThan(levels - 1, element); });
}

}  // namespace

std::optional<Json> parseMessage(std::string_view text) {
    std::optional<Json> message = parseJson(text);
    if (message && isDeeperThan(deepest, *message)) return std::nullopt;
    return message;
}

}  // namespace pelk
