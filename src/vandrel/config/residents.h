#pragma once

#include "quarlo/map/DrawableDescription.h"
#include "vandrel/config/reading/HsvShift.h"

#include <map>
#include <string>
#include <vector>

namespace vandrel {

class TableFolder;

/// How the people on the streets look.
struct ResidentTables {
    double speed = 0;  ///< in 100 world units a second
    quarlo::DrawableDescription look;

    std::vector<std::string> partOrder;                     ///< from the lowest to the highest
    std::vector<std::string> shaders;                       ///< for each part
    std::map<std::string, std::vector<std::string>> parts;  ///< pictures to choose from, by part
    std::map<std::string, std::vector<HsvShift>> colors;    ///< tints to choose from, by part

    /// What the street shows in place of an avatar's part. Parts that are not named here keep their name.
    std::map<std::string, std::string> partMap;
    /// Parts that go by another name in the avatar designer.
    std::map<std::string, std::string> legacyPartNameMap;
    /// What is added to an avatar part's colour: the hue as it is, the others as a factor.
    std::map<std::string, HsvShift> partColorOffset;
};

[[nodiscard]] ResidentTables loadResidents(TableFolder& tables);

}  // namespace vandrel
