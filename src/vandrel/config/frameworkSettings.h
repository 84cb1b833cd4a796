#pragma once

namespace quarlo {
class Config;
}

namespace vandrel {

struct GameTables;

/// What the first picture needs, which is chosen and shown before the tables are read.
void configureLoading(quarlo::Config& config);

/// Hands the framework what it needs of the game's tables; it belongs before the choice of the environment.
void configureFramework(const GameTables& tables, quarlo::Config& config);

/// By how much pictures shrink before they are blurred: large screens would take too long otherwise.
struct BlurSettings {
    double funScale = 0;  ///< of the grey veil over streets without fun
    double uiScale = 0;   ///< of what lies behind a window
};
[[nodiscard]] BlurSettings blurSettings(double screenWidth);

}  // namespace vandrel
