#pragma once

#include "vandrel/game/map/manipulators/purchases.h"
#include "vandrel/game/map/structures/Structure.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace vandrel {

struct StartUpgrade {
    static constexpr const char* name = "startUpgrade";
    std::shared_ptr<Structure> structure;
};
struct Recoloured {
    static constexpr const char* name = "recoloured";
    std::shared_ptr<Structure> structure;
};

/// Changes what stands: upgrades, new colours, a bare plot, a new shell on a plot. What it may do is told by
/// `purchases.h`; screens ask the player first.
class StructureUpgrader {
public:
    static constexpr const char* kClassName = "vandrel.game.map.manipulators.StructureUpgrader";

    StructureUpgrader();

    /// Pays for the upgrade and begins it. Coins or builders that are missing are offered first.
    void startUpgrade(const std::shared_ptr<Structure>& structure, const UpgradeData& upgrade,
                      UpgradeTerms terms = {});
    /// While the tutorial shows the first upgrades it decides how many seconds each takes.
    std::function<std::optional<double>()> getTutorialTime = [] { return std::nullopt; };
    /// How many seconds the builders take.
    [[nodiscard]] double getBuildTime(const Structure& structure, const UpgradeData& upgrade) const;
    /// How many times as fast they are as usual: a town with few houses is helped along.
    [[nodiscard]] static double getHeadStart();
    /// The new building takes the place of the old one; called at the end of the construction.
    void finishUpgrade(const UpgradeData& upgrade, const std::shared_ptr<Structure>& structure,
                       Opening opening);
    /// The building goes to work. Where the player has waited to open it, the street may be dug up.
    void openUpgradedStructure(const std::shared_ptr<Structure>& structure, Opening opening);
    /// Digs up the street beside it, if the player has come that far.
    void spawnRoadworkers(const Structure& structure);
    /// Offers somebody who could live there, if it is a residence.
    static void selectResident(const std::shared_ptr<Structure>& structure);
    /// Who lives in the old building moves into its successor.
    static void carryOverFriendData(const Structure& old, Structure& successor);

    /// Pays for new colours, of the family "saturation" or "lightness". What is missing is offered first.
    void customize(const std::shared_ptr<Structure>& structure, const std::string& colorType, int index);

    /// Leaves a plot, or grass where there is no fun.
    void demolish(const std::shared_ptr<Structure>& structure);
    enum class Shell { venue, residence };
    /// Puts a grey shell on a plot, at once and for nothing.
    void buildFromFoundation(const std::shared_ptr<Structure>& foundation, Shell shell);

private:
    void beginUpgrade(quarlo::Cell cell, const UpgradeData& upgrade, UpgradeTerms terms);
    void paint(quarlo::Cell cell, const std::string& colorType, int index);
    /// nullptr when the catalogue has no such structure: then nothing has changed.
    std::shared_ptr<Structure> replace(const std::shared_ptr<Structure>& old, const std::string& id);
};

[[nodiscard]] StructureUpgrader& getStructureUpgrader();

}  // namespace vandrel
