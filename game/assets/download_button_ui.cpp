#include "game/assets/download_button_ui.h"
#include "engine/base/register.h"

namespace turnsong {

REGISTER(DownloadButtonUI)

}
