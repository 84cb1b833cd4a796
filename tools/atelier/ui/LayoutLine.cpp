#include "atelier/ui/LayoutLine.h"

#include "atelier/recipes/words.h"
#include "atelier/ui/words.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>

namespace atelier {

namespace {

std::string withLineFeeds(std::string text) {
    for (size_t at = text.find("\\n"); at != std::string::npos; at = text.find("\\n", at))
        text.replace(at, 2, "\n");
    return text;
}

}  // namespace

LayoutLine::LayoutLine(const std::string& line) {
    std::string plain = line;
    if (const size_t open = line.find('"'); open != std::string::npos) {
        const size_t close = line.find('"', open + 1);
        if (close == std::string::npos) throw std::runtime_error("the example has no closing quote");
        _example = withLineFeeds(line.substr(open + 1, close - open - 1));
        plain = line.substr(0, open) + line.substr(close + 1);
    }
    std::istringstream words(plain);
    for (std::string word; words >> word;) {
        if (word.starts_with('#')) break;
        std::replace(word.begin(), word.end(), '~', ' ');
        const size_t equals = word.find('=');
        if (equals == std::string::npos) {
            _words.push_back(word);
        } else {
            _options[word.substr(0, equals)] = word.substr(equals + 1);
        }
    }
}

const std::string& LayoutLine::word(size_t place) const {
    if (place >= _words.size()) throw std::runtime_error("word " + std::to_string(place + 1) + " is missing");
    return _words[place];
}

double LayoutLine::number(size_t place) const { return numberIn(word(place)); }

bool LayoutLine::has(const std::string& word) const {
    return std::find(_words.begin(), _words.end(), word) != _words.end();
}

std::vector<std::string> LayoutLine::wordsFrom(size_t place) const {
    if (place >= _words.size()) return {};
    return {_words.begin() + static_cast<std::ptrdiff_t>(place), _words.end()};
}

const std::string* LayoutLine::find(const std::string& key) const {
    _asked.insert(key);
    const auto found = _options.find(key);
    return found == _options.end() ? nullptr : &found->second;
}

void LayoutLine::refuseOtherOptions() const {
    for (const auto& [key, value] : _options) {
        if (_asked.contains(key)) continue;
        std::string choices;
        for (const std::string& known : _asked) choices += " " + known;
        refuseWord(key, "option", choices);
    }
}

std::string LayoutLine::option(const std::string& key, const std::string& usual) const {
    const std::string* found = find(key);
    return found ? *found : usual;
}

double LayoutLine::numberOption(const std::string& key, double usual) const {
    const std::string* found = find(key);
    return found ? numberIn(*found) : usual;
}

Point LayoutLine::pointOption(const std::string& key, Point usual) const {
    const std::string* found = find(key);
    if (!found) return usual;
    const std::vector<std::string> pair = splitWords(*found, ',');
    if (pair.size() != 2) throw std::runtime_error(key + " needs two numbers");
    return {numberIn(pair[0]), numberIn(pair[1])};
}

}  // namespace atelier
