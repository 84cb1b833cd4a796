#include "vandrel/game/map/structures/SavedLooks.h"

#include "quarlo/map/DrawnLayer.h"
#include "vandrel/game/base/tables.h"

#include <chrono>
#include <set>

namespace vandrel {
namespace {

constexpr std::chrono::milliseconds longestWork{8};  // of a frame

/// nullptr for what the tables don't hold.
const quarlo::DrawableDescription* lookOf(const pelk::Json& structure) {
    const StructureRecord* const kind =
        tables().structures.find(pelk::readText(structure, "id").value_or(""));
    if (!kind) return nullptr;
    const auto choose = [&structure](const auto& list, const char* number) {
        const auto index = static_cast<std::size_t>(pelk::readInt(structure, number).value_or(1)) - 1;
        return index < list.size() ? &list[index] : nullptr;
    };
    const auto* const rotations = choose(kind->variations, "variation");
    const auto* const rotation = rotations ? choose(*rotations, "rotation") : nullptr;
    return rotation ? &rotation->look : nullptr;
}

}  // namespace

pelk::Task SavedLooks::read(const pelk::Json& structures) {
    using Clock = std::chrono::steady_clock;
    std::set<const quarlo::DrawableDescription*> known;
    Clock::time_point begin = Clock::now();
    for (const pelk::Json& structure : structures) {
        const quarlo::DrawableDescription* const look = lookOf(structure);
        if (!look || !known.insert(look).second) continue;
        read(*look);
        if (Clock::now() - begin < longestWork) continue;
        co_await pelk::nextFrame();
        begin = Clock::now();
    }
}

void SavedLooks::read(const quarlo::DrawableDescription& look) {
    for (const quarlo::LayerDescription& layer : look.layers) {
        if (auto model = quarlo::readModel(layer)) _models.push_back(std::move(model));
    }
}

}  // namespace vandrel
