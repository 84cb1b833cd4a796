#include "atelier/ui/Layout.h"

#include "atelier/bake/BundleWriter.h"
#include "atelier/draw/ColourNames.h"
#include "atelier/ui/LayoutLine.h"
#include "atelier/ui/words.h"

#include <algorithm>
#include <cmath>
#include <sstream>
#include <stdexcept>
#include <utility>

namespace atelier {

bool fits(const std::string& name, const std::string& pattern) {
    if (!pattern.ends_with('*')) return name == pattern;
    return name.starts_with(pattern.substr(0, pattern.size() - 1));
}

namespace {

// Screen pixels for each unit at 1136 x 640, by the size method that the game names for the skeleton.
double pixelsOf(const std::string& method) {
    static const std::map<std::string, double> pixels{{"ui", 0.5},
                                                      {"popups", 0.5},
                                                      {"ui_width", 1136.0 / 2048},
                                                      {"vertical_ui", 640.0 / 1536},
                                                      {"map", 0.5}};
    const auto found = pixels.find(method);
    if (found == pixels.end()) throw std::runtime_error("there is no size method \"" + method + "\"");
    return found->second;
}

std::string replaced(std::string text, const std::string& what, const std::string& with) {
    for (size_t at = text.find(what); at != std::string::npos; at = text.find(what, at + with.size())) {
        text.replace(at, what.size(), with);
    }
    return text;
}

class LayoutReader {
public:
    LayoutReader(std::string bundleName, std::string source) : _source(std::move(source)) {
        _layout.bundleName = std::move(bundleName);
    }

    Layout read(const std::string& text) {
        std::istringstream lines(text);
        int number = 0;
        for (std::string line; std::getline(lines, line);) {
            _number = ++number;
            try {
                take(line);
            } catch (const std::exception& mistake) {
                throw std::runtime_error(place() + ": " + mistake.what());
            }
        }
        if (_repeating) throw std::runtime_error(_source + ": \"repeat\" has no \"end\"");
        return std::move(_layout);
    }

private:
    struct Repeat {
        int from, to, columns;
        Point step, rowStep;
        std::vector<std::pair<int, std::string>> lines;  // with their numbers
        int openBlocks = 0;                              // inside the repeated lines
    };

    /// Of the line that is being read, for whoever has written it.
    [[nodiscard]] std::string place() const { return _source + ", line " + std::to_string(_number); }

    void take(const std::string& line) {
        const LayoutLine words(line);
        if (words.isEmpty()) return;
        if (_repeating) {
            if (words.word(0) == "group" || words.word(0) == "repeat") ++_repeating->openBlocks;
            if (words.word(0) != "end" || _repeating->openBlocks-- > 0) {
                _repeating->lines.emplace_back(_number, line);
                return;
            }
        }
        follow(words);
    }

    void follow(const LayoutLine& line) {
        static const std::map<std::string, void (LayoutReader::*)(const LayoutLine&)> statements{
            {"method", &LayoutReader::method},   {"page", &LayoutReader::page},
            {"regions", &LayoutReader::regions}, {"texts", &LayoutReader::texts},
            {"pic", &LayoutReader::picture},     {"tap", &LayoutReader::touchArea},
            {"text", &LayoutReader::text},       {"button", &LayoutReader::button},
            {"window", &LayoutReader::window},   {"close", &LayoutReader::close},
            {"group", &LayoutReader::group},     {"skin", &LayoutReader::skin},
            {"anim", &LayoutReader::animation},  {"move", &LayoutReader::track},
            {"scale", &LayoutReader::track},     {"turn", &LayoutReader::track},
            {"fade", &LayoutReader::track},      {"repeat", &LayoutReader::repeat},
            {"end", &LayoutReader::end},         {"popup", &LayoutReader::popupAnimations},
        };
        const auto found = statements.find(line.word(0));
        if (found == statements.end()) throw std::runtime_error("\"" + line.word(0) + "\" is no statement");
        (this->*found->second)(line);
        line.refuseOtherOptions();
    }

    void page(const LayoutLine& line) { _layout.page = line.word(1); }
    void regions(const LayoutLine& line) { _layout.regions = line.word(1); }
    // texts prop: the engine's own player shows them.
    void texts(const LayoutLine& line) { _hasPropTexts = line.word(1) == "prop"; }
    void method(const LayoutLine& line) { _layout.pixels = pixelsOf(line.word(1)); }

