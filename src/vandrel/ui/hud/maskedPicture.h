#pragma once

// Its former place, for those who still look here.
#include "vandrel/game/player/maskedPicture.h"
