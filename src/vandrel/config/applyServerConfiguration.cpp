#include "vandrel/config/serverConfiguration.h"

namespace vandrel {

void applyServerConfiguration(const pelk::Json& /*configuration*/, GameTables& /*tables*/) {}

}  // namespace vandrel
