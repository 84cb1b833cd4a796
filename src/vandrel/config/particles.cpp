#include "vandrel/config/particles.h"

#include "vandrel/config/reading/TableFolder.h"
#include "vandrel/config/reading/drawableTables.h"

#include <utility>

namespace vandrel {

std::map<std::string, quarlo::DrawableDescription> loadParticles(TableFolder& tables) {
    std::map<std::string, quarlo::DrawableDescription> particles;
    tables.readRows("particles.json", [&](TableRow& row) {
        quarlo::DrawableDescription effect;
        readFields(row, effect);
        if (row.finish()) particles[row.id()] = std::move(effect);
    });
    return particles;
}

}  // namespace vandrel
