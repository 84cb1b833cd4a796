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
    std::map<std::string, std::vector<std::string>> parts;  ///< what can be drawn, by part
    std::map<std::string, std::vector<HsvShift>> colors;    ///< what it can be tinted with, by part

    /// An avatar's part as the street shows it. Others keep their name.
    std::map<std::string, std::string> partMap;
    /// Parts that go by another name in the avatar designer.
    std::map<std::string, std::string> legacyPartNameMap;
    /// Added to an avatar part's colour: the hue as it is, the others as a factor.
    std::map<std::string, HsvShift> partColorOffset;
};

[[nodiscard]] ResidentTables loadResidents(TableFolder& tables);

}  // namespace vandrel
