/*
 * Cuts text at a separator and reads whole words as numbers, turning each misfit into one kind of
 * error.
 */
#include "atelier/ui/words.h"

#include <stdexcept>

namespace atelier {

std::vector<std::string> splitWords(const std::string& text, char separator) {
    std::vector<std::string> words;
    size_t from = 0;
    for (size_t to = text.find(separator); to != std::string::npos; to = text.find(separator, from)) {
        words.push_back(text.substr(from, to - from));
        from = to + 1;
    }
    words.push_back(text.substr(from));
    return words;
}

double numberIn(const std::string& word) {
    size_t used = 0;
    double number = 0;
    try {
        number = std::stod(word, &used);
    } catch (const std::logic_error&) {
        // std::stod throws invalid_argument or out_of_range, both logic errors; zero sends them to
        // the same throw as "3px", where only 1 of 3 characters is used.
        used = 0;
    }
    if (used == 0 || used != word.size()) throw std::runtime_error("\"" + word + "\" is no number");
    return number;
}

}  // namespace atelier
