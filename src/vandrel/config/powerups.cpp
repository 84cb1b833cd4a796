#include "vandrel/config/powerups.h"

#include "vandrel/config/reading/TableFolder.h"
#include "vandrel/config/reading/drawableTables.h"

#include <utility>

namespace vandrel {

static void readFields(TableRow& row, SpeedBoost& boost) {
    row.require({{"amount", boost.amount}, {"duration", boost.duration}});
}
static void readFields(TableRow& row, FunBoost& boost) {
    row.require({{"amount", boost.amount}, {"duration", boost.duration}});
}
static void readFields(TableRow& row, FunBomb& bomb) { row.require("radius", bomb.radius); }
static void readFields(TableRow& row, FreeResources& gift) {
    row.read({{"coins", gift.coins}, {"stamina", gift.stamina}, {"premium", gift.premium}});
}
static bool readValue(const Json& value, AntiSlow& peace) { return readValue(value, peace.duration); }
static bool readValue(const Json& value, ExtraTime& time) { return readValue(value, time.seconds); }

static void readEffect(TableRow& row, PowerupRecord& record) {
    int effects = 0;
    const auto readIfNamed = [&](const char* field, auto effect) {
        if (!row.has(field)) return;
        ++effects;
        row.read(field, effect);
        record.effect = effect;
    };
    readIfNamed("speed_boost", SpeedBoost{});
    readIfNamed("fun_boost", FunBoost{});
    readIfNamed("anti_slow", AntiSlow{});
    readIfNamed("time", ExtraTime{});
    readIfNamed("fun_bomb", FunBomb{});
    readIfNamed("resources", FreeResources{});
    if (effects != 1) row.refuse("", "needs exactly one effect");
}

static void readFields(TableRow& row, PowerupRecord& record) {
    row.require({{"color", record.color}, {"icon", record.icon}, {"text", record.text}});
    row.read({{"display_duration", record.displayDuration}, {"particles", record.particles}});
    readEffect(row, record);
    record.variations = pictureOnStreet(record.icon, {150, 130});
}

Catalogue<PowerupRecord> loadPowerups(TableFolder& tables) {
    return tables.readCatalogue<PowerupRecord>("powerups.json");
}

}  // namespace vandrel
