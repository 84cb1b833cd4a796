#pragma once

#include "vandrel/config/reading/TableRow.h"

#include <filesystem>
#include <functional>
#include <string>
#include <utility>
#include <vector>

namespace vandrel {

/// The folder with the game's tables; what is wrong in them goes into the report.
class TableFolder {
public:
    TableFolder(std::filesystem::path folder, TableReport& report);

    /// A file that is one record: settings, not a list of things.
    template <TableRecord T>
    [[nodiscard]] T readSettings(const std::string& file) {
        T settings;
        const Json content = read(file);
        TableRow row(content, file, "", _report);
        readFields(row, settings);
        (void)row.finish();
        return settings;
    }

    /// A file of records by their ids, in order. A bad one is left out.
    template <TableRecord T>
    [[nodiscard]] Catalogue<T> readCatalogue(const std::string& file) {
        Catalogue<T> records;
        readRows(file, [&](TableRow& row) {
            T record;
            record.id = row.id();
            readFields(row, record);
            if (row.finish()) (void)records.add(std::move(record));
        });
        return records;
    }

    /// Hands over each row of a file of records, for those that `readFields` alone can't fill.
    void readRows(const std::string& file, const std::function<void(TableRow& row)>& readRow);

    /// A file's content, an object or a list; an empty object when it cannot be read.
    [[nodiscard]] Json read(const std::string& file);

    /// Names of the JSON files in a folder below, in alphabetical order.
    [[nodiscard]] std::vector<std::string> filesIn(const std::string& folder);

    [[nodiscard]] TableReport& report() { return _report; }

private:
    std::filesystem::path _folder;
    TableReport& _report;
};

}  // namespace vandrel
