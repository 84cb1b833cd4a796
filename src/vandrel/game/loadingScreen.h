#pragma once

namespace vandrel {

/// The picture over everything while the city comes. One that already shows stays as it is.
void showLoadingScreen();

}  // namespace vandrel
