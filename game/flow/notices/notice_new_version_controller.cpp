#include "game/flow/notices/notice_new_version_controller.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "game/core/game_config.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/common_popup.h"
#include <algorithm>

namespace turnsong {

bool NoticeNewVersionController::HasNewVersionOfWeek(const std::string& weekId) {
    const auto weeks = Split(GameConfig::WEEK_ID_HAS_NEW_VERSION, ",");
    return !weekId.empty() && std::ranges::find(weeks, weekId) != weeks.end();
}

static std::string MessageFor(const Song& song) {
    const auto orange = [](const std::string& name) { return "<color=#FF8000>" + name + "</color>"; };
    const std::string message = Translate(GameConfig::NEW_VERSION_GAME_DIALOG_MESSAGE);
    return Replace(Replace(message, "{song_name}", orange(song.songName)), "{week_name}",
                   orange(Translate(song.singer)));
}

void NoticeNewVersionController::CheckAndShowNewGameVersionPopup(const SongPtr& song, const std::string& newGameUrl,
                                                                 const Callback<>& goOn) {
    if (!song || !HasNewVersionOfSong(*song)) return goOn();
    const auto open = [newGameUrl] { The<Device>().OpenLink(newGameUrl); }; // the dialog stays open until "No"
    const auto leave = [goOn] {
        CommonPopup::ins->Hide();
        goOn();
    };
    CommonPopup::ins->Show(Translate("New Version"), MessageFor(*song),
                           {{Translate("Yes"), {ForEver(), open}}, {Translate("No"), {ForEver(), leave}}}, false);
}

}
