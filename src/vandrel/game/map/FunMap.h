#pragma once

#include "quarlo/base/GameLoop.h"
#include "quarlo/map/Map.h"

#include <functional>
#include <optional>

namespace vandrel {

class StructureMap;

/// Where the city has fun: each cell counts the structures whose circles cover it. The camera may go where
/// fun is, and a little beyond.
class FunMap : public quarlo::Map {
public:
    /// Shows on each cell how many circles cover it.
    static constexpr bool SHOW_DEBUG = false;

    explicit FunMap(StructureMap& map);

    /// Raises the count of every cell in the circle by `discs`: 1 when a structure comes, -1 when it goes.
    void setFun(quarlo::Cell center, double radius, int discs);
    [[nodiscard]] bool hasFun(quarlo::Cell cell) const { return getObjectGridValue(cell).value_or(0) > 0; }
    /// Called after every change.
    std::function<void()> onChange = [] {};

    /// Nothing until the first structure brings fun. The bounds only grow: the camera is not thrown out of a
    /// place where it already is.
    [[nodiscard]] const std::optional<pelk::Rect>& getCameraBounds() const { return _cameraBounds; }
    /// Lets the next city begin with bounds of its own.
    void resetCameraBounds();
    /// Lets the camera go over the whole map.
    void freeCamera();
    /// Keeps it where fun is again. Who looks at a place beyond isn't thrown back: the bounds close once the
    /// camera has come home and rests there.
    void callCameraBack();

private:
    [[nodiscard]] pelk::Rect boundsWithFun() const;
    void boundCamera() const;
    [[nodiscard]] bool isCameraHome() const;

    std::optional<pelk::Rect> _cameraBounds;
    bool _isCameraFree = false;
    quarlo::GameLoop _comingHome;
};

}  // namespace vandrel
