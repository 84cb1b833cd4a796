#pragma once

#include "pelk/base/Json.h"
#include "pelk/base/geometry.h"

#include <string>
#include <utility>
#include <vector>

namespace vandrel {

/// A skeleton as screens ask for it: pictures and texts around its middle, y up, and animations in which
/// nothing moves.
struct Drawing {
    struct Picture {
        std::string slot;
        pelk::Size size;
        pelk::Vec2 place{};
        std::string picture = "green";  ///< of green.png
        std::string key{};              ///< by which the code puts another one there
    };
    struct Text {
        std::string tag;
        pelk::Size size;  ///< its letters are as high
        pelk::Vec2 place{};
    };
    struct Animation {
        Animation(const char* name, double seconds = 0) : name(name), seconds(seconds) {}
        std::string name;
        double seconds;
    };

    std::vector<Picture> pictures{};
    std::vector<Text> texts{};
    std::vector<Animation> animations{"idle"};
    std::vector<std::string> skins{};  ///< that look the same
};

/// The skeleton's file.
inline std::string drawn(const Drawing& drawing) {
    const pelk::Json nothing = pelk::Json::object();
    pelk::Json slots = pelk::Json::array(), worn = nothing, skins = nothing, animations = nothing;
    const auto add = [&](const std::string& slot, const std::string& key, pelk::Size size,
                         pelk::Vec2 place) -> pelk::Json& {
        if (!worn.contains(slot)) slots.push_back({{"name", slot}, {"bone", "root"}, {"attachment", key}});
        return worn[slot][key] = {
                   {"x", place.x}, {"y", place.y}, {"width", size.width}, {"height", size.height}};
    };
    for (const Drawing::Picture& each : drawing.pictures)
        add(each.slot, each.key.empty() ? each.slot : each.key, each.size, each.place)["name"] = each.picture;
    for (const Drawing::Text& text : drawing.texts) {
        const std::string height = std::to_string(static_cast<int>(text.size.height));
        add("_text-" + text.tag + "[fs_" + height + "]-c", "text", text.size, text.place);
    }
    skins["default"] = std::move(worn);
    for (const std::string& skin : drawing.skins) skins[skin] = nothing;
    for (const auto& [name, seconds] : drawing.animations) {
        animations[name] = nothing;
        if (seconds > 0)
            animations[name]["bones"]["root"]["translate"] = {{{"time", 0}}, {{"time", seconds}}};
    }
    return pelk::Json{
        {"bones", {{{"name", "root"}}}}, {"slots", slots}, {"skins", skins}, {"animations", animations}}
        .dump();
}

}  // namespace vandrel
