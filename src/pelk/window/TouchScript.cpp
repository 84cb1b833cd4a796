#include "pelk/window/TouchScript.h"

#include "pelk/Platform.h"
#include "pelk/base/Log.h"
#include "pelk/window/WindowEvents.h"

#include <algorithm>
#include <sstream>

namespace pelk {
namespace {

constexpr double tapSeconds = 0.05;
constexpr double dragSeconds = 0.5;
constexpr int dragSteps = 30;

std::string restOf(std::istream& line) {
    std::string rest;
    std::getline(line >> std::ws, rest);
    return rest;
}

}  // namespace

TouchScript::TouchScript(std::string_view text) {
    std::istringstream lines{std::string(text)};
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        const std::size_t begin = line.find_first_not_of(" \t\r");
        if (begin == std::string::npos || line[begin] == '#') continue;
        if (!readLine(line)) {
            logLine(Severity::warning, "pelk.TouchScript",
                    "Line " + std::to_string(number) + " left out: " + line);
        }
    }
    std::ranges::stable_sort(_steps, {}, &Step::time);
}

bool TouchScript::readLine(std::string_view line) {
    std::istringstream words{std::string(line)};
    double time = 0;
    std::string what;
    if (!(words >> time >> what)) return false;

    if (what == "up") {
        _steps.push_back({time, Kind::up});
        return true;
    }
    if (what == "type" || what == "key" || what == "press" || what == "release") {
        const std::string text = restOf(words);
        if (text.empty()) return false;
        if (what == "type") _steps.push_back({time, Kind::type, {}, text});
        if (what == "key" || what == "press") _steps.push_back({time, Kind::press, {}, text});
        if (what == "key") _steps.push_back({time + tapSeconds, Kind::release, {}, text});
        if (what == "release") _steps.push_back({time, Kind::release, {}, text});
        return true;
    }

    Vec2 place, target;
    if (!(words >> place.x >> place.y)) return false;
    if (what == "drag") {
        if (!(words >> target.x >> target.y)) return false;
        addDrag(time, place, target);
        return true;
    }
    if (what == "move") {
        _steps.push_back({time, Kind::move, place});
        return true;
    }
    if (what != "down" && what != "tap") return false;
    _steps.push_back({time, Kind::down, place});
    if (what == "tap") _steps.push_back({time + tapSeconds, Kind::up});
    return true;
}

void TouchScript::addDrag(double time, Vec2 from, Vec2 to) {
    _steps.push_back({time, Kind::down, from});
    for (int i = 1; i <= dragSteps; ++i) {
        const double part = static_cast<double>(i) / dragSteps;
        _steps.push_back({time + dragSeconds * part, Kind::move, from + (to - from) * part});
    }
    _steps.push_back({time + dragSeconds, Kind::up});
}

void TouchScript::play(double now) {
    Input& input = platform().input;
    for (; _next < _steps.size() && _steps[_next].time <= now; ++_next) {
        const Step& step = _steps[_next];
        switch (step.kind) {
            case Kind::down:
                input.pointerMoved(step.position);
                input.pointerButton(true);
                break;
            case Kind::move:
                input.pointerMoved(step.position);
                break;
            case Kind::up:
                input.pointerButton(false);
                break;
            case Kind::press:
                reportKey(step.text, true);
                break;
            case Kind::release:
                reportKey(step.text, false);
                break;
            case Kind::type:
                platform().keyboard.typed(step.text);
                break;
        }
    }
}

}  // namespace pelk
