#pragma once

#include "quarlo/map/GameObject.h"
#include "quarlo/map/Map.h"

namespace vandrel {

/// A mark on the road: the pin where a parade starts, or an arrow that shows its way.
class RoadDesignElement : public quarlo::GameObject {
public:
    enum class Type { pin, roadIndicator };

    /// The mark is hidden until somebody shows it.
    RoadDesignElement(const std::shared_ptr<pelk::Layer>& layer, const quarlo::Map& map, Type type,
                      const quarlo::DrawableDescription& look);

    void show();
    void hide();
    [[nodiscard]] bool isShowing() const { return _showing; }

    /// A way that could be chosen. Where the start is fixed such ways are not seen at all.
    enum class Choice { chosen, possible, barred };
    void setIsGhost(Choice choice);
    /// Nobody can go there: it is as red as a house where it can't stand.
    void refuse();

    void setPos(quarlo::Cell cell);
    [[nodiscard]] quarlo::Cell getPos() const { return _cell; }

private:
    const quarlo::Map& _map;
    quarlo::Cell _cell;
    bool _showing = false;
};

/// An arrow of a straight road that leads this way.
[[nodiscard]] const quarlo::DrawableDescription& arrowTo(int direction);

}  // namespace vandrel
