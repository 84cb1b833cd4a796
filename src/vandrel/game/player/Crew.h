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

    /// What is saved of it, as members of the player's record.
    template <class Self, class Visit>
    static void eachMember(Self& crew, const Visit& visit) {
        visit("builders", crew._builders.free);
        visit("maxBuilders", crew._builders.total);
    }
    /// After a load, whose record may come from anywhere. No count goes beyond `most`.
    void repair(int most);

private:
    Builders _builders;
};

/// The current player's.
[[nodiscard]] Crew& crew();

}  // namespace vandrel
