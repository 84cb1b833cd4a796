#pragma once

namespace vandrel {

/// The player's builders. Every construction keeps one busy.
class Crew {
public:
    struct EVENTS {
        static constexpr const char* NoBuilders = "noBuilders";
    };

    /// Begins with a new player's builders.
    Crew();

    struct Builders {
        int free = 0, total = 0;
    };
    [[nodiscard]] Builders getBuilders() const { return _builders; }
    [[nodiscard]] bool canUseBuilders() const { return _builders.free > 0; }
    void reserveBuilder();
    void releaseBuilder();
    void increaseBuilderCap();
    /// Counts anew after a load: `busy` constructions are under way.
    void setBusyBuilders(int busy);

protected:
    Builders _builders;  ///< saved with the rest of the player
};

/// The current player's.
[[nodiscard]] Crew& crew();

}  // namespace vandrel
