#include "vandrel/config/cars.h"

#include "vandrel/config/reading/TableFolder.h"
#include "vandrel/config/reading/drawableTables.h"

namespace vandrel {

static void readFields(TableRow& row, CarModel& model) {
    row.require({{"size", model.size},
                 {"wheels", model.wheels},
                 {"wheel1_offset", model.wheel1.offset},
                 {"wheel2_offset", model.wheel2.offset}});
    row.read({{"offset", model.offset},
              {"wheels2", model.wheels2},
              {"wheel1_extra_offset", model.wheel1.extraOffset},
              {"wheel1_priority", model.wheel1.priority},
              {"wheel2_extra_offset", model.wheel2.extraOffset},
              {"wheel2_priority", model.wheel2.priority}});
    if (row.has("wheels") && model.wheels.empty()) row.refuse("wheels", "need an entry");
}

static void readFields(TableRow& row, CarWheel& wheel) {
    row.require("size", wheel.size);
    row.read("shader", wheel.shader);
}

static void readFields(TableRow& row, CarTables& cars) {
    readFields(row, cars.look);
    std::map<std::string, std::vector<int>> palettes;
    row.require(
        {{"speed", cars.speed}, {"palettes", palettes}, {"models", cars.models}, {"wheels", cars.wheels}});

    for (const auto& [shader, numbers] : palettes) {
        for (const int palette : numbers) cars.paints.push_back({shader, palette});
    }
}

CarTables loadCars(TableFolder& tables) { return tables.readSettings<CarTables>("cars.json"); }

}  // namespace vandrel
