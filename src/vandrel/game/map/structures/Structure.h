#pragma once

#include "pelk/base/Json.h"
#include "pelk/scene/Node.h"
#include "pelk/time/Move.h"
#include "quarlo/events/Event.h"
#include "quarlo/localization/LocalizedString.h"
#include "quarlo/map/MapObject.h"
#include "quarlo/serialization/Saved.h"
#include "vandrel/config/structures.h"
#include "vandrel/game/map/structures/MissionMark.h"
#include "vandrel/game/map/structures/Resident.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace vandrel {

class ConstructionTimerBubble;
class FunCircle;

/// What the structure becomes when its construction ends.
struct UpgradeData {
    std::string upgrade;                   ///< the new structure's id
    std::optional<std::string> colorType;  ///< the colours it gets, as `Structure::setHSV` takes them
    std::optional<int> index;
    bool different = false;  ///< another kind of building, not the next level
};

/// How a new building opens: the moment its construction ends, or when the player taps it.
enum class Opening { atOnce, byPlayer };
enum class Quiet { no, yes };

// Events that the buyer and the upgrader fire.

class Structure;
struct StructureBuilt {
    static constexpr const char* name = "built";
    std::shared_ptr<Structure> structure;
    [[nodiscard]] quarlo::EventArgument argument() const;  ///< its kind
};
struct StructureUpgraded {
    static constexpr const char* name = "upgrade";
    std::shared_ptr<Structure> old, successor;
    bool different;                                        ///< another kind of building, not the next level
    [[nodiscard]] quarlo::EventArgument argument() const;  ///< the successor's kind
};
/// An upgraded building has opened and goes to work.
struct StartedWorking {
    static constexpr const char* name = "working";
    std::shared_ptr<Structure> structure;
};

