#include "game/screens/home/calibration/setting_music_delay.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/base/text.h"
#include "engine/draw/renderer.h"
#include "game/assets/asset_delivery_download.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/objects/parts.h"
#include "game/gameplay/stage/map_data.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/toast_manager.h"
#include <numeric>

namespace turnsong {

constexpr float timeLineSpeed = 150; // units a second at which notes move to the left and fall
constexpr float dropHeight = 500;    // units above the line, where notes wait
constexpr float passedDepth = 60;    // units below the line, where missed notes stay
constexpr float lastSecond = 1;      // seconds at the end of the song that are left out, as they have no notes

static std::string Milliseconds(double value) { return ShowNumber(std::floor(value)) + "ms"; }

static void Tell(const char* english) { ToastManager::Instance().showToast(Translate(english)); }

// ---- a note

void MusicNoteUI::Begin(int itsId, float itsStartTime) {
    id = itsId;
    startTime = itsStartTime;
    isTouched = false;
    offsetTimeText->text.clear();
}

void MusicNoteUI::OnTouchedNote(double late) {
    isTouched = true;
    offsetTimeText->text = Milliseconds(late * 1000);
}

// ---- the song

void SettingMusicDelayController::Start() {
    offsetTimeSlider->from = -float(GameConfig::MAX_LATENCY_AUDIO_TIME);
    offsetTimeSlider->to = float(GameConfig::MAX_LATENCY_AUDIO_TIME);
    offsetTimeSlider->Show();
    minOffsetTimeSliderText->text = Milliseconds(offsetTimeSlider->from);
    maxOffsetTimeSliderText->text = Milliseconds(offsetTimeSlider->to);
    listNoteScrollRect->isTakingTouches = false;
    pad->onTap.Add(this, [this](double ago) { HandleTouchInput(musicPlayer->GetTime() - ago); });
    btnStart->Need<Button>().isInteractable = false;
    musicPlayer->onLoadMusicCompleted.Add(this, [this] {
        isMusicLoaded = true;
        btnStart->Need<Button>().isInteractable = true;
        BuildTimeline();
    });
    musicPlayer->onLoadMusicError.Add(this, [](const std::string&) { Tell("Failed"); });
}

void SettingMusicDelayController::LoadSong() {
    // Finds the tutorial even while the player is in an event, whose song list doesn't contain it.
    const SongPtr song = TheLevel().FindSong(Song::TutorialId);
    const auto stage = song ? AssetDeliveryDownload::GetMap(*song) : nullptr;
    const auto* map = stage ? stage->object->Get<MapData>() : nullptr;
    if (!song) return Tell("Failed");
    const StageMusic music = map ? StageMusic(*map) : StageMusic();
    levelData->Init(song->GetFileId() + TheLevel().gameDifficultyText(), music.noteDatas, music.noteMappingData);
    musicPlayer->LoadSongAudio(*song, music);
}

void SettingMusicDelayController::BuildTimeline() {
    const float half = listNoteScrollRect->object->Need<RectArea>().Size().x / 2;
    listNoteContainer->SetSize({2 * half + float(musicPlayer->GetLength()) * timeLineSpeed, listNoteContainer->Size().y});
    if (dotObjectTemplate) {
        Object* dot = Instantiate(*dotObjectTemplate, listNoteContainer->object);
        dot->SetActive(true);
        dot->Need<RectArea>().anchoredPosition.x = half;
    }
    for (const BoxBaseData& note : levelData->boxesOriginal) {
        Object* marker = Instantiate(*musicNoteUITemplate, listNoteContainer->object);
        marker->SetActive(true);
        noteMarkers.push_back(marker->Get<MusicNoteUI>());
        noteMarkers.back()->Begin(int(noteMarkers.size()) - 1, note.start_time);
        marker->Need<RectArea>().anchoredPosition.x = half + note.start_time * timeLineSpeed;
    }
    PlaceNotes();
}

// ---- playback

void SettingMusicDelayController::Enable() {
    DelayPanel::Enable();
    if (isMusicLoaded) OnReplay();
    else LoadSong(); // again, if the panel was closed before the music was loaded
    offsetTimeSlider->Set(StoredDelay());
    OnOffsetTimeSliderChanged();
}

void SettingMusicDelayController::Disable() {
    if (musicPlayer) musicPlayer->Pause(); // already destroyed if the scene is closing
    DelayPanel::Disable();
}

void SettingMusicDelayController::StartChecking() {
    if (!isMusicLoaded) return;
    isDelayChosen = std::abs(offsetTimeSlider->value - StoredDelay()) >= 1; // true if the slider's value isn't saved
    state = PLAYING;
    musicPlayer->Play();
    btnStart->SetActive(false);
    btnTouch->SetActive(true);
}

void SettingMusicDelayController::Step() {
    if (state != PLAYING) return;
    PlaceNotes();
    if (musicPlayer->GetTime() > musicPlayer->GetLength() - lastSecond) FinishChecking();
}

// Each note reaches the line at its time in the music, plus the delay that the slider shows. With the right delay, that
// is when the player hears the note.
void SettingMusicDelayController::PlaceNotes() {
    const double now = musicPlayer->GetTime() + (state == PLAYING ? The<Renderer>().displayLatency : 0);
    listNoteScrollRect->SetOffset({float(now) * timeLineSpeed, 0});
    for (const auto& marker : noteMarkers) {
        if (marker->isTouched) continue;
        const double ahead = marker->startTime + offsetTimeSlider->value / 1000 - now;
        marker->object->Need<RectArea>().anchoredPosition.y =
            std::clamp(float(ahead) * timeLineSpeed, -passedDepth, dropHeight);
    }
}

void SettingMusicDelayController::FinishChecking() {
    state = PAUSE;
    btnSave->SetActive(true);
    btnTouch->SetActive(false);
    listNoteScrollRect->isTakingTouches = true; // lets the player scroll through the notes
}

void SettingMusicDelayController::OnReplay() {
    if (!isMusicLoaded) return;
    state = PREPARING;
    musicPlayer->Pause();
    musicPlayer->ChangeTime(0);
    for (const auto& marker : noteMarkers) marker->Begin(marker->id, marker->startTime);
    measuredOffsets.clear();
    offsetText->text = Milliseconds(0);
    btnStart->SetActive(true);
    btnSave->SetActive(false);
    btnTouch->SetActive(false);
    listNoteScrollRect->isTakingTouches = false;
    PlaceNotes();
}

// ---- taps

void SettingMusicDelayController::HandleTouchInput(double time) {
    if (state != PLAYING) return;
    MusicNoteUI* nearest = nullptr;
    double least = GameConfig::MAX_LATENCY_AUDIO_TIME / 1000.0;
    for (const auto& marker : noteMarkers) {
        const double distance = std::abs(time - marker->startTime);
        if (marker->isTouched || distance > least || (nearest && distance == least)) continue;
        nearest = marker.Get();
        least = distance;
    }
    if (!nearest) return;
    measuredOffsets.push_back(float((time - nearest->startTime) * 1000));
    nearest->OnTouchedNote(time - nearest->startTime);
    offsetText->text = Milliseconds(GetAverageOffset());
    btnSave->SetActive(true);
}

float SettingMusicDelayController::GetAverageOffset() const {
    if (measuredOffsets.empty()) return 0;
    return std::accumulate(measuredOffsets.begin(), measuredOffsets.end(), 0.0f) / float(measuredOffsets.size());
}

// ---- the delay that is set

void SettingMusicDelayController::ApplyOffsetTimeToSlider() {
    if (measuredOffsets.empty()) return; // there is no average yet
    offsetTimeSlider->Set(std::clamp(GetAverageOffset(), offsetTimeSlider->from, offsetTimeSlider->to));
}

void SettingMusicDelayController::OnOffsetTimeSliderChanged() {
    isDelayChosen = true;
    currentOffsetTimeSliderText->text = Milliseconds(offsetTimeSlider->value);
    if (isMusicLoaded) PlaceNotes();
}

void SettingMusicDelayController::SaveOffsetTime() {
    StoreDelay(std::floor(offsetTimeSlider->value));
    Tell("Successfully");
}

// If the player has tapped but not moved the slider, saves the average of the taps, as the slider still has the old
// delay. The player can continue to tap and save again.
void SettingMusicDelayController::SaveTapsOrSlider() {
    if (!isDelayChosen && !measuredOffsets.empty()) {
        ApplyOffsetTimeToSlider();
        isDelayChosen = false;
    }
    SaveOffsetTime();
}

REGISTER(MusicNoteUI)
REGISTER(SettingMusicDelayController)

}
