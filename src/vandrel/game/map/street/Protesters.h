#pragma once

#include "vandrel/game/map/Touchable.h"
#include "vandrel/game/map/street/StreetObject.h"

namespace vandrel {

class Protesters;
struct ProtestersDisbanded {
    static constexpr const char* name = "disbandProtesters";
    std::shared_ptr<Protesters> group;  ///< still knows its cell
};

/// A group that stands on the street and slows parades down, until their floats have driven it away.
class Protesters : public StreetObject, public Touchable, public std::enable_shared_from_this<Protesters> {
public:
    static constexpr const char* kClassName = "vandrel.game.map.parade.Protesters";
    static constexpr const char* ID = "Protesters";
    enum class Mood { protest, peace };

    explicit Protesters(std::shared_ptr<pelk::Layer> layer);

    [[nodiscard]] int getHealth() const { return _health; }
    /// true when it scattered the group.
    bool damage(double amount);
    void setMood(Mood mood);
    void onTouch() override;

    [[nodiscard]] std::string_view className() const override { return kClassName; }
    [[nodiscard]] pelk::Json serialize() const override;
    void deserialize(const quarlo::SavedRecord& record) override;

private:
    void showHealth();

    int _health;
};

}  // namespace vandrel
