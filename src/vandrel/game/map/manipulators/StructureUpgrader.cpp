#include "vandrel/game/map/manipulators/StructureUpgrader.h"

#include "quarlo/audio/AudioService.h"
#include "quarlo/base/Random.h"
#include "quarlo/events/Events.h"
#include "quarlo/log/Logger.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/reports.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/manipulators/StructureSelector.h"
#include "vandrel/game/map/manipulators/builders.h"
#include "vandrel/game/map/peeps/PeepController.h"
#include "vandrel/game/map/street/Roadworks.h"
#include "vandrel/game/map/street/RoadworksController.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/Foundation.h"
#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/game/map/structures/StructureFactory.h"
#include "vandrel/game/map/structures/StructureServices.h"
#include "vandrel/game/map/structures/Venue.h"
#include "vandrel/game/map/structures/particleEffects.h"
#include "vandrel/game/player/Crew.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/paying.h"
#include "vandrel/game/player/people/FriendManager.h"

namespace vandrel {
namespace {

using quarlo::Cell;

constinit const quarlo::Logger structureUpgraderLog(StructureUpgrader::kClassName);

/// The id of the plot or shell for the same ground, such as "foundation_2x2".
std::string forGroundOf(const Structure& structure, const std::string& name) {
    const std::string side = std::to_string(structure.getCellSize().width);
    return name + "_" + side + "x" + side;
}

/// Whether nothing stands in the way but a lack of coins or builders, which the player can still buy.
bool mayBegin(const WhyNot& no) { return !no || isShortage(*no); }

/// What a venue has earned is the player's, also when it was too little for a bubble. The builders clear it
/// out.
void payTill(Structure& structure) {
    city().catchUp(structure);
    if (auto* venue = dynamic_cast<Venue*>(&structure)) venue->harvestCoins();
}

double priceOf(const UpgradeData& upgrade, UpgradeTerms terms) {
    return terms.isFree ? 0 : getUpgradePrice(upgrade);
}

}  // namespace

StructureUpgrader::StructureUpgrader() {
    StructureServices& services = structureServices();
    services.finishUpgrade = [this](const auto& upgrade, const auto& structure, Opening opening) {
        finishUpgrade(upgrade, structure, opening);
    };
    services.openUpgradedStructure = [this](const auto& structure) {
        openUpgradedStructure(structure, Opening::byPlayer);
    };
    services.spawnPlacementParticles = [](const auto& structure) { playDustRing(*structure); };
}

void StructureUpgrader::startUpgrade(const std::shared_ptr<Structure>& structure, const UpgradeData& upgrade,
                                     UpgradeTerms terms) {
    if (!mayBegin(whyNotUpgrade(*structure, upgrade, terms))) {
        structureUpgraderLog.warn("Trying to upgrade structure", structure->getId(),
                                  "but has no upgrade paths in config");
        return;
    }
    withCoins(priceOf(upgrade, terms), [this, cell = structure->getCellPos(), upgrade, terms] {
        withBuilder([this, cell, upgrade, terms] { beginUpgrade(cell, upgrade, terms); });
    });
}

void StructureUpgrader::beginUpgrade(Cell cell, const UpgradeData& upgrade, UpgradeTerms terms) {
    const std::shared_ptr<Structure> structure = city().structureAt(cell);
    // While the player bought what was missing, the building may have become another one, or dearer.
    if (!structure) return;
    const WhyNot no = whyNotUpgrade(*structure, upgrade, terms);
    if (no && isShortage(*no)) return startUpgrade(structure, upgrade, terms);
    if (no) return;

    wallet().payCoins(priceOf(upgrade, terms));
    crew().reserveBuilder();
    getStructureSelector().deselectIfSelected(*structure);
    payTill(*structure);
    const double seconds = getBuildTime(*structure, upgrade);
    structure->startConstructionTimer(seconds, upgrade);
    quarlo::events().fire(StartUpgrade{structure});
}

double StructureUpgrader::getBuildTime(const Structure& structure, const UpgradeData& upgrade) const {
    if (const auto seconds = structure.getOverrideBuildTime()) return *seconds;
    if (const auto seconds = getTutorialTime()) return *seconds;
    return tables().structures.find(upgrade.upgrade)->buildTime / getHeadStart();
}

double StructureUpgrader::getHeadStart() {
    const MiscSettings& misc = tables().misc;
    city().countStats();
    if (city().getUpgradedBuildingCount() >= misc.decreasedConstructTimeWithBuidings) return 1;
    const double faster = misc.decreasedConstructTimeDivider - misc.decreasedConstructTimeWithBuidings;
    return faster > 0 ? faster : 1;
}

std::shared_ptr<Structure> StructureUpgrader::replace(const std::shared_ptr<Structure>& old,
                                                      const std::string& id) {
    StructureMap& map = getMapController().getMap();
    const std::shared_ptr<Structure> successor = StructureFactory(map).create(id);
    if (!successor) return nullptr;

    getStructureSelector().deselectIfSelected(*old);
    const Cell cell = old->getCellPos();
    const double priority = old->getPriority();
    city().removeMapObject(old);
    const MissionMark& mark = old->getMissionMark();
    if (mark.isMarkedForParadeMission())
        successor->getMissionMark().markForMission(mark.getParadeMissionTask());
    old->destroy();

    // Decorations around give the successor their fun at once, for which the player was paid long ago.
    const auto building = std::dynamic_pointer_cast<Building>(successor);
    if (building) building->setFreshlyBuilt(true);
    city().addMapObject(successor, cell);
    if (building) building->setFreshlyBuilt(false);
    successor->setPriority(priority);
    city().setCountDirty();
    return successor;
}

void StructureUpgrader::finishUpgrade(const UpgradeData& upgrade, const std::shared_ptr<Structure>& structure,
                                      Opening opening) {
    const bool wasSelected = getStructureSelector().getSelectedStructure() == structure;
    const std::shared_ptr<Structure> successor = replace(structure, upgrade.upgrade);
    crew().releaseBuilder();
    if (!successor) return;

    successor->setHSV(upgrade.colorType, upgrade.index);
    carryOverFriendData(*structure, *successor);
    sendByConfig("upgrade_building", {}, successor->getId());
    quarlo::events().fire(StructureUpgraded{structure, successor, upgrade.different});

    const auto building = std::dynamic_pointer_cast<Building>(successor);
    // The tap that selects it will open it.
    if (opening == Opening::byPlayer && building) return building->setReady();
    if (wasSelected) getStructureSelector().select(successor);
    if (opening == Opening::atOnce) openUpgradedStructure(successor, opening);
}

void StructureUpgrader::carryOverFriendData(const Structure& old, Structure& successor) {
    const Resident& resident = old.getResident();
    if (const std::optional<std::string>& friendId = resident.getFriend()) {
        // Name, face and mood may have changed since the friend moved in.
        const FriendRecord* const today = friendManager().getFriend(*friendId);
        successor.getResident().setFriend(friendId, today ? std::optional(*today) : resident.getFriendData());
    }
}

void StructureUpgrader::selectResident(const std::shared_ptr<Structure>& structure) {
    if (structure->className() == Building::kClassName) screens().selectResident(structure);
}

void StructureUpgrader::openUpgradedStructure(const std::shared_ptr<Structure>& structure, Opening opening) {
    postStoryByConfig("upgrade_building");
    playEffect("building_upgrade", *structure);
    if (!structure->getResident().getFriend()) selectResident(structure);
    if (opening == Opening::byPlayer) spawnRoadworkers(*structure);
    quarlo::audioService().playSound("upgrade");
    getPeepController().updateVisitableBuildingsList();
    quarlo::events().fire(StartedWorking{structure});
}

void StructureUpgrader::spawnRoadworkers(const Structure& structure) {
    if (!getRoadworksController().canSpawnRoadworks()) return;
    const RoadworksSettings& settings = tables().roadworks;
    const StructureMap& map = getMapController().getMap();
    const double now = gameClock().getTime();
    const double end = now + settings.minAppearTime + settings.playerLevelMultiplier * playerLevel() +
                       settings.buildingLevelMultiplier * structure.getLevel() + structure.getRoadworksTime();

    // From beside its lowest cell: the pavement lies between a house and its street.
    const Cell middle = structure.getCellPos() + Cell{1, 0};
    const int reach = (structure.getCellSize().width + 1) / 2 + 1;
    int sites = 0;
    for (int x = -reach; x <= reach; ++x) {
        for (int y = -reach; y <= reach; ++y) {
            if (sites >= settings.maxRoadworks) return;
            const Cell cell = middle + Cell{x, y};
            if (!map.isDrivable(cell, getRoadworksController().getSize())) continue;
            if (quarlo::randomSource().randomFloat(0, 1) > settings.roadworkChance) continue;
            const auto roadworks = std::make_shared<Roadworks>(getRoadworksController().getLayer());
            roadworks->setAppearTime(now);
            roadworks->setRemovalTime(end);
            if (getRoadworksController().addRoadworks(roadworks, cell)) {
                ++sites;
            } else {
                roadworks->destroy();
            }
        }
    }
}

void StructureUpgrader::customize(const std::shared_ptr<Structure>& structure, const std::string& colorType,
                                  int index) {
    if (!mayBegin(whyNotCustomize(*structure))) return;
    withCoins(getCustomizePrice(),
              [this, cell = structure->getCellPos(), colorType, index] { paint(cell, colorType, index); });
}

void StructureUpgrader::paint(Cell cell, const std::string& colorType, int index) {
    const std::shared_ptr<Structure> structure = city().structureAt(cell);
    if (!structure) return;
    const WhyNot no = whyNotCustomize(*structure);
    if (no && isShortage(*no)) return customize(structure, colorType, index);
    if (no) return;
    wallet().payCoins(getCustomizePrice(), Wallet::PaySound::none);  // "upgrade" is the same sound
    getStructureSelector().deselectIfSelected(*structure);
    structure->setHSV(colorType, index);
    structure->getMissionMark().unmarkForMission();
    playEffect("building_upgrade", *structure);
    quarlo::audioService().playSound("upgrade");
    getStructureSelector().select(structure);
    selectResident(structure);
    getPeepController().updateVisitableBuildingsList();
    quarlo::events().fire(Recoloured{structure});
}

void StructureUpgrader::demolish(const std::shared_ptr<Structure>& structure) {
    if (!structure->getMap() || whyNotDemolish(*structure)) return;
    payTill(*structure);
    const bool wasSelected = getStructureSelector().getSelectedStructure() == structure;
    const std::shared_ptr<Structure> plot = replace(structure, forGroundOf(*structure, "foundation"));
    if (!plot) return;
    if (wasSelected) getStructureSelector().select(plot, Quiet::yes);
    if (const auto foundation = std::dynamic_pointer_cast<Foundation>(plot))
        foundation->updateFoundationVisual();
    playDustRing(*plot);
    quarlo::audioService().playSound("destroy_building");
}

void StructureUpgrader::buildFromFoundation(const std::shared_ptr<Structure>& foundation, Shell shell) {
    if (!foundation->getMap() || foundation->isConstructing() ||
        !std::dynamic_pointer_cast<Foundation>(foundation))
        return;
    const char* name = shell == Shell::venue ? "gray_building_venue" : "gray_building_residence";
    const bool wasSelected = getStructureSelector().getSelectedStructure() == foundation;
    const std::shared_ptr<Structure> built = replace(foundation, forGroundOf(*foundation, name));
    if (!built) return;
    if (wasSelected) getStructureSelector().select(built);
    playDustRing(*built);
    quarlo::audioService().playSound("construction");
}

}  // namespace vandrel
