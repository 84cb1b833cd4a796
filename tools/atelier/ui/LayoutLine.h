#pragma once

#include "atelier/draw/Geometry.h"

#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace atelier {

/// A line of a layout file, taken apart: words in their order, options ("key=value") and an example in
/// quotes.
class LayoutLine {
public:
    explicit LayoutLine(const std::string& line);

    [[nodiscard]] bool isEmpty() const { return _words.empty(); }
    [[nodiscard]] size_t count() const { return _words.size(); }
    /// Throws when the line is too short.
    [[nodiscard]] const std::string& word(size_t place) const;
    [[nodiscard]] double number(size_t place) const;
    [[nodiscard]] bool has(const std::string& word) const;
    [[nodiscard]] std::vector<std::string> wordsFrom(size_t place) const;

    [[nodiscard]] std::string option(const std::string& key, const std::string& usual = "") const;
    [[nodiscard]] double numberOption(const std::string& key, double usual) const;
    [[nodiscard]] Point pointOption(const std::string& key, Point usual) const;
    [[nodiscard]] const std::string& example() const { return _example; }
    /// Throws when the line has an option that nobody has asked for: misspelt, it would silently do nothing.
    void refuseOtherOptions() const;

private:
    [[nodiscard]] const std::string* find(const std::string& key) const;

    std::vector<std::string> _words;
    std::map<std::string, std::string> _options;
    mutable std::set<std::string> _asked;
    std::string _example;
};

}  // namespace atelier
