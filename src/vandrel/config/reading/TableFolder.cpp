#include "vandrel/config/reading/TableFolder.h"

#include "pelk/base/whyNoJson.h"

#include <algorithm>
#include <fstream>
#include <iterator>
#include <system_error>
#include <utility>

namespace vandrel {

TableFolder::TableFolder(std::filesystem::path folder, TableReport& report)
    : _folder(std::move(folder)), _report(report) {}

Json TableFolder::read(const std::string& file) {
    std::ifstream stream(_folder / file, std::ios::binary);
    if (!stream) {
        _report.push_back({file, "", "", "cannot be opened", true});
        return Json::object();
    }
    const std::string text{std::istreambuf_iterator<char>(stream), {}};
    std::optional<Json> content = pelk::parseJson(text);
    if (!content || !content->is_structured()) {
        _report.push_back({file, "", "", "is no JSON: " + pelk::whyNoJson(text), true});
        return Json::object();
    }
    return *std::move(content);
}

std::vector<std::string> TableFolder::filesIn(const std::string& folder) {
    std::vector<std::string> names;
    std::error_code error;
    for (const auto& entry : std::filesystem::directory_iterator(_folder / folder, error)) {
        if (entry.path().extension() == ".json") names.push_back(entry.path().filename().string());
    }
    if (error) _report.push_back({folder, "", "", "cannot be opened", true});
    std::ranges::sort(names);
    return names;
}

void TableFolder::readRows(const std::string& file, const std::function<void(TableRow&)>& readRow) {
    const Json content = read(file);
    for (const auto& [id, fields] : content.items()) {
        TableRow row(fields, file, id, _report);
        readRow(row);
    }
}

}  // namespace vandrel
