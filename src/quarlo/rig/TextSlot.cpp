/*
 * Reads the tag and the look of a text out of a slot's name, and computes the box for a screen's
 * text. Both kinds of names share readName, which splits off the tag and reads the bracketed
 * groups; they differ in prefix, in the place and letters of the alignment, and in the doubled
 * size. Groups that are absent leave their fields empty, and an absent alignment leaves the text
 * centred.
 */
#include "quarlo/rig/TextSlot.h"

#include "quarlo/base/strings.h"

#include <charconv>
#include <cmath>
#include <vector>

namespace quarlo {
namespace {

/// The parts of "[name_part_part]", wherever it stands.
std::vector<std::string> readGroup(std::string_view text, std::string_view name) {
    // The bracket and the underscore belong to the search, so "s" doesn't match within "[ls_4]".
    const std::string opening = "[" + std::string(name) + "_";
    const std::size_t begin = text.find(opening);
    if (begin == std::string_view::npos) return {};
    const std::string_view rest = text.substr(begin + opening.size());
    return explode(rest.substr(0, rest.find(']')), "_");
}

// Text that doesn't start with a number gives 0; whatever follows the number is ignored.
double numberOf(const std::string& text) { return std::strtod(text.c_str(), nullptr); }

std::optional<double> readNumberGroup(std::string_view text, std::string_view name) {
    const std::vector<std::string> parts = readGroup(text, name);
    return parts.empty() ? std::nullopt : std::optional(numberOf(parts[0]));
}

/// RRGGBB or RRGGBBAA.
pelk::Color colorOf(std::string_view digits) {
    // A missing or unreadable pair leaves the 255, so "FF8000" has no fourth pair and becomes
    // opaque.
    const auto channel = [&](std::size_t index) {
        int value = 255;
        const std::string_view pair = digits.size() < index * 2 + 2 ? "" : digits.substr(index * 2, 2);
        std::from_chars(pair.data(), pair.data() + pair.size(), value, 16);
        return static_cast<float>(value) / 255;
    };
    // The colour is premultiplied: "FF000080" has an alpha of 128/255, about 0.5, and its red
    // shrinks from 1 to the same 0.5.
    const float a = channel(3);
    return {channel(0) * a, channel(1) * a, channel(2) * a, a};
}

std::optional<TextSlot> readName(std::string_view slotName, std::string_view prefix) {
    if (!slotName.starts_with(prefix)) return std::nullopt;
    slotName.remove_prefix(prefix.size());
    // "_text-title[fs_20]-lt" gives the tag "title" and the details "[fs_20]-lt". A tag therefore
    // can't contain "[" or "-".
    const std::size_t tagEnd = std::min(slotName.find_first_of("[-"), slotName.size());
    const std::string_view details = slotName.substr(tagEnd);

    TextSlot slot{.tag = std::string(slotName.substr(0, tagEnd)),
                  .size = readNumberGroup(details, "fs"),
                  .lineSpacing = readNumberGroup(details, "ls")};
    // A shadow needs all four parts; with fewer the whole group is ignored.
    if (const std::vector<std::string> parts = readGroup(details, "s"); parts.size() >= 4) {
        slot.shadow = TextSlotShadow{.stroke = numberOf(parts[0]),
                                     .offset = {numberOf(parts[1]), numberOf(parts[2])},
                                     .color = colorOf(parts[3])};
    }
    return slot;
}

void align(TextSlot& slot, std::string_view letters, std::string_view topLetters, char bottomLetter) {
    const auto has = [&](std::string_view any) {
        return letters.find_first_of(any) != std::string_view::npos;
    };
    // Set even when no letter matches. Letters may stand in any order; "l" wins over "r", and top
    // over bottom.
    slot.hasAlignment = true;
    if (has("l")) {
        slot.horizontal = pelk::HAlign::left;
    } else if (has("r")) {
        slot.horizontal = pelk::HAlign::right;
    }
    if (has(topLetters)) {
        slot.vertical = pelk::VAlign::top;
    } else if (has({&bottomLetter, 1})) {
        slot.vertical = pelk::VAlign::bottom;
    }
}

/// To the nearest whole unit, halves up.
double rounded(double value) { return std::floor(value + 0.5); }

}  // namespace

std::optional<TextSlot> TextSlot::ofScreen(std::string_view slotName) {
    std::optional<TextSlot> slot = readName(slotName, "_text-");
    if (!slot) return std::nullopt;
    if (slot->size) *slot->size *= 2;
    const std::string_view details = slotName.substr(std::string_view("_text-").size() + slot->tag.size());
    // In these names "b" is the top.
    if (const std::size_t dash = details.rfind('-'); dash != std::string_view::npos) {
        align(*slot, details.substr(dash + 1), "tb", 'd');
    }
    return slot;
}

std::optional<TextSlot> TextSlot::ofProp(std::string_view slotName) {
    std::optional<TextSlot> slot = readName(slotName, "_text_");
    if (!slot) return std::nullopt;
    if (const std::vector<std::string> letters = readGroup(slotName, "a"); !letters.empty()) {
        align(*slot, letters[0], "t", 'b');
    }
    return slot;
}

// The slot's centre is the box's zero in x, its upper edge the zero in y, before `offset`. For a
// centred text in a slot of 100 x 40, without a size and with factors of 1, the box goes from -300
// to 300 and from -7 to 47, and the text size is 54.
TextSlotBox layOutTextSlot(pelk::HAlign horizontal, pelk::Size slot, std::optional<double> size, double scale,
                           pelk::Vec2 offset, pelk::Vec2 factors) {
    const double w = slot.width, h = slot.height;
    const double widthFactor = 2 * factors.x, heightFactor = factors.y;
    const double textSize = size ? *size * scale : 1.35 * h;
    // A given size makes the box higher by one line of text; a negative one adds nothing.
    const double extraHeight = size ? std::max(textSize, 0.0) : 0.35 * h;

    double x = offset.x, extraLeft = 0, extraRight = 0;
    if (horizontal == pelk::HAlign::left) {
        // Keeps the left edge on the slot's while the box widens: the same slot gives -50 to 150.
        // On the right it is the other way round, -350 to 50.
        x += w / 2 * (widthFactor - 1);
    } else if (horizontal == pelk::HAlign::right) {
        x -= w / 2 * (widthFactor - 1);
        extraLeft = 2 * w;
    } else {
        extraLeft = extraRight = 2 * w;
    }
    const double y = offset.y + h / 2;
    const double halfHeight = (h + extraHeight) / 2 * heightFactor;
    return {.rect = {rounded(-(w + extraLeft) / 2 * widthFactor + x), rounded(-halfHeight + y),
                     rounded((w + extraRight) / 2 * widthFactor + x), rounded(halfHeight + y)},
            .textSize = textSize};
}

}  // namespace quarlo
