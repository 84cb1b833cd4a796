#pragma once

#include <nlohmann/json.hpp>

#include <algorithm>
#include <initializer_list>
#include <map>
#include <stdexcept>
#include <string>
#include <string_view>

namespace atelier {

/// A mistake in one of many recipes is found by that one's name.
template <class Make>
decltype(auto) naming(const std::string& name, Make make) {
    try {
        return make();
    } catch (const std::exception& mistake) {
        throw std::runtime_error(name + ": " + mistake.what());
    }
}

/// Whoever writes a recipe is told at once what it can't say, and what there is instead.
[[noreturn]] inline void refuseWord(const std::string& word, const char* what, const std::string& choices) {
    throw std::runtime_error(std::string("there is no ") + what + " \"" + word + "\"; there are" + choices);
}

/// For the members of a recipe: a misspelt one would silently leave something out.
inline void allowOnly(const nlohmann::json& recipe, std::initializer_list<std::string_view> words) {
    for (const auto& [word, value] : recipe.items()) {
        if (std::ranges::find(words, word) != words.end()) continue;
        std::string choices;
        for (const std::string_view known : words) choices.append(" ").append(known);
        refuseWord(word, "word", choices);
    }
}

/// `what` tells what is chosen: "landmark".
template <class Choice>
const Choice& choose(const std::map<std::string, Choice>& choices, const std::string& name,
                     const char* what) {
    const auto found = choices.find(name);
    if (found != choices.end()) return found->second;
    std::string names;
    for (const auto& [known, choice] : choices) names += " \"" + known + "\"";
    refuseWord(name, what, names);
}

}  // namespace atelier