/// Whatever the player can place in the city: what it costs, how it is built, its colours, the fun area
/// around it and how it is saved.
class Structure : public quarlo::MapObject,
                  public quarlo::Saved,
                  public std::enable_shared_from_this<Structure> {
public:
    static constexpr const char* kClassName = "vandrel.game.map.structures.Structure";
    static constexpr const char* SELECT_SOUND = "select_structure";

    Structure(std::shared_ptr<pelk::Layer> layer, std::shared_ptr<pelk::Layer> coloringLayer);
    ~Structure() override;

    /// Call it once, before the structure stands on the map. Variation and rotation count from 1.
    virtual void loadConfig(const StructureRecord& record, int variation = 1, int rotation = 1);
    /// Its row in the catalogue, which the server may change.
    [[nodiscard]] const StructureRecord& getRecord() const { return *_record; }

    // From the catalogue

    [[nodiscard]] quarlo::LocalizedString getName() const;
    [[nodiscard]] int getLevel() const { return _record->level.value_or(1); }
    [[nodiscard]] const std::vector<std::string>& getUpgrades() const { return _record->upgrades; }
    [[nodiscard]] bool hasUpgrades() const { return !getUpgrades().empty(); }
    [[nodiscard]] bool isSelectable() const { return !_record->notSelectable; }
    [[nodiscard]] bool isForSale() const { return !_record->notForSale; }
    [[nodiscard]] double getRoadworksTime() const { return _record->roadworksTime; }
    [[nodiscard]] const std::vector<Entrance>& getEntrances() const { return _record->entrances; }
    [[nodiscard]] virtual bool isGrayBuilding() const { return false; }
    /// Whether residents may go inside.
    [[nodiscard]] virtual bool isVisitable() const { return false; }

    /// Coins paid for it, of which a sale gives back a part.
    [[nodiscard]] double getBoughtForCoins() const { return _boughtForCoins; }
    void setBoughtForCoins(double coins) { _boughtForCoins = coins; }
    /// What building it adds to the city's score.
    [[nodiscard]] double getScore() const;

    // Construction

    /// A purchase has no upgrade. 0 seconds end at once, and an upgrade then replaces this very structure.
    void startConstructionTimer(double seconds, std::optional<UpgradeData> upgrade = {});
    [[nodiscard]] bool isConstructing() const { return _constructionTimer > 0; }
    /// Seconds left; 0 when nothing is being built.
    [[nodiscard]] double getConstructionTimer() const { return _constructionTimer; }
    /// The same, for notes that tell when it will be done.
    [[nodiscard]] double getTimeToUpgrade() const { return _constructionTimer; }
    [[nodiscard]] const std::optional<UpgradeData>& getUpgradeData() const { return _upgradeData; }
    /// Ends the construction now; what was built opens at once.
    void completeBuilding();
    /// Seconds that its next upgrade takes, in place of the usual time.
    void setOverrideBuildTime(std::optional<double> seconds) { _overrideBuildTime = seconds; }
    [[nodiscard]] std::optional<double> getOverrideBuildTime() const { return _overrideBuildTime; }

    // Colours

    /// A palette of the family "saturation" or "lightness"; without both the structure has its own colours.
    void setHSV(std::optional<std::string> type, std::optional<int> index);
    [[nodiscard]] const std::optional<std::string>& getHSVType() const { return _hsvType; }
    [[nodiscard]] std::optional<int> getHSVIndex() const { return _hsvIndex; }
    /// A building that was long without fun looks shabby and grey.
    void setDecay(bool decayed);

    // What belongs to it

    [[nodiscard]] Resident& getResident() { return _resident; }
    [[nodiscard]] const Resident& getResident() const { return _resident; }
    [[nodiscard]] MissionMark& getMissionMark() { return _missionMark; }
    [[nodiscard]] const MissionMark& getMissionMark() const { return _missionMark; }

    // Selection

    virtual void onSelected(Quiet quiet = Quiet::no);
    virtual void onDeselected() {}

    // The parade

    // Objects of the parade that stand behind it, unseen.
    void addObjectInProximity(const std::shared_ptr<quarlo::GameObject>& object);
    void removeObjectInProximity(const std::shared_ptr<quarlo::GameObject>& object);
    void clearObjectInProximity() { _objectsInProximity.clear(); }
    [[nodiscard]] bool isObstructing() const;
    /// Fades to full colour, or to half of it so that one sees what is behind.
    void fade(bool visible);
    /// Any other colour, in the same time.
    void fadeTo(pelk::Color color);

    // For developers: where residents walk in and out.

    void createEntranceObjects();
    void toggleEntranceDisplay();

    // The map's and the game controller's

    void onMapAdd() override;
    void onMapRemoval() override;
    void onCameraMove(const pelk::Rect& seen) override;
    /// Any time since the last one, from a second to weeks. It may end a construction, whose upgrade takes
    /// this structure off the map and destroys it: callers hold a shared pointer.
    void update(double seconds) override;
    void setPriority(double priority) override;
    bool updatePlaceholder() override;
    void destroy() override;

    [[nodiscard]] std::string_view className() const override { return kClassName; }
    [[nodiscard]] pelk::Json serialize() const override;
    void deserialize(const quarlo::SavedRecord& record) override;

protected:
    [[nodiscard]] const std::shared_ptr<pelk::Layer>& getColoringLayer() const { return _coloringLayer; }
    /// From now on it also takes the colour of this node.
    void followColor(pelk::Node& tint) { _shade.setColorParent(&tint); }
    [[nodiscard]] virtual const char* getSelectSound() const { return SELECT_SOUND; }
    /// Half grey, also after the construction while an upgraded building waits for the player.
    void addConstructionShader() { showConstruction(true); }
    void removeConstructionShader() { showConstruction(false); }

private:
    void refreshHSV();
    void showConstruction(bool shown);
    void addFunCircle();
    void destroyFunCircle();
    void changeFun(int discs);
    void finishConstructionTimer(Opening opening);
    /// What follows once the construction is over.
    void handOver(Opening opening);
    void updateConstructionTimer(double seconds);
    void updateConstructionBubble();

    std::shared_ptr<pelk::Layer> _coloringLayer;
    const StructureRecord* _record = nullptr;
    double _boughtForCoins = 0;

    double _constructionTimer = 0, _constructionTimerStart = 0;
    std::optional<UpgradeData> _upgradeData;
    std::optional<double> _overrideBuildTime;

    std::optional<std::string> _hsvType;
    std::optional<int> _hsvIndex;
    bool _decayed = false, _showsConstruction = false;
    std::unique_ptr<FunCircle> _funCircle;
    pelk::Rect _litArea;    ///< by the fun circle
    double _funRadius = 0;  ///< of the disc in the fun field, which the server may change meanwhile

    std::shared_ptr<ConstructionTimerBubble> _constructionBubble;

    Resident _resident{*this};
    MissionMark _missionMark{*this};
    std::vector<std::weak_ptr<quarlo::GameObject>> _objectsInProximity;
    std::vector<std::unique_ptr<pelk::Prop>> _entranceProps;
    bool _entrancesDisplayed = false;
    /// How far it has faded. Tints are its own colour, so that neither undoes the other.
    pelk::Node _shade;
    pelk::Move _fadeAction;
};

}  // namespace vandrel
