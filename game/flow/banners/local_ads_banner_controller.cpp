#include "game/flow/banners/local_ads_banner_controller.h"
#include "engine/base/register.h"
#include "game/assets/song_data_loader_controller.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/flow/banners/songs_of_target.h"
#include "game/flow/mode_select_controller.h"
#include "game/services/remote/remote_config.h"
#include "game/ui/localisation/text_translator.h"

namespace turnsong {

static bool IsForEvent(const CloudAdsBanner& banner) {
    return banner.screenType == EventService::GetEventScreenType(WeekEventType::REGULAR);
}

// ---- a notice

// Translates the notice again, because the language may have been changed on another page.
void LocalAdsBannerItemController::Enable() {
    if (const CloudAdsBanner* banner = CurrentBanner()) ShowBanner(*banner);
}

void LocalAdsBannerItemController::ShowBanner(const CloudAdsBanner& banner) {
    CloudAdsBannerItemController::ShowBanner(banner);
    if (contentTxt) contentTxt->text = Translate(banner.Content);
    if (descriptionTxt) descriptionTxt->text = Translate(banner.Description);
    const SongPtr song = FirstSongOf(banner.screenId);
    icon->picture = IsForEvent(banner) ? iconOfEvents : song ? song->opCharacterIcon : nullptr;
    icon->object->SetActive(icon->picture && banner.IconUrl.empty());
}

void LocalAdsBannerItemController::OnClickLocal() {
    const CloudAdsBanner* banner = CurrentBanner();
    if (!banner || banner->screenId.empty()) return OnClick();
    if (IsForEvent(*banner)) {
        const std::string event = banner->screenId;
        ModeSelectController::ins->OnClickRegularEvent(event);
        if (!TheLevel().eventService.FindActiveEvent(event))
            object->NeedAbove<LocalAdsBannerController>().UpdateNotices();
        return;
    }
    SelectForPage(banner->screenType, banner->screenId);
    ModeSelectController::ins->OpenSubScreen(banner->screenType);
}

// ---- the board

static bool IsOpen(const CloudAdsBanner& banner) {
    if (ModeSelectController::IsModeClosed(banner.screenType)) return false;
    const auto mode = ValueNamed<GameMode>(banner.screenType);
    const int* week = mode ? ModeOf(*mode).weekToClear : nullptr;
    return !week || TheLevel().IsWeekCompleted(GameMode::StoryMode, *week);
}

// There is no need to advertise a story week that the player has completed.
static bool IsWon(const CloudAdsBanner& banner) {
    return banner.screenType == NameOf(GameMode::StoryMode) &&
           PlayerDataStore::IsWeekCompleted(GameMode::StoryMode, banner.screenId);
}

static std::vector<CloudAdsBanner> CollectNotices(const std::vector<RawCloudAdsBanner>& written) {
    std::vector<CloudAdsBanner> notices;
    for (const RawCloudAdsBanner& raw : written)
        if (const auto notice = CloudAdsBanner::From(raw); notice && IsOpen(*notice) && !IsWon(*notice))
            notices.push_back(*notice);
    for (const EventPtr& event : TheLevel().eventService.GetActiveEvents())
        notices.push_back({.Content = event->eventName,
                           .Description = event->eventDescription,
                           .screenId = event->eventId,
                           .screenType = EventService::GetEventScreenType(event->eventType)});
    return notices;
}

void LocalAdsBannerController::Start() {
    UpdateNotices();
    if (RemoteConfig::ins) RemoteConfig::ins->onRemoteConfigLoad.Add(this, [this] { UpdateNotices(); });
    if (const auto& loader = SongDataLoaderController::ins)
        loader->onDownloadedSongData.Add(this, [this] { UpdateNotices(); });
}

void LocalAdsBannerController::UpdateNotices() {
    if (const SongDataPtr& catalogue = TheLevel().songData) localAdsBanners = catalogue->localAdsBanners;
    const auto notices =
        GameConfig::LOCAL_ADS_BANNER_ENABLE == 0 ? std::vector<CloudAdsBanner>() : CollectNotices(localAdsBanners);
    object->SetActive(!notices.empty());
    adsBanner->Show(notices);
}

REGISTER(LocalAdsBannerItemController)
REGISTER(LocalAdsBannerController)

}
