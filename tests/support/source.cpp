#include "support/source.h"

#include <filesystem>
#include <fstream>
#include <iterator>

namespace test {

std::string source(const std::string& path) { return SOURCE_DIR "/" + path; }

std::set<std::string> quotedIn(const std::string& folder) {
    std::set<std::string> words;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(source(folder))) {
        if (!entry.is_regular_file()) continue;
        std::ifstream file(entry.path());
        const std::string text{std::istreambuf_iterator<char>(file), {}};
        // Every second piece between quotes is a name; behind an odd quote it is the others.
        for (std::size_t from = 0, to; (to = text.find('"', from)) != std::string::npos; from = to + 1)
            words.insert(text.substr(from, to - from));
    }
    return words;
}

}  // namespace test
