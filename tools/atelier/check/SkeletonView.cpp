#include "atelier/check/SkeletonView.h"

#include <cairo.h>
#include <nlohmann/json.hpp>

#include <algorithm>
#include <cmath>
#include <sstream>

namespace atelier {

using OrderedJson = nlohmann::ordered_json;

struct SkeletonView::File {
    OrderedJson json;
};

namespace {

Colour colourOf(const std::string& text) {
    const auto channel = [&](size_t i) { return std::stoul(text.substr(2 * i, 2), nullptr, 16) / 255.0; };
    return {channel(0), channel(1), channel(2), channel(3)};
}

// The two keys around a time and how far it lies between them.
struct Between {
    const OrderedJson *from, *to;
    double share;
};

Between keysAround(const OrderedJson& keys, double time) {
    if (time <= keys.front()["time"].get<double>()) return {&keys.front(), &keys.front(), 0};
    for (size_t i = 1; i < keys.size(); ++i) {
        const double start = keys[i - 1]["time"], end = keys[i]["time"];
        if (time < end) return {&keys[i - 1], &keys[i], (time - start) / (end - start)};
    }
    return {&keys.back(), &keys.back(), 0};
}

double valueAt(const OrderedJson& keys, const char* name, double time) {
    const auto [from, to, share] = keysAround(keys, time);
    const double start = from->value(name, 0.0), end = to->value(name, 0.0);
    return start + (end - start) * share;
}

const OrderedJson* find(const OrderedJson& object, std::initializer_list<std::string> path) {
    const OrderedJson* at = &object;
    for (const std::string& name : path) {
        const auto found = at->find(name);
        if (found == at->end()) return nullptr;
        at = &*found;
    }
    return at;
}

// A place in the plane: x and y axes and an origin, y up.
struct Frame {
    double xx = 1, xy = 0, yx = 0, yy = 1, x = 0, y = 0;
    double rotation = 0, scaleX = 1, scaleY = 1;

