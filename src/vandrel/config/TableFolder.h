#pragma once

#include "vandrel/config/TableRow.h"

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

namespace vandrel {

/// The folder with the game's tables; what is wrong in them goes into the report.
class TableFolder {
public:
    TableFolder(std::filesystem::path folder, TableReport& report);

    /// A file's content, an object or a list; an empty object when it cannot be read.
    [[nodiscard]] Json read(const std::string& file);

    /// Names of the JSON files in a folder below, in alphabetical order.
    [[nodiscard]] std::vector<std::string> filesIn(const std::string& folder);

    /// A file that is one row: settings, not a list of things.
    void readSettings(const std::string& file, const std::function<void(TableRow& row)>& readFields);
    /// A file of rows by their ids, in order.
    void readRows(const std::string& file, const std::function<void(TableRow& row)>& readRow);

    [[nodiscard]] TableReport& report() { return _report; }

private:
    std::filesystem::path _folder;
    TableReport& _report;
};

}  // namespace vandrel
