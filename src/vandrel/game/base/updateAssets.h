#pragma once

namespace vandrel {

/// Fetches the pictures that the app came without and that this level needs.
void updateAssets(int level);

}  // namespace vandrel
