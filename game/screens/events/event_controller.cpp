#include "game/screens/events/event_controller.h"
#include "engine/base/register.h"
#include "engine/device/analytics.h"
#include "engine/motion/tween.h"
#include "game/catalogue/level_controller.h"
#include "game/core/content_fault.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/flow/mode_select_controller.h"
#include "game/progression/rewards/reward_system.h"
#include "game/services/remote/remote_config.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/loading/loading_screen.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/toast_manager.h"

namespace turnsong {

REGISTER(EventController)
REGISTER(RegularEventButtonController)

constexpr float scrollTime = 2;      // seconds of scrolling to the current week
constexpr float rewardPanelTime = 3; // seconds

// ---- the screen

// An older catalogue has the name of its only event in `eventData`.
static std::string TitleOf(const EventDataMaster& event) {
    const SongDataPtr& catalogue = TheLevel().eventSongData;
    if (!catalogue || catalogue->eventData.eventId.empty()) return event.eventName;
    if (catalogue->eventData.eventId == event.eventId) return catalogue->eventData.eventName;
    LogContentFault(*catalogue, "eventData/eventId", "is not that of the event " + event.eventId);
    return event.eventName;
}

void EventController::Start() {
    SceneController::Start();
    TheLevel().ResetCustomSong();
    eventMaster = TheLevel().eventService.selectedEvent;
    if (!eventMaster || eventMaster->eventWeeksData.empty()) {
        LogError("Event data null error");
        return LoadScene(SCENE_MODE_SELECT());
    }
    LoadingScreen::Hide();
    TheLevel().EnterEventMode();
    txtName->text = ToUpper(Translate(TitleOf(*eventMaster)));
    LoadListWeek();
}

int EventController::CurrentWeek() const {
    return std::clamp(TheLevel().currentWeek, 0, int(eventMaster->eventWeeksData.size()));
}

void EventController::LoadListWeek() {
    const int count = int(eventMaster->eventWeeksData.size());
    TheLevel().currentWeek = CurrentWeek();
    for (int i = 0; i < count; ++i) {
        const EventWeekData& week = eventMaster->eventWeeksData[std::size_t(i)];
        Instantiate(*gWeekItem->object, tListHolder.Get())->Need<WeekEventRegularItemUI>().SetData(i, count, week);
        if (week.rewards.empty()) continue;
        auto& rewards = Instantiate(*gRewardItem->object, tListHolder.Get())->Need<WeekEventRewardRegularItemUI>();
        rewards.SetData(eventMaster->eventId, i, count, week);
        if (i == CurrentWeek() - 1) lastWeekRewardItem = &rewards;
    }
    if (gAllSungItem && CurrentWeek() == count) Instantiate(*gAllSungItem->object, tListHolder.Get());
    const float place = float(CurrentWeek()) / float(count);
    Animate(scrollbar.Get(), scrollTime, [this, place](float t) { scrollbar->SetPosition({0, place * t}); });
    ShowWhatIsNext();
}

// ---- what comes next

bool EventController::HasRewardWaiting() const {
    if (CurrentWeek() == 0) return false;
    const EventWeekData& last = eventMaster->eventWeeksData[std::size_t(CurrentWeek() - 1)];
    return !last.rewards.empty() && !PlayerDataStore::IsEventRewardReceived(eventMaster->eventId, last.weekId);
}

void EventController::ShowWhatIsNext() {
    if (txtNext) txtNext->text = Translate(HasRewardWaiting() ? "Take it" : "Play");
}

void EventController::OnClickNext() {
    if (isLoadingScene) return;
    if (HasRewardWaiting()) return lastWeekRewardItem->Receive();
    const auto& weeks = eventMaster->eventWeeksData;
    int week = CurrentWeek();
    if (week == int(weeks.size())) TheLevel().currentWeek = week = 0; // start again with the first week
    const EventWeekData& next = weeks[std::size_t(week)];
    const auto songs = TheLevel().GetWeekSong(next.weekId);
    if (songs.empty()) return ToastManager::Instance().showToast(Translate("This event is over"));
    The<Analytics>().Note(Format("Event:{}:play_week_{}", eventMaster->eventId, week));
    EnterSong({.song = songs.front(),
               .mode = GameMode::EventMode,
               .play = {.ownDifficulty = next.gameDifficultMode},
               .isShowShortAds = true});
}

void EventController::OnClickQuit() {
    if (isLoadingScene) return;
    TheLevel().QuitEventMode();
    LoadScene(SCENE_MODE_SELECT());
}

// Marks the reward as received and gives it in the same frame, so that both are saved together.
void EventController::HandleReceiveReward(const std::string& eventId, const EventWeekData& week) {
    PlayerDataStore::SetEventRewardReceived(eventId, week.weekId, 1);
    if (ins) ins->ShowWhatIsNext();
    RewardSystem::ins->HandleReceivedRewards(week.rewards);
}

// ---- events of the older kind

void EventController::ReceiveReward(const std::vector<EventReward>& rewards, int week) {
    AudioManager2::Instance().PlaySFX("confirmMenu");
    TheLevel().eventSongData->eventData.ReceiveWeekRewards(week);
    gRewardReceive->SetData(rewards);
    gRewardReceive->gNext->SetActive(false);
    gRewardReceive->object->SetActive(true);
    StartRoutine(DelayLoadEventScene());
    The<Analytics>().Note(Format("Event:{}:receive_reward_week_{}", TheLevel().eventId, week));
}

Routine EventController::DelayLoadEventScene() {
    co_yield WaitSeconds(rewardPanelTime);
    gRewardReceive->object->SetActive(false);
    LoadScene(TheLevel().eventId); // an event of the older kind has its own scene, named after its id
}

// ---- the button in the hub

void RegularEventButtonController::Start() {
    UpdateInfo();
    if (RemoteConfig::ins) RemoteConfig::ins->onRemoteConfigLoad.Add(this, [this] { UpdateInfo(); });
}

// Translates the texts again, because the language may have changed while another page was open.
void RegularEventButtonController::Enable() {
    if (!eventId.empty()) UpdateInfo();
}

void RegularEventButtonController::UpdateInfo() {
    const EventPtr event = TheLevel().eventService.FindActiveEventByType(WeekEventType::REGULAR);
    const bool isShown = event && GameConfig::LOCAL_ADS_BANNER_ENABLE != 1; // if it is 1, a banner announces the event
    object->SetActive(isShown);
    if (!isShown) return;
    eventId = event->eventId;
    eventNameText->text = Translate(event->eventName);
    eventDescriptionText->text = Translate(event->eventDescription);
}

void RegularEventButtonController::OnClick() {
    ModeSelectController::ins->OnClickRegularEvent(eventId);
    UpdateInfo(); // hides the button if the event is over
}

}
