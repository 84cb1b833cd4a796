#pragma once

/// Spans of time in seconds, as the game counts them.
inline constexpr double hour = 3600, day = 24 * hour;
