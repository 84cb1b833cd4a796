#pragma once

namespace vandrel {

/// The player joins the club that everybody belongs to, and gets its billboard: once, where there is room.
/// Only at home.
void greetDefaultClub();

}  // namespace vandrel