    [[nodiscard]] Point apply(Point p) const { return {xx * p.x + yx * p.y + x, xy * p.x + yy * p.y + y}; }
};

Frame boneFrame(const Frame& parent, Point place, double rotation, double scaleX, double scaleY) {
    Frame frame;
    const Point origin = parent.apply(place);
    frame.x = origin.x;
    frame.y = origin.y;
    frame.rotation = parent.rotation + rotation;
    frame.scaleX = parent.scaleX * scaleX;
    frame.scaleY = parent.scaleY * scaleY;
    const double angle = frame.rotation * pi / 180;
    frame.xx = std::cos(angle) * frame.scaleX;
    frame.xy = std::sin(angle) * frame.scaleX;
    frame.yx = -std::sin(angle) * frame.scaleY;
    frame.yy = std::cos(angle) * frame.scaleY;
    return frame;
}

}  // namespace

SkeletonView::SkeletonView(const std::string& json, FindPicture findPicture)
    : _file(std::make_shared<File>(File{OrderedJson::parse(json)})), _findPicture(std::move(findPicture)) {}

std::vector<std::string> SkeletonView::animations() const {
    std::vector<std::string> names;
    for (const auto& [name, animation] : _file->json["animations"].items()) names.push_back(name);
    return names;
}

std::vector<std::string> SkeletonView::skins() const {
    std::vector<std::string> names;
    for (const auto& [name, skin] : _file->json["skins"].items()) names.push_back(name);
    return names;
}

double SkeletonView::length(const std::string& animation) const {
    double length = 0;
    for (const char* part : {"bones", "slots"}) {
        const OrderedJson* moves = find(_file->json["animations"], {animation, part});
        if (!moves) continue;
        for (const auto& timelines : *moves) {
            for (const auto& keys : timelines) length = std::max(length, keys.back()["time"].get<double>());
        }
    }
    return length;
}

std::vector<SkeletonView::Placed> SkeletonView::pose(const std::string& animation, const std::string& skin,
                                                     double time) const {
    const OrderedJson& file = _file->json;
    const OrderedJson nothing = OrderedJson::object();
    const OrderedJson* moves = find(file["animations"], {animation});
    if (!moves) moves = &nothing;

    std::map<std::string, Frame> bones;
    for (const OrderedJson& bone : file["bones"]) {
        const std::string name = bone["name"];
        Point place{bone.value("x", 0.0), bone.value("y", 0.0)};
        double rotation = bone.value("rotation", 0.0), scaleX = bone.value("scaleX", 1.0),
               scaleY = bone.value("scaleY", 1.0);
        if (const OrderedJson* keys = find(*moves, {"bones", name, "translate"})) {
            place = place + Point{valueAt(*keys, "x", time), valueAt(*keys, "y", time)};
        }
        if (const OrderedJson* keys = find(*moves, {"bones", name, "rotate"}))
            rotation += valueAt(*keys, "angle", time);
        if (const OrderedJson* keys = find(*moves, {"bones", name, "scale"})) {
            scaleX *= valueAt(*keys, "x", time);
            scaleY *= valueAt(*keys, "y", time);
        }
        bones[name] = boneFrame(bone.contains("parent") ? bones.at(bone["parent"]) : Frame{}, place, rotation,
                                scaleX, scaleY);
    }

    std::vector<Placed> result;
    for (const OrderedJson& slot : file["slots"]) {
        const std::string name = slot["name"];
        OrderedJson worn = slot.value("attachment", OrderedJson());
        if (const OrderedJson* keys = find(*moves, {"slots", name, "attachment"})) {
            for (const OrderedJson& key : *keys) {
                if (key["time"] <= time) worn = key["name"];
            }
        }
        if (!worn.is_string()) continue;
        const std::string key = worn;
        const OrderedJson* record = find(file["skins"], {skin, name, key});
        if (!record) record = find(file["skins"], {"default", name, key});
        if (!record) continue;

        Colour colour = colourOf(slot.value("color", "ffffffff"));
        if (const OrderedJson* keys = find(*moves, {"slots", name, "color"})) {
            const auto [from, to, share] = keysAround(*keys, time);
            colour = mix(colourOf((*from)["color"]), colourOf((*to)["color"]), share);
        }
        const double scale = record->value("scaleX", 1.0);
        if (colour.a <= 0 || std::abs(scale) < 0.01) continue;
        const Frame& bone = bones.at(slot["bone"]);
        const Point place = bone.apply({record->value("x", 0.0), record->value("y", 0.0)});
        result.push_back({name, record->value("name", key), place.x, -place.y,
                          -bone.rotation - record->value("rotation", 0.0),
                          scale < 0 ? -bone.scaleX : bone.scaleX, bone.scaleY, (*record)["width"],
                          (*record)["height"], colour, slot.value("additive", false)});
    }
    return result;
}

Rect SkeletonView::extent(const std::string& animation, const std::string& skin, double time) const {
    double left = 1e9, top = 1e9, right = -1e9, bottom = -1e9;
    for (const Placed& placed : pose(animation, skin, time)) {
        if (placed.slot.starts_with("_text") || placed.picture == "general/empty") continue;
        const double width = placed.width * std::abs(placed.scaleX) / 2,
                     height = placed.height * placed.scaleY / 2;
        left = std::min(left, placed.x - width);
        right = std::max(right, placed.x + width);
        top = std::min(top, placed.y - height);
        bottom = std::max(bottom, placed.y + height);
    }
    if (left > right) return {-200, -60, 400, 120};
    return {left, top, right - left, bottom - top};
}

void SkeletonView::draw(Pen& pen, const std::string& animation, const std::string& skin, double time) const {
    for (const Placed& placed : pose(animation, skin, time)) {
        if (placed.slot.starts_with("_text")) {
            drawText(pen, placed);
            continue;
        }
        const std::optional<Picture> picture =
            placed.picture == "general/empty" ? std::nullopt : _findPicture(placed.picture);
        if (!picture) continue;
        const auto show = [&] {
            pen.at(placed.x, placed.y, 1, placed.rotation, [&] {
                pen.scaled(placed.scaleX * placed.width / picture->room.width,
                           placed.scaleY * placed.height / picture->room.height,
                           [&] { pen.at(picture->room.centre() * -1, [&] { picture->draw(pen); }); });
            });
        };
        if (placed.colour.a < 1) {
            pen.faded(placed.colour.a, show);
        } else {
            show();
        }
    }
}

namespace {

struct SlotWords {
    std::string tag, alignment;
    double size = 0, edge = 0;
    Colour edgeColour = ink;
};

SlotWords readSlotName(const std::string& name) {
    SlotWords words;
    const size_t tagEnd = name.find_first_of("[-", 6);
    words.tag = name.substr(6, tagEnd - 6);
    words.alignment = name.substr(name.rfind('-') + 1);
    if (const size_t at = name.find("[fs_"); at != std::string::npos)
        words.size = std::stod(name.substr(at + 4)) / (name.starts_with("_text_") ? 2 : 1);
    if (const size_t at = name.find("[s_"); at != std::string::npos) {
        std::istringstream fields(name.substr(at + 3));
        std::string stroke, x, y, colour;
        std::getline(fields, stroke, '_');
        std::getline(fields, x, '_');
        std::getline(fields, y, '_');
        std::getline(fields, colour, ']');
        words.edge = std::stod(stroke);
        words.edgeColour = colourOf(colour + "ff");
    }
    return words;
}

struct Paragraph {
    std::vector<std::string> lines{};
    double width = 0, step = 0;

