/*
 * Helpers that compare, clean, cut and fill texts. They work byte by byte and without the locale,
 * so bytes outside ASCII pass through unchanged. Most take a view and return a string of their
 * own, which stays valid when the source is gone.
 */
#include "quarlo/base/strings.h"

#include "pelk/base/guard.h"

#include <algorithm>

namespace quarlo {
namespace {

constexpr std::string_view spaces = " \t\n\v\f\r";

bool isSpace(char c) { return spaces.find(c) != std::string_view::npos; }

char lower(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c; }

}  // namespace

std::string toLower(std::string_view text) {
    std::string result(text);
    std::ranges::transform(result, result.begin(), lower);
    return result;
}

bool compareIgnoreCase(std::string_view a, std::string_view b) {
    return std::ranges::equal(a, b, {}, lower, lower);
}

std::string trimLeft(std::string_view text) {
    // In a text of white space alone nothing is found; min then turns npos into the size, since
    // removing more than there is would be undefined.
    text.remove_prefix(std::min(text.find_first_not_of(spaces), text.size()));
    return std::string(text);
}

std::string trimRight(std::string_view text) {
    // When nothing is found, npos + 1 wraps round to 0 and the result is empty.
    return std::string(text.substr(0, text.find_last_not_of(spaces) + 1));
}

std::string trim(std::string_view text) { return trimLeft(trimRight(text)); }

std::string withoutSpaces(std::string_view text) {
    std::string result(text);
    std::erase_if(result, isSpace);
    return result;
}

std::vector<std::string> explode(std::string_view text, std::string_view separator) {
    // An empty separator would be found at 0 each time and remove nothing, so the loop below would
    // never end.
    if (!pelk::expect(!separator.empty(), "nothing to cut a text at")) return {std::string(text)};
    std::vector<std::string> pieces;
    while (true) {
        const std::size_t end = text.find(separator);
        // At the last piece `end` is npos, and substr takes all that is left: "a,,b" gives "a", ""
        // and "b".
        pieces.emplace_back(text.substr(0, end));
        if (end == std::string_view::npos) return pieces;
        text.remove_prefix(end + separator.size());
    }
}

std::vector<std::string> explodeAtSpaces(std::string_view text) {
    std::vector<std::string> pieces(1);
    bool inGap = false;
    for (const char c : text) {
        const bool space = isSpace(c);
        // Only the first character of a gap opens a piece. White space at either end therefore
        // leaves an empty piece there: " a  b" gives "", "a" and "b".
        if (space && !inGap) pieces.emplace_back();
        if (!space) pieces.back() += c;
        inGap = space;
    }
    return pieces;
}

std::optional<bool> toboolean(std::string_view text) {
    if (text != "true" && text != "false") return std::nullopt;
    return text == "true";
}

std::string replaceAll(std::string text, std::string_view what, std::string_view with) {
    // The search goes on behind the inserted text, so replacing "a" with "aa" doesn't find its own
    // result again.
    for (std::size_t at = text.find(what); at != std::string::npos; at = text.find(what, at + with.size())) {
        text.replace(at, what.size(), with);
    }
    return text;
}

std::string pad(std::string text, std::size_t width, char fill) {
    if (text.size() < width) text.insert(0, width - text.size(), fill);
    return text;
}

}  // namespace quarlo
