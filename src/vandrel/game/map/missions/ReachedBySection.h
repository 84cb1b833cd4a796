#pragma once

#include <cstddef>
#include <memory>

namespace vandrel {

class Building;
class Section;

/// A float has come near a building. Fired at each of its steps for every building around it.
struct ReachedBySection {
    static constexpr const char* name = "ReachedBySection";
    std::shared_ptr<Building> building;
    std::shared_ptr<Section> section;
    std::size_t steps;  ///< of the run so far
};

}  // namespace vandrel
