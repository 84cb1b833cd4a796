#pragma once

#include "vandrel/config/TableReport.h"
#include "vandrel/config/tableValues.h"

#include <functional>
#include <optional>
#include <set>
#include <string>
#include <string_view>

namespace vandrel {

/// Reads one row of a table into a record, field by field, and reports what is missing, of another form or
/// unknown. A row with a problem is not to be used.
class TableRow {
public:
    /// With a `level` the row describes the three levels of one thing: a value alone holds for all of them, a
    /// list of three holds one for each.
    TableRow(const Json& fields, std::string file, std::string id, TableReport& report,
             std::optional<int> level = std::nullopt);

    [[nodiscard]] const std::string& id() const { return _id; }
    [[nodiscard]] bool has(std::string_view field) const {
        return pelk::findMember(_fields, field) != nullptr;
    }
    [[nodiscard]] bool isList(std::string_view field) const {
        const Json* found = pelk::findMember(_fields, field);
        return found && found->is_array();
    }

    /// The field must be there.
    template <typename T>
    void require(std::string_view field, T& target) {
        if (!readField(field, target)) refuse(field, "is missing");
    }

    /// Without the field `target` keeps its value.
    template <typename T>
    void read(std::string_view field, T& target) {
        (void)readField(field, target);
    }

    /// A text written alone goes by `key`; one written as {"KEY": "text"} brings its own.
    void requireText(std::string_view field, const std::string& key, GameText& target);

    /// Each entry of a list of objects as a row of its own, reported under this row's id.
    void readRows(std::string_view field, const std::function<void(TableRow& entry)>& readEntry);
    /// The same for an object of objects by their names.
    void readEntries(std::string_view field,
                     const std::function<void(const std::string& name, TableRow& entry)>& readEntry);
    /// The same for a single object.
    void readPart(std::string_view field, const std::function<void(TableRow& part)>& readFields);

    void refuse(std::string_view field, std::string problem);

    /// Call it when every field was read: true when the record may be used.
    [[nodiscard]] bool finish();

private:
    [[nodiscard]] TableRow part(const Json& fields, const std::string& place) const;

    /// The field's value, at this row's level where it has one for each.
    [[nodiscard]] const Json* value(std::string_view field, bool isList);

    template <typename T>
    bool readField(std::string_view field, T& target) {
        const Json* found = value(field, kIsWrittenAsList<T>);
        if (found && !readValue(*found, target)) refuse(field, "has the wrong form: " + found->dump());
        return found != nullptr;
    }

    template <typename T>
    static constexpr bool kIsWrittenAsList = false;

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
constexpr bool TableRow::kIsWrittenAsList<std::vector<T>> = true;
template <>
constexpr bool TableRow::kIsWrittenAsList<pelk::Vec2> = true;
template <>
constexpr bool TableRow::kIsWrittenAsList<pelk::Size> = true;
template <>
constexpr bool TableRow::kIsWrittenAsList<quarlo::Cell> = true;
template <>
constexpr bool TableRow::kIsWrittenAsList<quarlo::Footprint> = true;

}  // namespace vandrel
