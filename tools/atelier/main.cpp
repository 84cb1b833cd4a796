#include "atelier/Areas.h"
#include "atelier/bake/Bakery.h"
#include "atelier/bake/Image.h"
#include "atelier/check/Contract.h"

#include <chrono>
#include <iostream>
#include <map>
#include <optional>
#include <stdexcept>
#include <string>

namespace {

using namespace atelier;

constexpr const char* usage =
    "usage: atelier bake --art DIR --data DIR --out BUNDLE [--classes large,small]\n"
    "       atelier check --out BUNDLE [--art DIR]      lists what the game asks for and the bundle lacks\n"
    "       atelier sheet NAME --out FILE.png [--art DIR] [--data DIR]\n"
    "       atelier sheets [--art DIR] [--data DIR]     lists them\n";

struct Arguments {
    std::string command, name;
    std::map<std::string, std::string> options;

    [[nodiscard]] std::string option(const std::string& key, std::optional<std::string> fallback = {}) const {
        const auto found = options.find(key);
        if (found != options.end()) return found->second;
        if (!fallback) throw std::invalid_argument("--" + key + " is missing");
        return *fallback;
    }
    [[nodiscard]] Art art() const { return {option("art", "art"), option("data", "data")}; }
};

Arguments readArguments(int count, char** words) {
    Arguments arguments;
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        if (word.starts_with("--")) {
            if (++i == count) throw std::invalid_argument(word + " needs a value");
            arguments.options[word.substr(2)] = words[i];
        } else if (arguments.command.empty()) {
            arguments.command = word;
        } else {
            arguments.name = word;
        }
    }
    return arguments;
}

int bakeBundle(const Arguments& arguments) {
    std::vector<ResolutionClass> classes{standardClass};
    const std::string wanted = arguments.option("classes", "");
    if (wanted.find("large") != std::string::npos) classes.push_back(largeClass);
    if (wanted.find("small") != std::string::npos) classes.push_back(smallClass);

    const auto start = std::chrono::steady_clock::now();
    const BakeResult result = bake(areas(), arguments.art(), arguments.option("out"), classes);
    const std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - start;
    std::cout << "Baked " << result.baked << " of " << result.baked + result.unchanged + result.failed
              << " jobs in " << seconds.count() << " s.\n";
    return result.failed ? 1 : 0;
}

int checkBundle(const Arguments& arguments) {
    const auto missing = findMissing(arguments.art().recipes / "contract", arguments.option("out"));
    for (const std::string& line : missing) std::cout << line << "\n";
    std::cout << missing.size() << " missing\n";
    return missing.empty() ? 0 : 1;
}

int drawSheet(const Arguments& arguments) {
    for (const Area& area : areas()) {
        for (const Sheet& sheet : area.sheets(arguments.art())) {
            if (arguments.command == "sheets") std::cout << sheet.name << "\n";
            if (sheet.name != arguments.name) continue;
            const Image image = render({sheet.name, {0, 0, sheet.width, sheet.height}, sheet.draw}, 1);
            writeWhole(arguments.option("out"), encodePng(image));
            return 0;
        }
    }
    if (arguments.command == "sheets") return 0;
    throw std::invalid_argument("there is no sheet named \"" + arguments.name + "\"");
}

int run(const Arguments& arguments) {
    if (arguments.command == "bake") return bakeBundle(arguments);
    if (arguments.command == "check") return checkBundle(arguments);
    if (arguments.command == "sheet" || arguments.command == "sheets") return drawSheet(arguments);
    std::cerr << usage;
    return 2;
}

}  // namespace

int main(int count, char** words) {
    try {
        return run(readArguments(count, words));
    } catch (const std::exception& error) {
        std::cerr << "atelier: " << error.what() << "\n";
        return 1;
    }
}
