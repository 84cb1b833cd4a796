#include "vandrel/config/server/ServerRow.h"

#include "quarlo/log/Logger.h"

#include <cmath>

namespace vandrel {
namespace {

using pelk::Json;

constinit const quarlo::Logger serverRowLog(ServerRow::kClassName);

std::string idOf(const Json& fields) {
    const Json* id = pelk::findMember(fields, "id");
    if (!id) return "";
    return id->is_string() ? id->get<std::string>() : id->dump();
}

}  // namespace

ServerRow::ServerRow(const Json& fields, std::string_view section)
    : _fields(fields), _section(section), _id(idOf(fields)) {
    if (!fields.is_object()) refuse("", "is no object");
}

std::optional<double> ServerRow::readNumber(std::string_view field, NumberRange range, bool isWhole) {
    const Json* sent = pelk::findMember(_fields, field);
    if (!sent || *sent == "") return std::nullopt;
    const std::optional<double> number = pelk::asNumber(*sent, pelk::NumericText::accept);
    if (!number || *number < range.least || *number > range.most ||
        (isWhole && std::trunc(*number) != *number)) {
        refuse(field, "can't be " + sent->dump());
        return std::nullopt;
    }
    return number;
}

void ServerRow::text(std::string_view field, std::string& target) {
    const Json* sent = pelk::findMember(_fields, field);
    if (!sent) return;
    if (!sent->is_string()) return refuse(field, "is no text");
    _changes.push_back([&target, text = sent->get<std::string>()] { target = text; });
}

void ServerRow::text(std::string_view field, GameText& target) {
    const std::string text = pelk::readText(_fields, field).value_or("");
    if (!text.empty()) _changes.push_back([&target, text] { target = {text, text}; });
}

void ServerRow::isOn(std::string_view field, bool& target) {
    const bool isOn = pelk::readText(_fields, field) == "true";
    _changes.push_back([&target, isOn] { target = isOn; });
}

void ServerRow::ids(std::string_view field, std::vector<std::string>& target) {
    _changes.push_back([&target, sent = readIds(field)] { target = sent; });
}

std::vector<std::string> ServerRow::readIds(std::string_view field) {
    std::vector<std::string> ids;
    const Json* sent = pelk::findMember(_fields, field);
    if (!sent) return ids;
    for (const Json& id : *sent) {
        if (!sent->is_array() || !id.is_string()) {
            refuse(field, "is no list of ids");
            return {};
        }
        ids.push_back(id.get<std::string>());
    }
    return ids;
}

void ServerRow::refuse(std::string_view field, std::string_view problem) {
    log(field, problem);
    _isGood = false;
}

void ServerRow::log(std::string_view field, std::string_view problem) const {
    serverRowLog.error("The server's configuration,", _section, _id, field, problem);
}

bool ServerRow::apply() {
    if (!_isGood) return false;
    for (const auto& change : _changes) change();
    _changes.clear();
    return true;
}

void forEachRow(const Json& configuration, std::string_view section,
                const std::function<void(ServerRow&)>& merge) {
    const Json* rows = pelk::findMember(configuration, section);
    if (!rows) return;
    if (!rows->is_array()) return serverRowLog.error("The server's configuration,", section, "is no list");
    for (const Json& fields : *rows) {
        ServerRow row(fields, section);
        merge(row);
    }
}

}  // namespace vandrel
