#pragma once

namespace turnsong {

// Texts name colours that aren't in the game's palette, and can't be read on its plates. From now on those of the palette
// that mean the same are drawn for them.
void UseReadableColors();

}