    /// A single line may be higher than its box.
    [[nodiscard]] bool fits(const Rect& box) const {
        return width <= box.width &&
               (lines.size() < 2 || step * (static_cast<double>(lines.size()) - 0.3) <= box.height);
    }
};

Paragraph wrapped(Pen& pen, const std::string& text, double size, double width) {
    cairo_set_font_size(pen.context(), size);
    const auto widthOf = [&](const std::string& line) {
        cairo_text_extents_t extents;
        cairo_text_extents(pen.context(), line.c_str(), &extents);
        return extents.x_advance;
    };
    Paragraph result{.step = size * 1.22};
    std::istringstream paragraphs(text);
    for (std::string paragraph; std::getline(paragraphs, paragraph);) {
        std::string line;
        std::istringstream words(paragraph);
        for (std::string word; words >> word;) {
            const std::string longer = line.empty() ? word : line + " " + word;
            if (!line.empty() && widthOf(longer) > width) {
                result.lines.push_back(line);
                line = word;
            } else {
                line = longer;
            }
        }
        result.lines.push_back(line);
    }
    for (const std::string& line : result.lines) result.width = std::max(result.width, widthOf(line));
    return result;
}

}  // namespace

void SkeletonView::drawText(Pen& pen, const Placed& placed) const {
    const SlotWords words = readSlotName(placed.slot);
    const auto text = _texts.find(words.tag);
    const std::string shown = text == _texts.end() ? words.tag : text->second;
    const auto changed = _boxChanges.find(words.tag);
    const BoxChange change = changed == _boxChanges.end() ? BoxChange{} : changed->second;

    // The rules by which the game lays out a text slot.
    const double w = placed.width, h = placed.height;
    const double fx = 2 * change.scaleX, fy = change.scaleY;
    const bool isLeft = words.alignment.find('l') != std::string::npos,
               isRight = !isLeft && words.alignment.find('r') != std::string::npos;
    const double left = isLeft ? 0 : 2 * w, right = isLeft || isRight ? 0 : 2 * w;
    const double shift = change.offset.x + (isLeft ? 1 : isRight ? -1 : 0) * w / 2 * (fx - 1);
    const double down = change.offset.y + h / 2;
    const Rect box{-(w + left) / 2 * fx + shift, -(h + 2 * words.size) / 2 * fy + down,
                   (2 * w + left + right) / 2 * fx, (h + 2 * words.size) * fy};

    pen.at(placed.x, placed.y, placed.scaleX, placed.rotation, [&] {
        // Long words shrink until they fit, down to half their size.
        double size = 2 * words.size;
        Paragraph paragraph = wrapped(pen, shown, size, box.width);
        while (size > words.size && !paragraph.fits(box)) {
            size *= 0.94;
            paragraph = wrapped(pen, shown, size, box.width);
        }
        const std::vector<std::string>& lines = paragraph.lines;
        const double step = paragraph.step, height = step * static_cast<double>(lines.size());
        double y = box.centre().y - height / 2;
        if (words.alignment.find_first_of("tb") != std::string::npos) y = box.y;
        if (words.alignment.find('d') != std::string::npos) y = box.bottom() - height;
        const Align align = isLeft ? Align::left : isRight ? Align::right : Align::centre;
        const double x = isLeft ? box.x : isRight ? box.right() : box.centre().x;
        for (const std::string& line : lines) {
            pen.text(line, x, y + step / 2, size, placed.colour, align, words.edge * size / 64,
                     words.edgeColour);
            y += step;
        }
    });
}

}  // namespace atelier
