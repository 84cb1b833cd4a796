#pragma once

#include "vandrel/game/map/structures/Improvement.h"

namespace vandrel {

/// A decoration across a street, whose parts stand behind and before what passes under it.
class Banner : public Improvement {
public:
    static constexpr const char* kClassName = "vandrel.game.map.structures.Banner";

    using Improvement::Improvement;

    void setPriority(double priority) override;
    [[nodiscard]] std::string_view className() const override { return kClassName; }

protected:
    [[nodiscard]] bool takesOffset() const override { return false; }
    /// The draw priority up to which somebody may pass below it.
    [[nodiscard]] double getPassingPriority() const { return _passing; }

private:
    double _passing = 0;
};

}  // namespace vandrel
