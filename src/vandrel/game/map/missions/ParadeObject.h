#pragma once

#include "quarlo/map/GameObject.h"
#include "quarlo/map/Map.h"
#include "vandrel/game/map/FunCircle.h"

#include <memory>
#include <optional>
#include <string>

namespace vandrel {

/// What a mission of the book lays on the map. It doesn't occupy its cell: floats drive over it, and
/// `BookMissionController` decides what that does.
class ParadeObject : public quarlo::GameObject, public std::enable_shared_from_this<ParadeObject> {
public:
    /// Whether it shows the town around it in colour, so that one sees it where there is no fun yet.
    enum class Glow { no, yes };

    ParadeObject(const std::string& id, const quarlo::DrawableDescription& look, Glow glow = Glow::yes,
                 quarlo::Footprint size = {1, 1});

    void setPos(quarlo::Cell cell);
    [[nodiscard]] quarlo::Cell getPos() const { return _cell; }
    [[nodiscard]] quarlo::Footprint getSize() const { return _size; }
    void destroy() override;

protected:
    void playOnceThen(const std::string& animation, const std::string& idle);

private:
    quarlo::Footprint _size;
    quarlo::Cell _cell;
    std::optional<FunCircle> _glow;
};

class Star;
struct CollectedStar {
    static constexpr const char* name = "collectedStar";
    std::shared_ptr<Star> star;
};

class Star : public ParadeObject {
public:
    Star();
    [[nodiscard]] bool isCollected() const { return _collected; }
    /// Counts once.
    void collect();

private:
    bool _collected = false;
};

class Letter;
struct CollectedLetter {
    static constexpr const char* name = "collectedLetter";
    std::shared_ptr<Letter> letter;
};

/// It stays on the road when it is picked up: the word may need it twice.
class Letter : public ParadeObject {
public:
    explicit Letter(const std::string& letter);
    [[nodiscard]] const std::string& getChar() const { return _letter; }
    void collect();

private:
    std::string _letter;
};

class ColorKey;
struct CollectedColorKey {
    static constexpr const char* name = "collectedColorKey";
    std::shared_ptr<ColorKey> key;
};

/// Opens every block of its colour. Colours count from 1.
class ColorKey : public ParadeObject {
public:
    explicit ColorKey(int color);
    [[nodiscard]] int getColorId() const { return _color; }
    [[nodiscard]] bool isCollected() const { return _collected; }
    void collect();
    /// One key of a colour counts for all of them, so each disappears.
    void colorCollected();

private:
    int _color;
    bool _collected = false;
};

/// Closes a street, some of them until a key of their colour is found.
class ParadeRoadblock : public ParadeObject {
public:
    /// Rotations count from 1; color 0 never opens.
    ParadeRoadblock(int rotation, int color);
    [[nodiscard]] int getRotation() const { return _rotation; }
    [[nodiscard]] int getColorId() const { return _color; }
    void open();

private:
    int _rotation, _color;
};

/// The number over a building that the parade has to visit.
class ParadeStructureMarker : public ParadeObject {
public:
    explicit ParadeStructureMarker(int number);
    void setPosOnStructure(const quarlo::MapObject& structure);
    void setNextTarget();
    void onReached();
};

}  // namespace vandrel
