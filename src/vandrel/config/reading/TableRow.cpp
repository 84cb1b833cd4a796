#include "vandrel/config/reading/TableRow.h"

#include <utility>

namespace vandrel {

TableRow::TableRow(const Json& fields, std::string file, std::string id, TableReport& report,
                   std::optional<int> level)
    : _fields(fields),
      _file(std::move(file)),
      _id(std::move(id)),
      _report(report),
      _problemsBefore(report.size()),
      _level(level) {
    if (!fields.is_object()) refuse("", "is no object");
}

void TableRow::require(std::initializer_list<Field> fields) {
    for (const Field& field : fields) {
        if (!field.readFrom(*this, field.name)) refuse(field.name, "is missing");
    }
}

void TableRow::read(std::initializer_list<Field> fields) {
    for (const Field& field : fields) (void)field.readFrom(*this, field.name);
}

void TableRow::requireText(std::string_view field, const std::string& key, GameText& target) {
    const Json* found = value(field, false);
    if (found && found->is_string()) {
        target = {key, found->get<std::string>()};
    } else {
        require(field, target);
    }
}

TableRow TableRow::part(const Json& fields, const std::string& place) const {
    TableRow row(fields, _file, _id, _report);
    row._path = _path + place + ", ";
    return row;
}

void TableRow::refuse(std::string_view field, std::string problem) {
    _report.push_back({_file, _id, _path + std::string(field), std::move(problem)});
}

bool TableRow::finish() {
    if (_fields.is_object()) {
        for (const auto& [field, unused] : _fields.items()) {
            if (!_known.contains(field)) refuse(field, "is no field of this table");
        }
    }
    return _report.size() == _problemsBefore;
}

const Json* TableRow::value(std::string_view field, bool isList) {
    _known.emplace(field);
    const Json* found = pelk::findMember(_fields, field);
    if (!found || !_level || !found->is_array() || found->empty()) return found;
    if (isList && !found->front().is_array()) return found;

    const auto position = static_cast<std::size_t>(*_level - 1);
    if (position >= found->size()) {
        refuse(field, "has no value for level " + std::to_string(*_level));
        return nullptr;
    }
    const Json& atLevel = (*found)[position];
    return atLevel.is_null() ? nullptr : &atLevel;
}

}  // namespace vandrel
