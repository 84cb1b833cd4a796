#pragma once

#include "quarlo/map/Cell.h"
#include "quarlo/serialization/Saved.h"

#include <optional>
#include <string>

namespace vandrel {

/// The club that everybody belongs to: whether the player has joined it, and has its billboard.
class DefaultClub : public quarlo::Saved {
public:
    static constexpr const char* kClassName = "vandrel.game.player.DefaultClub";

    void setJoined(bool joined) { _hasJoined = joined; }
    [[nodiscard]] bool hasJoined() const { return _hasJoined; }
    void setBuilt(bool built) { _hasBuilt = built; }
    [[nodiscard]] bool hasBuilt() const { return _hasBuilt; }

    // Known only until the game ends: not saved.
    void setId(std::string id) { _id = std::move(id); }
    [[nodiscard]] const std::string& getId() const { return _id; }
    void setPosition(quarlo::Cell cell) { _position = cell; }
    void setRotation(int rotation) { _rotation = rotation; }

    [[nodiscard]] std::string_view className() const override { return kClassName; }
    [[nodiscard]] pelk::Json serialize() const override;
    void deserialize(const quarlo::SavedRecord& record) override;

private:
    bool _hasJoined = false, _hasBuilt = false;
    std::string _id;
    std::optional<quarlo::Cell> _position;
    std::optional<int> _rotation;
};

}  // namespace vandrel
