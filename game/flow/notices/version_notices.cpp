#include "game/flow/notices/version_notices.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/language.h"
#include "game/core/player_data_store.h"
#include "game/services/cloud/geo_country.h"
#include "game/ui/localisation/text_translator.h"
#include <algorithm>

namespace turnsong {

// ---- a required update

// Returns the weeks that can be cleared: those with songs that aren't only for free play. Uses the whole catalogue,
// because the current song list depends on the game mode.
static std::vector<std::string> WeeksOfStory() {
    std::vector<std::string> ids;
    for (const WeekInfo& week : TheLevel().weeksInfo) {
        const auto isSung = [&](const SongPtr& song) { return song->week == week.week && !song->isFreePlayOnly; };
        if (std::ranges::any_of(TheLevel().listAllSongs, isSung)) ids.push_back(week.weekId);
    }
    return ids;
}

static bool IsUpdateDue() {
    if (GameConfig::IS_SHOW_FORCE_UPDATE_WHEN_CLEAR_WEEK == 0) return false;
    const std::vector<std::string> weeks = WeeksOfStory();
    const int last = GameConfig::NUM_WEEK_CLEARED_WILL_SHOW_FORCE_UPDATE, all = int(weeks.size());
    const int count = last == -1 ? all : last + 1;
    return count <= all && std::all_of(weeks.begin(), weeks.begin() + std::max(count, 0), [](const std::string& id) {
               return PlayerDataStore::IsWeekCompleted(GameMode::StoryMode, id);
           });
}

void NoticeForceUpdateController::Start() {
    if (IsUpdateDue()) container->SetActive(true);
}

// If the address can't be opened, closes the notice, so that the player isn't locked out.
void NoticeForceUpdateController::OnUpdateNow() {
    const std::string page = Format(GameConfig::NEW_VERSION_GAME_URL_FORCE_UPDATE, Language::CurrentCode());
    if (!The<Device>().OpenLink(page)) container->SetActive(false);
}

// ---- writing to the developers

void NoticeContactAdmin::Start() {
    GeoCountry::GetCurrentGeoCountry({this, [this](bool isKnown, const std::string& code) {
                                          const auto codes = Split(GameConfig::COUNTRY_NEED_CONTACT_ADMIN, ",");
                                          if (isKnown && std::ranges::find(codes, code) != codes.end())
                                              bg->SetActive(true);
                                      }});
}

// ---- this version

void GameVersionInfo::Start() {
    gameVersionText->text = Format(Translate("version {0}"), GameConfig::GAME_VERSION_STR);
}

REGISTER(NoticeForceUpdateController)
REGISTER(NoticeContactAdmin)
REGISTER(GameVersionInfo)

}
