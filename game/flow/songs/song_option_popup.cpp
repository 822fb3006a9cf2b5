#include "game/flow/songs/song_option_popup.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "engine/device/analytics.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/cosmetics/wardrobe.h"
#include "game/flow/mode_select_controller.h"
#include "game/flow/songs/song_disc_avatar.h"
#include "game/flow/songs/song_lock.h"
#include "game/flow/songs/swap_character_select.h"
#include "game/flow/watch_ad.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/widgets/ui_object_utils.h"

namespace turnsong {

constexpr int longestSong = 3600; // in seconds; larger inputs are ignored

// Updates the faces when the player changes singers, because the wardrobe can be opened on top of this popup.
void SongOptionPopup::Start() {
    Wardrobe::Instance().onPutOn.Add(this, [this] {
        if (song) ShowFaces();
    });
}

void SongOptionPopup::ShowFaces() {
    for (const auto& image : {character1Enable, character1Disable})
        UiObjectUtils::ShowPicture(*image, FaceOfPlayer(*song));
    for (const auto& image : {character2Enable, character2Disable})
        UiObjectUtils::ShowPicture(*image, song->opCharacterIcon);
    for (const auto& image : {character1Enable, character1Disable, character2Enable, character2Disable})
        UiObjectUtils::FitHeightToSpriteAspect(*image);
}

void SongOptionPopup::Show(SongPtr shown, GameMode mode) {
    song = std::move(shown);
    gameMode = mode;
    songNameTxt->text = song->songName;
    ShowFaces();
    selectMode->onValueChanged = {this, [this] { RefreshPlayButtons(); }};
    selectGameNoteDirection->Init(song, gameMode);
    if (downloadButton) downloadButton->Show(song);
    if (disc && SongDiscAvatar::ins) disc->picture = SongDiscAvatar::ins->getAvatar(song->id);
    storyButton->SetActive(!song->isFreePlayOnly);
    ResetOwn();
    container->SetActive(true);
}

// ---- the options

void SongOptionPopup::SelectSide(bool isSwapped) {
    isSwapCharacter = isSwapped;
    character1Enable->object->SetActive(!isSwapped);
    character2Enable->object->SetActive(isSwapped);
    RefreshPlayButtons();
}

void SongOptionPopup::SetBotPlay(bool isOn) {
    isBotPlay = isOn;
    botPlayEnable->SetActive(isOn);
    RefreshPlayButtons();
}

void SongOptionPopup::OnStartEndTimeValueChanged() {
    for (const auto& field : {startTime, endTime}) {
        std::string digits = field->text;
        std::erase_if(digits, [](char c) { return c < '0' || c > '9'; });
        field->Set(digits);
    }
    RefreshPlayButtons();
}

void SongOptionPopup::OnResetAll() {
    selectMode->currentDifficultMode = DifficultMode::normal;
    selectMode->UpdateTextDifficultMode();
    ResetOwn();
}

void SongOptionPopup::ResetOwn() {
    startTime->Set("");
    endTime->Set("");
    selectGameNoteDirection->SelectGameNoteDown();
    SelectSide(false);
    SetBotPlay(false);
}

bool SongOptionPopup::HasCustomOptions() const {
    return isSwapCharacter || isBotPlay || !startTime->text.empty() || !endTime->text.empty();
}

void SongOptionPopup::RefreshPlayButtons() {
    const bool isFree = !HasCustomOptions() || PlayerDataStore::IsSongOptionUnlocked(gameMode, song->id);
    buttonPlay->SetActive(isFree);
    for (const auto& one : {buttonPlayByAds, guideText}) one->SetActive(!isFree);
}

// ---- starting the song

void SongOptionPopup::Play() {
    object->NeedAbove<SceneController>().PrepareSong(song, {this, [this] { StartSong(); }});
}

static int SecondsIn(const TextField& field) {
    const auto seconds = ReadInteger(field.text);
    return seconds && *seconds <= longestSong ? int(*seconds) : 0;
}

void SongOptionPopup::StartSong() {
    AudioManager2::Instance().StopBGM();
    const bool isRising = selectGameNoteDirection->noteDirection == NoteDirection::DOWN_TO_UP;
    object->NeedAbove<SceneController>().EnterSong({.song = song,
                                                    .mode = isRising ? GameMode::FreePlayNoteUp : gameMode,
                                                    .play = {.isSwapCharacter = isSwapCharacter,
                                                             .isBotPlay = isBotPlay,
                                                             .isCustomSong = HasCustomOptions(),
                                                             .startTimeCustom = SecondsIn(*startTime),
                                                             .endTimeCustom = SecondsIn(*endTime)},
                                                    .isShowAdsBeforeScene = true});
    The<Analytics>().Note("FreePlay:PlaySong:" + song->id);
}

void SongOptionPopup::PlayWithAds() {
    WatchAdFor({this, [this] {
                    SongLock{gameMode, song}.CountAd(); // also counts towards unlocking the song
                    PlayerDataStore::SetSongOptionUnlocked(gameMode, song->id, 1);
                    RefreshPlayButtons();
                    Play();
                }});
}

// ---- elsewhere

void SongOptionPopup::OpenStoryMode() {
    LevelController& level = TheLevel();
    level.currentWeek = song->week;
    level.screenName = "StoryMode"; // makes the page show this week, not the newest
    Hide();
    if (ModeSelectController::ins) return ModeSelectController::ins->OnClickStoryMode();
    ModeSelectController::preSubscene = "StoryMode";
    object->NeedAbove<SceneController>().LoadScene(SceneController::SCENE_MODE_SELECT());
}

REGISTER(SongOptionPopup)

}
