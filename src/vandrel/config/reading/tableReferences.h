#pragma once

#include "vandrel/config/reading/Catalogue.h"
#include "vandrel/config/reading/TableReport.h"

#include <string>
#include <vector>

namespace vandrel {

/// Takes the ids out of a record's list that the catalogue does not know, and reports each.
template <typename Record>
void keepKnownIds(std::vector<std::string>& ids, const Catalogue<Record>& catalogue, const std::string& file,
                  const std::string& owner, const std::string& field, TableReport& report) {
    std::erase_if(ids, [&](const std::string& id) {
        if (catalogue.contains(id)) return false;
        report.push_back(namesUnknown(id, file, owner, field));
        return true;
    });
}

/// For an id whose record can't do without it.
template <typename Record>
void expectKnownId(const std::string& id, const Catalogue<Record>& catalogue, const std::string& file,
                   const std::string& owner, const std::string& field, TableReport& report) {
    std::vector<std::string> ids = {id};
    keepKnownIds(ids, catalogue, file, owner, field, report);
}

}  // namespace vandrel
