#pragma once

// The table's former place, for those who still look here.
#include "vandrel/config/cars.h"
