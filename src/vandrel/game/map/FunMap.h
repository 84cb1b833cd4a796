#pragma once

#include "quarlo/map/Map.h"

namespace vandrel {

class StructureMap;

/// Where the city has fun: each cell counts the structures whose circles cover it. The camera may go where
/// fun is, and a little beyond.
class FunMap : public quarlo::Map {
public:
    explicit FunMap(StructureMap& map);

    /// Puts one more disc there, or with -1 takes one away.
    void setFun(quarlo::Cell center, double radius, int discs);
    [[nodiscard]] bool hasFun(quarlo::Cell cell) const { return getObjectGridValue(cell).value_or(0) > 0; }

    /// Nothing until a disc is put down. It only grows.
    [[nodiscard]] const std::optional<pelk::Rect>& getCameraBounds() const { return _cameraBounds; }
    /// Before another city is loaded.
    void resetCameraBounds() { _cameraBounds.reset(); }

private:
    std::optional<pelk::Rect> _cameraBounds;
};

}  // namespace vandrel
