#pragma once

#include "pelk/scene/Node.h"

#include <memory>

namespace vandrel {

/// Answers a touch that can't do anything now, on the map as on screens: what was touched shakes its head, and
/// one hears it. `owner` holds the node; `unit` is the length of a map unit where it stands.
void refuse(pelk::Node& touched, std::weak_ptr<void> owner, double unit = 1);

}  // namespace vandrel