    // --- items

    LayoutItem itemOf(const LayoutLine& line) const {
        return {.slot = line.word(1),
                .place = Point{line.number(2), line.number(3)} + _shift,
                .width = line.number(4),
                .height = line.number(5),
                .key = line.option("key"),
                .turn = line.numberOption("turn", 0),
                .scale = line.numberOption("scale", 1)};
    }

    LayoutItem& put(LayoutItem item) {
        item.group = _group;
        item.skins = _skins;
        item.line = place();
        return _layout.items.emplace_back(std::move(item));
    }

    void picture(const LayoutLine& line) {
        LayoutItem item = itemOf(line);
        item.recipe = line.word(6);
        item.isGlow = line.has("glow");
        item.isTintedByCode = line.has("tinted");
        item.isMirrored = line.has("mirrored");
        item.colour.a = line.numberOption("alpha", 1);
        if (const std::string tint = line.option("tint"); !tint.empty()) item.colour = colourNamed(tint);
        put(std::move(item));
    }

    // Something invisible that takes touches.
    void touchArea(const LayoutLine& line) {
        LayoutItem item = itemOf(line);
        item.recipe = "empty";
        put(std::move(item));
    }

    // text TAG x y w h SIZE COLOUR[/EDGE] [left|right] [top|bottom] [box=FX,FY] [off=X,Y] "Example"
    void text(const LayoutLine& line) {
        LayoutItem item = itemOf(line);
        TextStyle style{
            .tag = line.word(1), .size = static_cast<int>(line.number(6)), .example = line.example()};
        const std::vector<std::string> colours = splitWords(line.word(7), '/');
        item.colour = colourNamed(colours.front());
        if (colours.size() > 1) style.edge = outlineOf(colourNamed(colours[1]));
        if (line.has("left")) style.horizontal = Side::start;
        if (line.has("right")) style.horizontal = Side::end;
        if (line.has("top")) style.vertical = Side::start;
        if (line.has("bottom")) style.vertical = Side::end;
        const Point box = line.pointOption("box", {1, 1});
        style.boxScaleX = box.x;
        style.boxScaleY = box.y;
        style.offset = line.pointOption("off", {0, 0});
        style.isForProp = _hasPropTexts;
        checkLetters(style);
        item.isTintedByCode = line.has("tinted");
        item.text = std::move(style);
        put(std::move(item));
    }

    // Texts without an example are those that the game leaves empty.
    void checkLetters(const TextStyle& style) const {
        constexpr long least = 18;
        const long height = std::lround(2 * style.size * _layout.pixels);
        if (height >= least || style.example.find_first_not_of(' ') == std::string::npos) return;
        throw std::runtime_error("the letters of " + style.tag + " would be " + std::to_string(height) +
                                 " pixels high on a phone, " + std::to_string(least) + " is the least");
    }

    // button SLOT x y w h RECIPE [icon=ICON] [iconslot=SLOT] [iconkey=KEY] [glow=SLOT|none] [iconglow=SLOT]
    // [tap=SLOT]
    //
    // A plate with an icon, and copies that light up while a finger lies on it.
    void button(const LayoutLine& line) {
        const std::string slot = line.word(1);
        if (const std::string area = line.option("tap"); !area.empty()) {
            LayoutItem item = itemOf(line);
            item.slot = area;
            item.key.clear();
            item.recipe = "empty";
            put(std::move(item));
        }
        LayoutItem plate = itemOf(line);
        plate.recipe = line.word(6);
        put(plate);

        std::optional<LayoutItem> icon;
        if (const std::string name = line.option("icon"); !name.empty()) {
            icon = iconOn(plate, name);
            icon->place = icon->place + line.pointOption("iconat", {0, 0});
            icon->slot = line.option("iconslot", slot + "_icon");
            icon->key = line.option("iconkey");
            icon->width = icon->height = icon->width * line.numberOption("iconsize", 1);
            put(*icon);
        }
        putGlow(plate, line.option("glow", slot + "_additive"));
        if (icon) putGlow(*icon, line.option("iconglow", "none"));
    }

