#pragma once

#include <concepts>
#include <type_traits>

namespace quarlo::nui {

/// Where a panel stands in its parent, and a picture in its panel. `Left` wins over `Right`, `Top` over
/// `Bottom`.
enum class Align : unsigned {
    Center = 0,
    Left = 1,
    Right = 2,
    Top = 4,
    TopLeft = Top | Left,
    TopRight = Top | Right,
    Bottom = 8,
    BottomLeft = Bottom | Left,
    BottomRight = Bottom | Right,
};

/// Along which axes a finger moves a scroll.
enum class Direction : unsigned { None = 0, Horizontal = 1, Vertical = 2, Both = Horizontal | Vertical };

/// The way in which children follow each other. Lists take one of the four plain ones.
enum class Flow : unsigned {
    None = 0,
    Right = 1,
    Left = 2,
    Down = 4,
    DownRight = Down | Right,
    DownLeft = Down | Left,
    Up = 8,
    UpRight = Up | Right,
    UpLeft = Up | Left,
};

enum class Flags : unsigned {
    None = 0,
    /// The priority isn't added to the parent's.
    AbsolutePriority = 1,
    /// No touch on the panel reaches what lies behind.
    TouchBlock = 2,
};

/// What a picture is stretched to: its own size, or that of its panel along one axis or both.
enum class Stretch : unsigned {
    None = 0,
    ScaleHorizontal = 1,
    ScaleVertical = 2,
    ScaleFill = ScaleHorizontal | ScaleVertical,
};

template <class Set>
concept Bits = std::same_as<Set, Align> || std::same_as<Set, Direction> || std::same_as<Set, Flow> ||
               std::same_as<Set, Flags> || std::same_as<Set, Stretch>;

template <Bits Set>
[[nodiscard]] constexpr Set operator|(Set a, Set b) {
    return static_cast<Set>(static_cast<unsigned>(a) | static_cast<unsigned>(b));
}

/// Whether the set holds one of these.
template <Bits Set>
[[nodiscard]] constexpr bool has(Set set, Set bits) {
    return (static_cast<unsigned>(set) & static_cast<unsigned>(bits)) != 0;
}

}  // namespace quarlo::nui
