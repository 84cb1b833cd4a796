#include "vandrel/game/friends/guestCity.h"

#include "pelk/files/digest.h"
#include "pelk/net/message.h"
#include "quarlo/serialization/Deserializer.h"
#include "vandrel/game/map/savedPlace.h"
#include "vandrel/game/map/street/Protesters.h"
#include "vandrel/game/map/street/Roadworks.h"
#include "vandrel/game/map/structures/StructureFactory.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

using pelk::Json;

/// Somewhat more than fit into a full city.
constexpr std::size_t mostStructures = 4000, mostOnStreets = 200;

bool isOnMap(const Json& structure, const quarlo::MapGeometry& geometry) {
    const Json* place = pelk::findMember(structure, "pos");
    const auto x = place ? pelk::readInt(*place, "x") : std::nullopt;
    const auto y = place ? pelk::readInt(*place, "y") : std::nullopt;
    return x && y && geometry.isCellInGridBounds(boundedCell(*x, *y));
}

Json guestStructures(Json& structures, const quarlo::MapGeometry& geometry) {
    Json guests = Json::array();
    for (Json& structure : structures) {
        if (!structure.is_object() || !isOnMap(structure, geometry)) continue;
        const std::string tag = pelk::readText(structure, quarlo::tagKey).value_or("");
        quarlo::Deserializer::stripDeserialization(structure);
        structure["__oldId"] = tag;
        structure[quarlo::tagKey] = quarlo::typeId(StructureFactory::guestClassOf(tag));
        // Only buildings can wait to be opened. The mayor's house doesn't tell, and becomes one.
        if (!structure.contains("working")) structure["working"] = true;
        // Visitors earn by the fun that a house lacks, so nobody may lack more than all of it.
        structure["fun"] = std::max(pelk::readNumber(structure, "fun").value_or(0), 0.0);
        guests.push_back(std::move(structure));
    }
    return guests;
}

/// Reads them as objects of this class, whatever class the save names.
Json streetObjects(Json& objects, std::string_view className) {
    Json guests = Json::array();
    if (!objects.is_array()) return guests;
    for (Json& object : objects) {
        if (!object.is_object() || guests.size() == mostOnStreets) continue;
        quarlo::Deserializer::stripDeserialization(object);
        object[quarlo::tagKey] = quarlo::typeId(className);
        guests.push_back(std::move(object));
    }
    return guests;
}

}  // namespace

std::variant<GuestCity, NoVisit> readGuestCity(const std::string& userId, const std::string& save,
                                               const GuestGround& ground) {
    const auto text = pelk::fromBase64(save);
    std::optional<Json> state = text ? pelk::parseMessage(*text) : std::nullopt;
    if (!state || !state->is_object() || !state->contains("gameController")) return NoVisit::damaged;
    Json& game = (*state)["gameController"];
    if (!game.is_object()) return NoVisit::damaged;
    // Adds missing members before references are taken: each new one may move the others.
    for (const char* member : {"player", "mapobjects", "roadworks", "protesters"}) (void)game[member];
    Json &player = game["player"], &structures = game["mapobjects"];
    if (!player.is_object() || !structures.is_array()) return NoVisit::damaged;
    if (structures.size() > mostStructures) return NoVisit::tooLarge;
    const bool isNewer = pelk::readInt(game, "versionCode").value_or(0) > ground.version;
    if (ground.version > 0 && isNewer) return NoVisit::newerVersion;

    quarlo::Deserializer::stripDeserialization(player);
    return GuestCity{.city = std::make_shared<City>(Friend{userId, std::move(player)}),
                     .record = {{"mapobjects", guestStructures(structures, ground.geometry)},
                                {"roadworks", streetObjects(game["roadworks"], Roadworks::kClassName)},
                                {"protesters", streetObjects(game["protesters"], Protesters::kClassName)}}};
}

}  // namespace vandrel
