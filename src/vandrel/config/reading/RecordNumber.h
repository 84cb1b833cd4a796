#pragma once

#include <optional>
#include <string_view>
#include <variant>

namespace vandrel {

/// A number of a record: what our tables call it, what the server does, and where it is kept. The tables are
/// read by these rows, and so is what the server sends and is sent; a new number needs no more than its row.
template <class Record>
struct RecordNumber {
    struct Traits {
        bool isRequired = false;  ///< by the tables
        bool isReach = false;     ///< a distance in cells, at most as long as a city
        bool isServers = false;   ///< only the server tells it; what it leaves out stays as it is
    };

    std::string_view inTables;   ///< empty when the tables don't tell it
    std::string_view forServer;  ///< empty when it isn't the server's business
    std::variant<int Record::*, double Record::*, std::optional<int> Record::*,
                 std::optional<double> Record::*>
        value;
    Traits traits{};
};

}  // namespace vandrel
