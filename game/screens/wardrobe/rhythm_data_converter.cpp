#include "game/screens/wardrobe/rhythm_data_converter.h"
#include "engine/base/background.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/device/analytics.h"
#include "engine/input/input.h"
#include "engine/sound/sound_analysis.h"
#include "game/catalogue/level_controller.h"
#include "game/core/resource_families.h"
#include "game/flow/watch_ad.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/loading/alpha_loading.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/toast_manager.h"

namespace turnsong {

constexpr float fade = 0.5f; // seconds in which the loading overlay fades in or out

void RhythmDataConverter::Step() {
    const auto& files = The<Input>().dropped;
    if (!files.empty() && !loading.IsRunning()) loading = StartRoutine(LoadAudioClip(files.front()));
}

namespace {

struct HeardMusic {
    Recording recording; // without samples if the file can't be read
    std::string failure;
    std::size_t onsets = 0;
};

HeardMusic Hear(const std::string& file) {
    try {
        HeardMusic heard{ReadRecording(file)};
        heard.onsets = FindRhythm(heard.recording).onsets.size();
        return heard;
    } catch (const std::exception& error) {
        return {{}, error.what()};
    }
}

}

Routine RhythmDataConverter::LoadAudioClip(std::string file) {
    AlphaLoading::StartLoading(fade);
    AlphaLoading::ShowCustomLoadingText(Translate("Listening to your music"));
    const auto work = std::make_shared<std::future<HeardMusic>>(RunInBackground([file] { return Hear(file); }));
    co_yield Until{[work] { return HasEnded(*work); }};
    HeardMusic heard = work->get();
    AlphaLoading::EndLoading(fade);
    if (heard.recording.samples.empty()) {
        LogError("File load error.\n{}", heard.failure);
        ToastManager::Instance().showToast(Translate("This file can't be played as music"));
        co_return;
    }
    LogInfo("Onset count {}", heard.onsets);
    AudioManager2::Instance().PlaySFX("confirmMenu");
    wardrobe->OpenList(ItemKind::STAGE);
    const auto sound = std::make_shared<Sound>(std::move(heard.recording));
    wardrobe->list->OfferNext({this, [this, sound](const std::string& songId) { OnMapSelectNext(songId, sound); }});
    The<Analytics>().Note("DataConvert:end-load-data");
}

// Returns the song that the player has chosen. For "Any song" that is a random one of free play.
static SongPtr FindSong(const std::string& id) {
    std::vector<SongPtr> songs = *TheLevel().SongsOf(GameMode::FreePlay);
    std::erase_if(songs, [&](const SongPtr& song) {
        return id == DefaultId(ItemKind::STAGE) ? song->id == Song::TutorialId || !song->isIncludeInBuild
                                                : song->id != id;
    });
    return songs.empty() ? nullptr : songs[std::size_t(The<Random>().Range(0, int(songs.size())))];
}

void RhythmDataConverter::OnMapSelectNext(const std::string& songId, std::shared_ptr<Sound> sound) {
    const SongPtr song = FindSong(songId);
    if (!song) return LogError("Can not find level id {}", songId);
    const auto start = [this, song, sound] { StartSong(song, sound); };
    // The song comes first, so that no advert is watched for one that can't be downloaded.
    object->NeedAbove<SceneController>().PrepareSong(song, {this, [this, start] { WatchAdFor({this, start}); }});
}

void RhythmDataConverter::StartSong(const SongPtr& song, std::shared_ptr<Sound> sound) {
    AudioManager2::Instance().StopBGM();
    object->NeedAbove<SceneController>().EnterSong({.song = song,
                                                    .mode = GameMode::FreePlay,
                                                    .play = {.customAudioClip = std::move(sound)},
                                                    .isShowAdsBeforeScene = true});
    The<Analytics>().Note("DataConvert:start-game");
}

REGISTER(RhythmDataConverter)

}
