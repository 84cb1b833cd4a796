#pragma once

#include <cstddef>
#include <deque>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <utility>

namespace vandrel {

/// Records in the order of their file, each found by its `id`. A record never moves, so the game's objects
/// may point to theirs while the server's configuration changes it.
template <typename Record>
class Catalogue {
public:
    [[nodiscard]] Record* find(std::string_view id) {
        const auto position = _positions.find(id);
        return position == _positions.end() ? nullptr : &_records[position->second];
    }
    [[nodiscard]] const Record* find(std::string_view id) const {
        const auto position = _positions.find(id);
        return position == _positions.end() ? nullptr : &_records[position->second];
    }
    [[nodiscard]] bool contains(std::string_view id) const { return _positions.contains(id); }

    [[nodiscard]] std::size_t size() const { return _records.size(); }
    [[nodiscard]] auto begin() { return _records.begin(); }
    [[nodiscard]] auto end() { return _records.end(); }
    [[nodiscard]] auto begin() const { return _records.begin(); }
    [[nodiscard]] auto end() const { return _records.end(); }

    /// False when the id is taken: the first record stays.
    [[nodiscard]] bool add(Record record) {
        if (!_positions.emplace(record.id, _records.size()).second) return false;
        _records.push_back(std::move(record));
        return true;
    }

private:
    std::deque<Record> _records;
    std::map<std::string, std::size_t, std::less<>> _positions;
};

}  // namespace vandrel
