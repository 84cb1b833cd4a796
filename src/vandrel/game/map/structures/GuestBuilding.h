#pragma once

#include "vandrel/game/map/structures/Building.h"

namespace vandrel {

/// Anything but a decoration in a friend's city. It stands still in time and remembers the fun that the
/// visitor's parade gave, which the friend gets afterwards.
class GuestBuilding : public Building {
public:
    static constexpr const char* kClassName = "vandrel.game.map.structures.GuestBuilding";

    using Building::Building;

    [[nodiscard]] double getAddedFun() const { return _addedFun; }
    void addFun(double amount, const std::shared_ptr<quarlo::Object>& source = nullptr) override;
    void addImprovedFun(double amount, const std::shared_ptr<quarlo::Object>& source = nullptr) override;
    [[nodiscard]] bool isVisitable() const override;
    void update(double seconds) override { Structure::update(seconds); }

    [[nodiscard]] std::string_view className() const override { return kClassName; }
    void deserialize(const quarlo::SavedRecord& record) override;

private:
    void showGround() const;

    double _addedFun = 0;
    std::string _oldId;  ///< the tag that its record had at the friend's
};

}  // namespace vandrel
