#pragma once

#include "vandrel/config/reading/Catalogue.h"
#include "vandrel/config/reading/RecordNumber.h"
#include "vandrel/config/reading/TableReport.h"
#include "vandrel/config/reading/tableValues.h"

#include <functional>
#include <initializer_list>
#include <optional>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <variant>

namespace vandrel {

class TableRow;

/// What has fields of its own in the tables. A function `void readFields(TableRow& row, Record& record)` says
/// how it is read; lists, maps and catalogues of such records then need no code of their own. Write it
/// `static`: in an unnamed namespace it would not be found from here.
template <typename T>
concept TableRecord = requires(TableRow& row, T& record) { readFields(row, record); };

/// Reads one row of a table into a record, field by field, and reports what is missing, of another form or
/// unknown. A row with a problem is not to be used.
class TableRow {
public:
    /// With a `level` the row describes the three levels of one thing: a value alone holds for all of them, a
    /// list of three holds one for each.
    TableRow(const Json& fields, std::string file, std::string id, TableReport& report,
             std::optional<int> level = std::nullopt);

    [[nodiscard]] const std::string& id() const { return _id; }
    [[nodiscard]] const std::string& file() const { return _file; }
    [[nodiscard]] bool has(std::string_view field) const {
        return pelk::findMember(_fields, field) != nullptr;
    }
    [[nodiscard]] bool isList(std::string_view field) const {
        const Json* found = pelk::findMember(_fields, field);
        return found && found->is_array();
    }

    /// A field's name in the table and where its value goes.
    struct Field {
        template <typename T>
        Field(std::string_view name, T& target)
            : name(name), readFrom([&target](TableRow& row, std::string_view field) {
                  return row.readField(field, target);
              }) {}

        std::string_view name;
        std::function<bool(TableRow& row, std::string_view name)> readFrom;
    };

    /// The fields must be there.
    void require(std::initializer_list<Field> fields);
    template <typename T>
    void require(std::string_view field, T& target) {
        if (!readField(field, target)) refuse(field, "is missing");
    }

    /// Reads fields that may be missing: without its field a target keeps its value.
    void read(std::initializer_list<Field> fields);
    template <typename T>
    void read(std::string_view field, T& target) {
        (void)readField(field, target);
    }

    template <class Record>
    void readNumbers(std::span<const RecordNumber<Record>> numbers, Record& record);

    /// A text written alone goes by `key`; one written as {"KEY": "text"} brings its own.
    void requireText(std::string_view field, const std::string& key, GameText& target);

    void refuse(std::string_view field, std::string problem);
    /// For the id of something in another table.
    template <typename Table>
    void expectIn(const Table& table, const std::string& id, std::string_view field) {
        if (!table.contains(id)) _report.push_back(namesUnknown(id, _file, _id, _path + std::string(field)));
    }

    /// Call it when every field was read: true when the record may be used.
    [[nodiscard]] bool finish();

private:
    /// The field's value, at this row's level where it has one for each.
    [[nodiscard]] const Json* value(std::string_view field, bool isList);

    template <typename T>
    bool readField(std::string_view field, T& target) {
        const Json* found = value(field, isWrittenAsList<T>);
        if (found) readFound(*found, std::string(field), target);
        return found != nullptr;
    }

    template <typename T>
    static constexpr bool isWrittenAsList = false;
    template <typename T>
    static constexpr bool holdsRecords = TableRecord<T>;

    // `place` leads from this row to the value, for the report.
    template <typename T>
    void readFound(const Json& found, const std::string& place, T& target);
    template <TableRecord T>
    bool readRecord(const Json& found, const std::string& place, T& record);
    template <typename T>
    void readRecords(const Json& found, const std::string& place, std::optional<T>& target);
    template <typename T>
    void readRecords(const Json& found, const std::string& place, std::vector<T>& list);
    template <typename T>
    void readRecords(const Json& found, const std::string& place, std::map<std::string, T>& records);
    template <typename T>
    void readRecords(const Json& found, const std::string& place, Catalogue<T>& records);

    [[nodiscard]] TableRow part(const Json& fields, const std::string& place) const;

    const Json& _fields;
    std::string _file;
    std::string _id;
    std::string _path;
    TableReport& _report;
    std::size_t _problemsBefore;
    std::optional<int> _level;
    std::set<std::string, std::less<>> _known;
};

template <typename T>
constexpr bool TableRow::isWrittenAsList<std::vector<T>> = true;
template <>
constexpr bool TableRow::isWrittenAsList<pelk::Vec2> = true;
template <>
constexpr bool TableRow::isWrittenAsList<pelk::Size> = true;
template <>
constexpr bool TableRow::isWrittenAsList<quarlo::Cell> = true;
template <>
constexpr bool TableRow::isWrittenAsList<quarlo::Footprint> = true;

template <typename T>
constexpr bool TableRow::holdsRecords<std::optional<T>> = holdsRecords<T>;
template <typename T>
constexpr bool TableRow::holdsRecords<std::vector<T>> = holdsRecords<T>;
template <typename T>
constexpr bool TableRow::holdsRecords<std::map<std::string, T>> = holdsRecords<T>;
template <typename T>
constexpr bool TableRow::holdsRecords<Catalogue<T>> = true;

template <class Record>
void TableRow::readNumbers(std::span<const RecordNumber<Record>> numbers, Record& record) {
    for (const RecordNumber<Record>& number : numbers) {
        if (number.inTables.empty()) continue;
        std::visit(
            [&](auto value) {
                if (number.traits.isRequired) {
                    require(number.inTables, record.*value);
                } else {
                    read(number.inTables, record.*value);
                }
                if (number.traits.isReach && (record.*value < 0 || record.*value > longestSide))
                    refuse(number.inTables, "reaches over more than a city");
            },
            number.value);
    }
}

template <typename T>
void TableRow::readFound(const Json& found, const std::string& place, T& target) {
    if constexpr (TableRecord<T>) {
        (void)readRecord(found, place, target);
    } else if constexpr (holdsRecords<T>) {
        readRecords(found, place, target);
    } else if (!readValue(found, target)) {
        refuse(place, "has the wrong form: " + found.dump());
    }
}

template <TableRecord T>
bool TableRow::readRecord(const Json& found, const std::string& place, T& record) {
    TableRow row = part(found, place);
    readFields(row, record);
    return row.finish();
}

template <typename T>
void TableRow::readRecords(const Json& found, const std::string& place, std::optional<T>& target) {
    readFound(found, place, target.emplace());
}

/// A bad entry stays in the list: the place of the others may count.
template <typename T>
void TableRow::readRecords(const Json& found, const std::string& place, std::vector<T>& list) {
    if (!found.is_array()) return refuse(place, "is no list");
    for (const Json& entry : found) {
        const std::string number = std::to_string(list.size() + 1);
        readFound(entry, place + " " + number, list.emplace_back());
    }
}

template <typename T>
void TableRow::readRecords(const Json& found, const std::string& place, std::map<std::string, T>& records) {
    if (!found.is_object()) return refuse(place, "is no object");
    for (const auto& [name, entry] : found.items()) readFound(entry, place + " " + name, records[name]);
}

template <typename T>
void TableRow::readRecords(const Json& found, const std::string& place, Catalogue<T>& records) {
    if (!found.is_object()) return refuse(place, "is no object");
    for (const auto& [id, entry] : found.items()) {
        T record;
        record.id = id;
        if (readRecord(entry, place + " " + id, record)) (void)records.add(std::move(record));
    }
}

}  // namespace vandrel
