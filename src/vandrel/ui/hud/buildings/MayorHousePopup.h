#pragma once

#include "vandrel/ui/base/Screen.h"

namespace vandrel {

/// The mayor's house tells how the city is doing.
class MayorHousePopup : public Screen {
public:
    MayorHousePopup();
};

}  // namespace vandrel
