#include "vandrel/game/save/restoring.h"

#include "pelk/Platform.h"
#include "quarlo/base/YieldHelper.h"
#include "quarlo/serialization/Deserializer.h"
#include "quarlo/system/RenderService.h"
#include "vandrel/game/GameController.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/street/Protesters.h"
#include "vandrel/game/map/street/Roadworks.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/StructureFactory.h"
#include "vandrel/game/player/Book.h"
#include "vandrel/game/player/DefaultClub.h"
#include "vandrel/game/player/Player.h"

namespace vandrel {
namespace {

using pelk::Json;
using quarlo::Deserializer;

std::vector<Deserializer::Creation> savedClasses() {
    std::vector<Deserializer::Creation> classes = {
        Deserializer::makes<Player>(),      Deserializer::makes<SectionInventory>(),
        Deserializer::makes<SectionItem>(), Deserializer::makes<Settings>(),
        Deserializer::makes<TechTree>(),    Deserializer::makes<FriendManager>(),
        Deserializer::makes<DefaultClub>(), Deserializer::makes<Book>(),
    };
    const std::shared_ptr<pelk::Layer>& streets = getMapController().getMap().getObjectLayer();
    classes.push_back(
        {Protesters::kClassName, [streets](const Json&) { return std::make_shared<Protesters>(streets); }});
    classes.push_back(
        {Roadworks::kClassName, [streets](const Json&) { return std::make_shared<Roadworks>(streets); }});
    for (auto& structure : StructureFactory(getMapController().getMap()).creationTable()) {
        classes.push_back(std::move(structure));
    }
    return classes;
}

/// Stands in for the game where only its city is read from a record.
class CityAlone : public quarlo::Saved {
public:
    explicit CityAlone(std::shared_ptr<City> city) : _city(std::move(city)) {}

    [[nodiscard]] std::string_view className() const override { return GameController::kClassName; }
    [[nodiscard]] Json serialize() const override { return Json::object(); }
    void deserialize(const quarlo::SavedRecord& record) override {
        gameController().setCity(_city);
        gameController().readCity(record);
    }

private:
    std::shared_ptr<City> _city;
};

/// Beside the game: a large city's record takes most of a frame to fall apart.
void dispose(Json document) {
    pelk::platform().fileWriter.run(
        [old = std::make_shared<Json>(std::move(document))] {
            *old = nullptr;
            return true;
        },
        {});
}

}  // namespace

pelk::Task restoreGame(Json save, SavedRoots roots) {
    std::vector<quarlo::Saved*> live;
    std::vector<std::string> names;
    for (const auto& [name, object] : roots) {
        live.push_back(object);
        names.push_back(name);
    }
    Deserializer deserializer;
    deserializer.setFillTable(live);
    deserializer.setCreationTable(savedClasses());
    deserializer.setInitOrder(std::move(names));

    // Nobody sees the city behind the loading picture, and to draw it half filled takes longer than to fill
    // it.
    quarlo::renderService().setWorldStill(true);
    quarlo::yieldHelper().start(quarlo::Slicing::on);
    const Json* const game = pelk::findMember(save, gameRoot);
    const Json* const structures = game ? pelk::findMember(*game, "mapobjects") : nullptr;
    if (structures) co_await deserializer.restoreAhead(*structures, &gameController());
    // Only now: what both cities show needn't be read again.
    co_await gameController().clearMapSlowly();
    deserializer.deserialize(save);
    co_await gameController().fillCity();
    dispose(std::move(save));
}

pelk::Task restoreCity(Json record, std::shared_ptr<City> city) {
    CityAlone alone(std::move(city));
    record[quarlo::tagKey] = quarlo::typeId(alone.className());
    Json document = {{gameRoot, std::move(record)}};
    SavedRoots roots = {{gameRoot, &alone}};
    co_await restoreGame(std::move(document), std::move(roots));
}

}  // namespace vandrel
