#include "boot/CommandLine.h"

#include "pelk/window/TouchScript.h"
#include "vandrel/ui/samples.h"

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <string_view>

namespace {

template <class Number>
bool readWhole(std::string_view text, Number& number) {
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size();
}

bool readSize(const std::string& text, CommandLine& line) {
    const std::size_t x = text.find('x');
    int width = 0, height = 0;
    if (x == std::string::npos || !readWhole(std::string_view(text).substr(0, x), width) ||
        !readWhole(std::string_view(text).substr(x + 1), height)) {
        return false;
    }
    line.size = {static_cast<double>(width), static_cast<double>(height)};
    return width > 0 && height > 0 && width <= 8192 && height <= 8192;
}

bool readScreenshot(const std::string& text, CommandLine& line) {
    const std::size_t at = text.rfind('@');
    auto& [file, frame] = line.window.screenshots.emplace_back();
    file = text.substr(0, at);
    return !file.empty() && (at == std::string::npos ||
                             (readWhole(std::string_view(text).substr(at + 1), frame) && frame > 0));
}

struct Option {
    const char* name;
    const char* value;  // nullptr where it takes none
    const char* help;
    bool (*read)(const std::string& value, CommandLine& line);
};

constexpr Option options[] = {
    {"--size", "WxH", "the window's size in pixels, 1136x640 by default", readSize},
    {"--frames", "N", "ends after so many frames, each a sixtieth of a second",
     [](const std::string& value, CommandLine& line) {
         return readWhole(value, line.window.frames) && line.window.frames > 0;
     }},
    {"--screenshot", "FILE[@FRAME]",
     "writes that frame, or the last one, as a PNG; ends there without --frames. May come several times",
     readScreenshot},
    {"--touches", "FILE", "plays touches and keys from a text file, see below",
     [](const std::string& value, CommandLine& line) { return !(line.window.touches = value).empty(); }},
    {"--userdata", "DIR", "where the player's files lie, build/run/userdata by default",
     [](const std::string& value, CommandLine& line) { return !(line.userdata = value).empty(); }},
    {"--server", "URL", "the game server as ws://HOST:PORT, by default the one that ./play opens here",
     [](const std::string& value, CommandLine& line) { return !(line.server = value).empty(); }},
    {"--packs", "URL", "where the pictures of later levels lie, by default below that server",
     [](const std::string& value, CommandLine& line) { return !(line.packs = value).empty(); }},
    {"--screen", "NAME", "opens one screen on a trial town, with made-up content; see below",
     [](const std::string& value, CommandLine& line) {
         return vandrel::findSample(line.screen = value) != nullptr;
     }},
    {"--skip-tutorial", nullptr, "opens everything that the first hour teaches, in the same trial town",
     [](const std::string&, CommandLine& line) { return line.skipsTutorial = true; }},
    {"--unlocked", nullptr,
     "the same at level 40, in another one, and nothing costs coins, gems, energy or time",
     [](const std::string&, CommandLine& line) { return line.isUnlocked = true; }},
    {"--seed", "N", "makes chance repeat itself",
     [](const std::string& value, CommandLine& line) { return readWhole(value, line.seed.emplace()); }},
    {"--debug", nullptr, "switches the developers' tools on and the music off",
     [](const std::string&, CommandLine& line) { return line.debug = true; }},
    {"--splash", nullptr, "begins with the game's name, as for players, also with --frames and --screenshot",
     [](const std::string&, CommandLine& line) { return line.splash = true; }},
    {"--services", nullptr,
     "store, social networks and browser play along; the log tells what they are asked",
     [](const std::string&, CommandLine& line) { return line.services = true; }},
    {"--help", nullptr, "this text", [](const std::string&, CommandLine& line) { return line.help = true; }},
};

std::string screenNames() {
    std::string names = "Screens:";
    for (const vandrel::Sample& sample : vandrel::samples()) names += std::string(" ") + sample.name;
    return names;
}

std::string usageOf(const Option& option) {
    return option.value ? std::string(option.name) + " " + option.value : option.name;
}

}  // namespace

std::optional<CommandLine> readCommandLine(const std::vector<std::string>& arguments) {
    CommandLine line;
    for (auto argument = arguments.begin(); argument != arguments.end(); ++argument) {
        const auto option = std::ranges::find(options, *argument, &Option::name);
        if (option == std::end(options)) {
            std::fprintf(stderr, "Unknown option %s; --help lists them.\n", argument->c_str());
            return std::nullopt;
        }
        const bool lacksValue = option->value && std::next(argument) == arguments.end();
        if (lacksValue || !option->read(option->value ? *++argument : "", line)) {
            std::fprintf(stderr, "Expected: %s\n", usageOf(*option).c_str());
            if (option->name == std::string_view("--screen"))
                std::fprintf(stderr, "%s\n", screenNames().c_str());
            return std::nullopt;
        }
    }
    return line;
}

std::string helpText() {
    std::string text = "Options:\n";
    for (const Option& option : options) {
        std::string usage = "  " + usageOf(option);
        usage.resize(30, ' ');
        text += usage + option.help + "\n";
    }
    text +=
        "\nTrial towns lie in build/run/trial and build/run/unlocked. "
        "With --userdata it is that town that loses its first hour.\n";
    return text + "\n" + screenNames() +
           "\n\nA file of touches has a step a line: its second, what happens, and where (pixels from the "
           "upper left):\n" +
           pelk::TouchScript::format;
}
