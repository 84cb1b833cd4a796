#pragma once

#include "vandrel/game/map/structures/Structure.h"

namespace vandrel {

/// A structure that is never selected.
class IgnoreStructure : public Structure {
public:
    static constexpr const char* kClassName = "vandrel.game.map.structures.IgnoreStructure";

    using Structure::Structure;

    [[nodiscard]] std::string_view className() const override { return kClassName; }
};

}  // namespace vandrel
