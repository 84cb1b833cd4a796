#include "vandrel/game/map/manipulators/purchases.h"

#include "pelk/base/contains.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/game/map/structures/Foundation.h"
#include "vandrel/game/map/structures/Improvement.h"
#include "vandrel/game/player/Crew.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <string_view>

namespace vandrel {
namespace {

WhyNot whyNotPay(double price) {
    if (!wallet().hasCoins(price)) return Refusal::coins;
    return std::nullopt;
}

WhyNot whyNotPayAndBuild(double price) {
    if (const WhyNot no = whyNotPay(price)) return no;
    if (!crew().canUseBuilders()) return Refusal::builders;
    return std::nullopt;
}

bool isSad(const Structure& structure) {
    const auto* building = dynamic_cast<const Building*>(&structure);
    return building && building->isDecaying();
}

/// The building's family: "big_cafe_" of "big_cafe_1_2".
std::string_view stemOf(std::string_view id) {
    const auto end =
        std::find_if(id.begin(), id.end(), [](unsigned char c) { return !std::isalpha(c) && c != '_'; });
    return id.substr(0, static_cast<std::size_t>(end - id.begin()));
}

std::optional<quarlo::Footprint> sizeOf(const StructureRecord& record) {
    if (record.variations.empty() || record.variations.front().empty()) return std::nullopt;
    return record.variations.front().front().size;
}

int levelOf(const StructureRecord& record) { return record.level.value_or(1); }

/// The lowest level above its own that other families have for this ground.
std::vector<std::string> findOtherKinds(const StructureRecord& own) {
    std::vector<std::string> kinds;
    int lowest = 0;
    for (const StructureRecord& other : tables().structures) {
        if (other.type != own.type || levelOf(other) <= levelOf(own) || sizeOf(other) != sizeOf(own))
            continue;
        if (!sizeOf(other) || stemOf(other.id) == stemOf(own.id)) continue;
        if (!kinds.empty() && levelOf(other) > lowest) continue;
        if (levelOf(other) < lowest) kinds.clear();
        lowest = levelOf(other);
        kinds.push_back(other.id);
    }
    return kinds;
}

}  // namespace

WhyNot whyNotBuy(const StructureRecord& record) {
    if (playerLevel() < record.minLevel) return Refusal::playerLevel;
    return whyNotPayAndBuild(record.price);
}

Successors getSuccessors(const StructureRecord& record) {
    Successors successors;
    for (const std::string& id : record.upgrades) {
        if (tables().structures.find(id)) successors.own.push_back(id);
    }
    if (successors.own.empty()) return {};
    if (levelOf(record) > 0) {
        successors.own.resize(1);
        successors.different = findOtherKinds(record);
        return successors;
    }
    std::stable_sort(successors.own.begin(), successors.own.end(),
                     [](const std::string& a, const std::string& b) {
                         return tables().structures.find(a)->price < tables().structures.find(b)->price;
                     });
    successors.different = {successors.own.back()};
    successors.own.pop_back();
    return successors;
}

double getUpgradePrice(const UpgradeData& upgrade) {
    const StructureRecord* record = tables().structures.find(upgrade.upgrade);
    const double price = record ? record->price : 0;
    return upgrade.different ? price * tables().misc.differentBuildingCostCoefficient : price;
}

WhyNot whyNotUpgrade(const Structure& structure, UpgradeTerms terms) {
    if (structure.isConstructing()) return Refusal::constructing;
    if (!structure.hasUpgrades() || hasTrigger(PermanentTriggers::DISABLE_UPGRADING))
        return Refusal::nothingToBecome;
    if (terms.ignoresFun) return std::nullopt;
    if (isSad(structure)) return Refusal::sad;
    const auto* building = dynamic_cast<const Building*>(&structure);
    if (building && !building->isFunFull()) return Refusal::fun;
    return std::nullopt;
}

WhyNot whyNotUpgrade(const Structure& structure, const UpgradeData& upgrade, UpgradeTerms terms) {
    const Successors successors = getSuccessors(structure.getRecord());
    if (!pelk::contains(upgrade.different ? successors.different : successors.own, upgrade.upgrade))
        return Refusal::nothingToBecome;
    if (playerLevel() < tables().structures.find(upgrade.upgrade)->minLevel) return Refusal::playerLevel;
    if (const WhyNot no = whyNotUpgrade(structure, terms)) return no;
    return whyNotPayAndBuild(terms.isFree ? 0 : getUpgradePrice(upgrade));
}

double getCustomizePrice() { return tables().misc.customizations.price; }

WhyNot whyNotCustomize(const Structure& structure) {
    if (structure.isConstructing()) return Refusal::constructing;
    if (structure.getLevel() <= 0 || !structure.getRecord().colors) return Refusal::nothingToBecome;
    if (isSad(structure)) return Refusal::sad;
    return whyNotPay(getCustomizePrice());
}

double getRefund(const Structure& structure) { return std::floor(structure.getBoughtForCoins() / 2); }

WhyNot whyNotSell(const Structure& structure) {
    if (structure.isConstructing()) return Refusal::constructing;
    if (!structure.isForSale() || !dynamic_cast<const Improvement*>(&structure)) return Refusal::notForSale;
    return std::nullopt;
}

WhyNot whyNotDemolish(const Structure& structure) {
    if (structure.isConstructing()) return Refusal::constructing;
    if (!dynamic_cast<const Building*>(&structure) || dynamic_cast<const Foundation*>(&structure))
        return Refusal::nothingToBecome;
    if (playerLevel() < tables().misc.demolishUnlockLevel || !hasTrigger(PermanentTriggers::CAN_DEMOLISH))
        return Refusal::playerLevel;
    return std::nullopt;
}

}  // namespace vandrel
