/*
 * Writes a text's style into a slot name and works out the region to give the game for that text.
 * Both functions branch on isForProp: text for the engine's own player gets another name pattern
 * and the item's plain box. For the rest, alignment decides the last letters of the name and how
 * far the region shrinks.
 */
#include "atelier/ui/TextSlot.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

namespace atelier {

namespace {

// Outlines grow with the letters from the size 32 at which fonts are loaded.
int edgeStroke(int size) {
    // Up to size 25 the floor of 2 pixels holds. Size 34 wants 2.54 pixels, and 2.54 * 64 / 34
    // rounds to 5.
    const double wantedPixels = std::max(2.0, size * 0.06 + 0.5);
    return static_cast<int>(std::lround(wantedPixels * 64 / size));
}

std::string edgeColour(Colour c) {
    const auto byte = [](double channel) {
        return static_cast<unsigned>(std::lround(std::clamp(channel, 0.0, 1.0) * 255));
    };
    char text[7];
    std::snprintf(text, sizeof text, "%02x%02x%02x", byte(c.r) & 255, byte(c.g) & 255, byte(c.b) & 255);
    return text;
}

}  // namespace

std::string textSlotName(const TextStyle& style) {
    std::string details, alignment;
    if (style.edge)
        details = "[s_" + std::to_string(edgeStroke(style.size)) + "_0_0_" + edgeColour(*style.edge) + "]";
    if (style.horizontal == Side::start) alignment += "l";
    if (style.horizontal == Side::end) alignment += "r";
    if (style.isForProp) {
        if (style.vertical == Side::start) alignment += "t";
        if (style.vertical == Side::end) alignment += "b";
        if (!alignment.empty()) details += "[a_" + alignment + "]";
        return "_text_" + style.tag + "[fs_" + std::to_string(2 * style.size) + "]" + details;
    }
    // Text at the lower end is "d" here but "b" for props; with both directions in the middle the
    // name ends in "c".
    if (style.vertical == Side::start) alignment += "t";
    if (style.vertical == Side::end) alignment += "d";
    return "_text-" + style.tag + "[fs_" + std::to_string(style.size) + "]" + details + "-" +
           (alignment.empty() ? "c" : alignment);
}

Rect textRegion(const LayoutItem& item) {
    const TextStyle& style = *item.text;
    if (style.isForProp) return {item.place.x, item.place.y, item.width, item.height};
    const double letters = 2.0 * style.size;
    // A region of almost no height keeps the box where its text is; only boxes for more lines need one.
    const double height = std::max(2.0, item.height / style.boxScaleY - letters);
    const double y = item.place.y + style.offset.y + height / 2;

    // At scale 1 an item 120 wide gets a region 20 wide in the middle, 60 wide from its left edge,
    // or 30 wide against its right edge.
    const double factor = 2 * style.boxScaleX;
    if (style.horizontal == Side::middle)
        return {item.place.x - style.offset.x, y, item.width / (3 * factor), height};
    const double width = item.width / (style.horizontal == Side::start ? factor : 2 * factor);
    const double edge = item.place.x + (style.horizontal == Side::start ? -1 : 1) * item.width / 2;
    const double x = edge + (style.horizontal == Side::start ? 1 : -1) * width / 2;
    return {x - style.offset.x, y, width, height};
}

}  // namespace atelier