    void putGlow(LayoutItem item, const std::string& slot) {
        if (slot == "none") return;
        item.slot = slot;
        item.isGlow = true;
        put(std::move(item));
    }

    LayoutItem iconOn(const LayoutItem& plate, const std::string& icon) const {
        const std::string kind = splitWords(plate.recipe, ':').front();
        LayoutItem item = plate;
        if (kind == "button") {
            const bool isLong = plate.width > plate.height * 1.3;
            item.width = item.height = plate.height * 0.7;
            item.place =
                plate.place + Point{isLong ? plate.height * 0.62 - plate.width / 2 : 0, plate.height * 0.05};
            item.recipe = "icon:" + icon;
        } else if (kind == "main") {
            item.width = item.height = plate.height * 0.94;
            item.place.y += plate.height * 0.05;
            item.recipe = "sticker:" + icon;
        } else {
            item.width = item.height = plate.height * 0.65;
            item.place.y += plate.height * 0.03;
            item.recipe = "icon:" + icon;
        }
        return item;
    }

    // window W H FRAME [RIBBON TAG "Example"] [at=X,Y] [ribbon=WIDTH] [with=rays:0.3]
    //
    // A painted frame, with the title on a ribbon at its upper edge.
    void window(const LayoutLine& line) {
        const double width = line.number(1), height = line.number(2);
        const Point middle = line.pointOption("at", {0, 0}) + _shift;
        const std::string extras = line.option("with");
        put({.slot = "frame",
             .place = middle,
             .width = width,
             .height = height,
             .recipe = "window:" + line.word(3) + (extras.empty() ? "" : ":" + extras)});
        if (line.has("flags")) {
            put({.slot = "flags",
                 .place = middle + Point{0, height / 2 - 76},
                 .width = width - 56,
                 .height = 104,
                 .recipe = "bunting"});
        }
        if (line.count() < 6) return;

        const double ribbon = line.numberOption("ribbon", std::min(width - 200, 960.0));
        const Point title = middle + Point{0, height / 2 - 15};
        put({.slot = "ribbon",
             .place = title - Point{0, 15},  // its ends hang lower than its middle
             .width = ribbon,
             .height = 146,
             .recipe = "ribbon:" + line.word(4)});
        put({.slot = line.word(5),
             .place = title,
             .width = ribbon - 180,
             .height = 80,
             .text = TextStyle{.tag = line.word(5),
                               .size = static_cast<int>(line.numberOption("size", 34)),
                               .edge = outlineOf(colourNamed(line.word(4))),
                               .example = line.example()}})
            .colour = snow;
    }

    // close X Y [SLOT]: the round red button at a window's corner.
    void close(const LayoutLine& line) {
        const std::string slot = line.count() > 3 ? line.word(3) : "cancel";
        std::string text =
            "button " + slot + " " + line.word(1) + " " + line.word(2) + " 116 116 round:cherry icon=cross";
        for (const char* option : {"key", "iconkey", "iconslot", "glow", "iconglow"}) {
            if (const std::string value = line.option(option); !value.empty())
                text += " " + std::string(option) + "=" + value;
        }
        button(LayoutLine(text));
    }

    // group NAME x y: what follows, up to "end", moves together; its places count from there.
    void group(const LayoutLine& line) {
        _group = line.word(1);
        _layout.groups.push_back({_group, Point{line.number(2), line.number(3)} + _shift});
        _groupShift = _shift;
        _shift = {0, 0};
    }

    // skin NAME...: what follows belongs to these looks; "skin" alone returns to every look.
    void skin(const LayoutLine& line) {
        _skins = line.wordsFrom(1);
        for (const std::string& name : _skins) {
            const auto& known = _layout.skins;
            if (name != "default" && std::find(known.begin(), known.end(), name) == known.end())
                _layout.skins.push_back(name);
        }
    }

    // --- repetition

    // repeat FROM TO DX DY [columns=N] [row=DX,DY]: what follows, up to "end", once for each number; {n} is
    // the number, {nn} the same with two digits.
    void repeat(const LayoutLine& line) {
        _repeating = Repeat{.from = static_cast<int>(line.number(1)),
                            .to = static_cast<int>(line.number(2)),
                            .columns = static_cast<int>(line.numberOption("columns", 1e6)),
                            .step = {line.number(3), line.number(4)},
                            .rowStep = line.pointOption("row", {0, 0}),
                            .lines = {}};
    }

