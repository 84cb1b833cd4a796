#include "pelk/outside/DeskMemory.h"

#include "pelk/base/Log.h"
#include "pelk/files/files.h"

#include <utility>

namespace pelk {
namespace {

constexpr const char* purchases = "purchases";
constexpr const char* fates = "nextPurchases";
constexpr const char* logins = "logins";

}  // namespace

std::vector<DeskMemory::Purchase> DeskMemory::openPurchases() const {
    std::vector<Purchase> open;
    const Json content = read();
    const Json* const list = findMember(content, purchases);
    if (!list || !list->is_object()) return open;
    for (const auto& [id, product] : list->items()) {
        if (product.is_string()) open.push_back({id, product});
    }
    return open;
}

void DeskMemory::addPurchase(const std::string& id, const std::string& productId) {
    Json content = read();
    if (!content[purchases].is_object()) content[purchases] = Json::object();
    content[purchases][id] = productId;
    write(std::move(content));
}

void DeskMemory::removePurchase(const std::string& id) {
    Json content = read();
    if (!content[purchases].is_object() || content[purchases].erase(id) == 0) return;
    write(std::move(content));
}

std::string DeskMemory::takeFate() {
    Json content = read();
    Json& list = content[fates];
    if (!list.is_array() || list.empty()) return {};
    const std::string fate = list.front().is_string() ? list.front().get<std::string>() : "failed";
    list.erase(list.begin());
    write(std::move(content));
    return fate;
}

bool DeskMemory::isKnownTo(const std::string& network) const {
    const Json content = read();
    const Json* const known = findMember(content, logins);
    return known && readBool(*known, network).value_or(false);
}

void DeskMemory::setKnownTo(const std::string& network, bool isKnown) {
    Json content = read();
    if (!content[logins].is_object()) content[logins] = Json::object();
    content[logins][network] = isKnown;
    write(std::move(content));
}

Json DeskMemory::read() const {
    if (_file.empty()) return _content;
    if (!files::exists(_file)) return Json::object();
    std::optional<Json> content = parseJson(files::read(_file).value_or(""));
    return content && content->is_object() ? *std::move(content) : Json::object();
}

void DeskMemory::write(Json content) {
    if (_file.empty()) {
        _content = std::move(content);
    } else if (!files::write(_file, content.dump(4))) {
        logLine(Severity::error, "pelk.Outside",
                "The services can't write down what they remember: " + _file);
    }
}

}  // namespace pelk
