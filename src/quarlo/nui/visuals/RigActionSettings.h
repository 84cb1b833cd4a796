#pragma once

// The old place, for a moment: include this one.
#include "quarlo/rig/RigActionSettings.h"