    void end(const LayoutLine&) {
        if (!_repeating) {
            _group.clear();
            _shift = _groupShift;
            return;
        }
        const Repeat pattern = *std::exchange(_repeating, std::nullopt);
        const Point before = _shift;
        for (int n = pattern.from; n <= pattern.to; ++n) {
            const int place = n - pattern.from;
            _shift = before + pattern.step * (place % pattern.columns) +
                     pattern.rowStep * (place / pattern.columns);
            const std::string number = std::to_string(n);
            for (const auto& [lineNumber, line] : pattern.lines) {
                _number = lineNumber;
                take(replaced(replaced(line, "{nn}", n < 10 ? "0" + number : number), "{n}", number));
            }
        }
        _shift = before;
    }

    // --- animations

    // anim NAME,... PRESET [TARGET:PRESET...] [hide=TARGET,...] [length=S]
    void animation(const LayoutLine& line) {
        for (const std::string& name : splitWords(line.word(1), ',')) addAnimation(name, line);
    }

    void addAnimation(const std::string& name, const LayoutLine& line) {
        LayoutAnimation animation{
            .name = name, .motions = {{"", line.word(2)}}, .length = line.numberOption("length", 0)};
        for (const std::string& word : line.wordsFrom(3)) {
            const size_t colon = word.find(':');
            if (colon == std::string::npos) throw std::runtime_error("\"" + word + "\" names no motion");
            const std::vector<std::string> timed = splitWords(word.substr(colon + 1), '@');
            animation.motions.push_back(
                {word.substr(0, colon), timed[0], timed.size() > 1 ? numberIn(timed[1]) : 0});
        }
        if (const std::string hidden = line.option("hide"); !hidden.empty())
            animation.hidden = splitWords(hidden, ',');
        _layout.animations.push_back(std::move(animation));
    }

    // popup NAME NAME NAME: how popups come, rest and go.
    void popupAnimations(const LayoutLine& line) {
        const char* presets[] = {"open", "rest", "shut"};
        for (size_t i = 1; i < line.count() && i < 4; ++i) {
            _layout.animations.push_back({.name = line.word(i), .motions = {{"", presets[i - 1]}}});
        }
    }

    // move|scale TARGET T,X,Y ..., turn TARGET T,DEGREES ..., fade TARGET T,ALPHA ...: keys for the animation
    // above.
    void track(const LayoutLine& line) {
        static const std::map<std::string, LayoutTrack::Kind> kinds{{"move", LayoutTrack::Kind::move},
                                                                    {"scale", LayoutTrack::Kind::scale},
                                                                    {"turn", LayoutTrack::Kind::turn},
                                                                    {"fade", LayoutTrack::Kind::fade}};
        if (_layout.animations.empty()) throw std::runtime_error("keys need an animation above them");
        const std::string target = line.word(1) == "all" ? "" : line.word(1);
        LayoutTrack track{.kind = kinds.at(line.word(0)), .target = target, .keys = {}};
        const bool hasPoints =
            track.kind == LayoutTrack::Kind::move || track.kind == LayoutTrack::Kind::scale;
        const size_t count = hasPoints ? 3 : 2;
        for (const std::string& word : line.wordsFrom(2)) {
            const std::vector<std::string> values = splitWords(word, ',');
            std::array<double, 3> key{};
            if (values.size() != count)
                throw std::runtime_error("\"" + word + "\" needs " + std::to_string(count) + " numbers");
            for (size_t i = 0; i < count; ++i) key[i] = numberIn(values[i]);
            track.keys.push_back(key);
        }
        _layout.animations.back().tracks.push_back(std::move(track));
    }

    Layout _layout;
    std::string _source;
    int _number = 0;
    std::string _group;
    bool _hasPropTexts = false;
    std::vector<std::string> _skins;
    std::optional<Repeat> _repeating;
    Point _shift{0, 0}, _groupShift{0, 0};
};

}  // namespace

Layout parseLayout(const std::string& text, const std::string& bundleName) {
    return LayoutReader(bundleName, bundleName).read(text);
}

Layout readLayout(const std::filesystem::path& file, const std::string& bundleName) {
    return LayoutReader(bundleName, file.string()).read(readWhole(file));
}

}  // namespace atelier
