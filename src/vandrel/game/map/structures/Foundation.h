#pragma once

#include "vandrel/game/map/structures/Building.h"

namespace vandrel {

/// The plot that a demolished building leaves. Without fun it is grass; with it, something new can be built.
class Foundation : public Building {
public:
    static constexpr const char* kClassName = "vandrel.game.map.structures.Foundation";
    static constexpr const char* SELECT_SOUND = "construction";

    using Building::Building;

    [[nodiscard]] bool isGrass() const { return _isGrass; }
    /// Any plot, also a friend's.
    static void showGround(const Structure& plot, bool isGrass);
    enum class Dust { no, yes };
    /// Shows grass or plot as its fun says.
    void updateFoundationVisual(Dust dust = Dust::yes);

    void loadConfig(const StructureRecord& record, int variation = 1, int rotation = 1) override;
    void addFun(double amount, const std::shared_ptr<quarlo::Object>& source = nullptr) override;
    [[nodiscard]] bool isVisitable() const override { return false; }
    void onSelected(Quiet quiet = Quiet::no) override;

    [[nodiscard]] std::string_view className() const override { return kClassName; }
    void deserialize(const quarlo::SavedRecord& record) override;

protected:
    [[nodiscard]] const char* getSelectSound() const override { return SELECT_SOUND; }
    [[nodiscard]] double adjustedMaxFun(double maximum) const override { return maximum; }

private:
    bool _isGrass = false;
};

}  // namespace vandrel
