#pragma once

namespace turnsong {

// Some texts have tags with colours that aren't in the game's palette, and are hard to read on its backgrounds. After
// this call, colours of the palette with the same meaning are drawn instead.
void UseReadableColors();

}
