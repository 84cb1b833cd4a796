#pragma once

#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/game/map/structures/funAndCoins.h"

#include <optional>
#include <vector>

namespace vandrel {

class BuildingCompleteBubble;
class DecayBubble;
class FunProgressBar;
class Improvement;
class UpgradeBubble;

class Building;
/// Fired before a building's fun meter changes.
struct ReachedByFun {
    static constexpr const char* name = "ReachedByFun";
    std::shared_ptr<Building> building;
    double difference;
    std::shared_ptr<quarlo::Object> source;  ///< who gave it: a float, a pickup; or nullptr
    double fun;                              ///< what the meter will show
};
/// Fired after a building's fun meter has changed.
struct ReceivedFun {
    static constexpr const char* name = "receivedFun";
    std::shared_ptr<Building> building;
    double difference;
    std::shared_ptr<quarlo::Object> source;
    double fun;
    double amount;  ///< what was offered, with or without room for it
};
/// One building begins to raise what another earns. The other may be a home, which earns nothing.
struct VenueInfluenced {
    static constexpr const char* name = GameEvents::VENUE_INFLUENCED;
    std::shared_ptr<Building> neighbour, influenced;
};

/// A structure that holds fun: parades and decorations fill it, time empties it, and every point gained pays
/// coins. Full, it can be upgraded; long forgotten, it turns grey.
class Building : public Structure {
public:
    static constexpr const char* kClassName = "vandrel.game.map.structures.Building";
    static constexpr const char* SELECT_SOUND = "select_residence";

    Building(std::shared_ptr<pelk::Layer> layer, std::shared_ptr<pelk::Layer> coloringLayer);
    ~Building() override;

    /// The tint of those that a neighbour does good.
    static constexpr pelk::Color reached{0, 1, 0, 1};
    /// Its colour tints every building at once.
    [[nodiscard]] static pelk::Node& baseProp();

    void loadConfig(const StructureRecord& record, int variation = 1, int rotation = 1) override;

    // Fun

    [[nodiscard]] const Fun& getFun() const { return _fun; }
    /// Houses far from the middle of the town want more fun.
    [[nodiscard]] virtual double adjustedMaxFun(double maximum) const;
    [[nodiscard]] double getFunPercentage() const { return _fun.current / _fun.maximum; }
    [[nodiscard]] bool isFunFull() const { return _fun.isFull(); }
    /// Takes over the meter of the building that it replaces.
    void setFun(const Fun& fun);
    /// Gains and losses alike. The source is who gave it: a float, a pickup.
    virtual void addFun(double amount, const std::shared_ptr<quarlo::Object>& source = nullptr);
    /// What parade floats give: decorations around the building multiply it.
    virtual void addImprovedFun(double amount, const std::shared_ptr<quarlo::Object>& source = nullptr);
    /// Multiplies every later change of fun.
    void setFunMultiplier(double factor) { _funMultiplier = factor; }
    [[nodiscard]] double getFunMultiplier() const { return _funMultiplier; }
    /// While set, fun pays no coins: a replacement gets the fun of the decorations around it for nothing.
    void setFreshlyBuilt(bool fresh) { _freshlyBuilt = fresh; }
    [[nodiscard]] bool isDecaying() const;
    void refreshFunProgressBar();

    // Work: an upgraded building waits until the player opens it.

    void setReady();
    void startWorking();
    [[nodiscard]] bool isWorking() const { return _working; }

    // Neighbours: linked while both stand on the map.

    void addImprovement(Improvement& improvement);
    void removeImprovement(Improvement& improvement);
    [[nodiscard]] bool canInfluence() const;
    [[nodiscard]] double getInfluencePower() const { return getRecord().influencePower; }
    /// Called by the other building when it begins or ceases to influence this one.
    void influence(Building& building);
    void uninfluence(Building& building);

    [[nodiscard]] bool isGrayBuilding() const override;
    [[nodiscard]] bool isVisitable() const override { return true; }
    void onSelected(Quiet quiet = Quiet::no) override;
    void onDeselected() override;
    void onMapAdd() override;
    void onMapRemoval() override;
    void update(double seconds) override;
    void setPriority(double priority) override;
    void setVisible(bool visible) override;

    [[nodiscard]] std::string_view className() const override { return kClassName; }
    [[nodiscard]] pelk::Json serialize() const override;
    void deserialize(const quarlo::SavedRecord& record) override;

protected:
    [[nodiscard]] const char* getSelectSound() const override { return SELECT_SOUND; }
    /// Whether it tells that it wants fun, or an upgrade.
    [[nodiscard]] bool showsSign() const { return _decayBubble || _upgradeBubble; }
    /// The buildings that influence this one.
    [[nodiscard]] const std::vector<Building*>& influences() const { return _influencing; }
    /// Tints the venues whose earnings this building raises.
    virtual void colorInfluencedBuildings(bool marked);

private:
    void linkNeighbours();
    void unlinkNeighbours();
    void influenceBuilding(Building& building);
    void recalculateImprovements();

    void payForFun(double difference, const std::shared_ptr<quarlo::Object>& source);
    void handleDecay(double seconds);
    void showCompleteBubble();
    void showUpgradeIndicator();
    void hideUpgradeIndicator();
    void endBubbles();

    Fun _fun;
    double _originalMaxFun = 0;  ///< the catalogue's, kept while the one on the map depends on the place
    double _funMultiplier = 1;
    bool _freshlyBuilt = false;
    bool _working = true;

    /// Seconds: towards the next fading, and since the last gain.
    struct Clocks {
        double fading = 0, sinceGain = 0;
    };
    Clocks _clocks;
    /// The saved clocks of a loaded building, until its first update: each decoration that joins the map
    /// resets the running ones.
    std::optional<Clocks> _savedClocks;
    double _lastFunParticles = 0;

    double _improvementFun = 0, _improvementBonus = 1;
    std::vector<Improvement*> _improvements;
    std::vector<Building*> _influencing, _influenced;

    std::shared_ptr<FunProgressBar> _funProgressBar;
    std::shared_ptr<BuildingCompleteBubble> _completeBubble;
    std::shared_ptr<DecayBubble> _decayBubble;
    std::shared_ptr<UpgradeBubble> _upgradeBubble;
    std::unique_ptr<quarlo::GameObject> _upgradeParticles;
};

}  // namespace vandrel
