#include "game/modes/singing/singing_game_controller.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/device/device.h"
#include "engine/scene/game.h"
#include "engine/store/resources.h"
#include "game/assets/asset_delivery_download.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/core/setting_controller.h"
#include "game/gameplay/run/optional_notes.h"
#include "game/gameplay/stage/all_mod_loader.h"
#include "game/gameplay/stage/event_handler.h"
#include "game/gameplay/stage/piano_sound_controller.h"
#include "game/modes/singing/character_config.h"
#include "game/progression/record/data_transaction.h"
#include "game/ui/loading/loading_screen.h"

namespace turnsong {

constexpr float soloWaitingPlace = 0.2f; // distance from the judgement line, in units

// ---- both modes

Routine SingingGameController::LoadLevelRoutine(SongPtr song) {
    co_yield Outfit::Load(this, false, outfit);
    Ref<Character> singer;
    co_yield LoadSinger(song, singer);
    if (!singer) co_return;
    mapData->ReplaceSinger(CharacterType::Boyfriend, *singer);
    TakeStage(*mapData);
    co_yield LoadCharacterRoutine(CharacterType::Boyfriend);
    LoadingScreen::Hide();
    StopMusicAndRestart();
    co_yield PrepareLevelRoutine(song);
}

void SingingGameController::HandleTouch() {
    GameController::HandleTouch();
    WaitForTouch();
}

// A new touch finds the next note, wherever it is. A finger that stays down finds only the long note that it has hit.
void SingingGameController::FindTouchableBoxes(const JudgementLine&, float x, bool isHolding) {
    const int own = hitBy[touchingFinger];
    for (const auto& box : boxes)
        if (box && !box->isOpponent && (isHolding ? box->canTouchLong() && box->boxID == own : !box->isTouched))
            touchable.push_back(box.Get());
    std::ranges::sort(touchable, {}, &BoxBase::boxID);
}

// If a note is touched early, the song jumps to the note's time. So the note is judged as if it were on the judgement
// line.
void SingingGameController::TouchBoxAtLine(BoxBase& box) {
    hitBy[touchingFinger] = box.boxID;
    const double due = box.boxBaseData->start_time;
    const bool isAhead = musicController->GetCurrentTimePlay() < due - Patience();
    if (isAhead) {
        clock.SetTo(due + GetBoxTimeOffset());
        PlaceNotes();
    }
    TouchBox(box);
    if (isAhead) JumpTo(due);
    ResumeTutorial();
}

void SingingGameController::WaitForTouch() {
    if (!isPlaying()) return;
    for (const auto& box : boxes) {
        if (!box || box->isOpponent || box->isTouched || box->Place().ahead > WaitingPlace()) continue;
        PauseTutorial();
        return JumpTo(box->boxBaseData->start_time + GetBoxTimeOffset() - WaitingPlace() / boxSpeed);
    }
}

int SingingGameController::ComputeCoinBonus(GameResultType result) {
    const SongPtr song = TheLevel().GetCurrentSong();
    if (result != GameResultType::WIN || !song) return 0;
    const int own = song->GetCoinBonus(TheLevel().gameDifficultMode);
    return own == -1 ? GameConfig::NUM_COIN_BONUS_EACH_SONG_CHARACTER_TEST : own;
}

std::string SingingGameController::GetReturnSceneName() const { return SongSceneController::GetReturnSceneName(); }

// ---- Solo

Routine CharacterTestSimulatorGameController::LoadSinger(SongPtr, Ref<Character>& into) {
    const std::string id = CharacterConfig::Selected().characterID;
    auto original = The<Resources>().Find<Template>("chars_test_sim/" + id);
    if (!original) {
        LogError("Khong ton tai character :: {} trong folder Vesk/Resources/chars_test_sim/ (no such singer in "
                 "chars_test_sim/)",
                 id);
        if (PlayerDataStore::IsDebugMode) original = defaultCharacterPrefab;
    }
    if (original) into = Instantiate(*original->object, mapData->object)->Get<Character>();
    co_return;
}

// Touches count on the whole screen.
void CharacterTestSimulatorGameController::ArrangeLines() {
    GameController::ArrangeLines();
    lines[0].touchesTo = std::numeric_limits<float>::infinity();
}

// If the singer has a voice, each note moves to the lane of its pitch. Otherwise each lane has an instrument.
void CharacterTestSimulatorGameController::EmptyHook() {
    PianoSoundController& voice = PianoSoundController::Instance();
    LevelData& tune = *musicController->levelData;
    Character& singer = *mapData->myPlayer;
    voice.minLength = musicController->timePerBeat / 3;
    voice.customInstruments.clear();
    tuning.minTimeBetweenTwoNote = 0; // no note is left out
    for (const BoxBaseDataPtr& note : tune.boxes) note->isSkip = false;
    if (singer.HasVoiceData()) {
        tune.CaculateMidi();
        return singer.InitSoundFont(tune, true);
    }
    const CharacterData& data = CharacterConfig::Selected();
    voice.customInstruments = data.voices;
    if (!voice.Instrument1) voice.Instrument1 = The<Resources>().Find<Sound>("Audio/piano");
    std::ranges::replace(voice.customInstruments, nullptr, voice.Instrument1);
    const auto offsets = data.GetInstOffsets(songID);
    voice.SetInstOffsets({offsets.begin(), offsets.end()});
}

float CharacterTestSimulatorGameController::WaitingPlace() const { return soloWaitingPlace; }

void CharacterTestSimulatorGameController::OnTouchedBox(BoxBase& box) {
    SingingGameController::OnTouchedBox(box);
    if (box.isOpponent) return;
    BoxBaseData tone = *box.boxBaseData;
    if (tone.length <= 0) tone.length = float(musicController->levelData->minLength);
    PianoSoundController::Instance().PlaySound(tone, mapData->myPlayer.Get(), box.lane);
}

void CharacterTestSimulatorGameController::MissNote(const BoxBase&) {
    combo = 0;
    PauseTutorial();
}

// Unlike in other modes, a countdown follows the pause even if the song was waiting for a touch.
void CharacterTestSimulatorGameController::PauseGame() {
    if (gameState == GameState::PAUSE_TUTORIAL) gameState = GameState::PLAYING;
    SingingGameController::PauseGame();
    PianoSoundController::Instance().StopSound();
}

// Saves a high score for each singer, under the key that CharacterTestSongUI reads.
void CharacterTestSimulatorGameController::WriteMatchResult(GameResultType result) {
    SingingGameController::WriteMatchResult(result);
    const CharacterData& singer = CharacterConfig::Selected();
    PlayerDataStore::SetHighScoreIfHigher(GameMode::CharacterTest, singer.characterID + "_" + songID, score);
    DataTransaction::Instance().singer = singer.characterIcon;
    DataTransaction::Instance().singerName = singer.title;
}

void CharacterTestSimulatorGameController::Gone() {
    SingingGameController::Gone();
    auto* voice = object->game->Find<PianoSoundController>();
    if (!voice) return; // the game is shutting down
    voice->StopSound();
    voice->customInstruments.clear();
}

// ---- A cappella

// Returns the stage on which the song's opponent stands. If the song changes stages, that is the first one in its list.
static const MapData* StageWithOpponent(const Song& song) {
    const auto stage = AssetDeliveryDownload::GetMap(song);
    const MapData* map = stage ? stage->object->Get<MapData>() : nullptr;
    const AllModLoader* others = stage ? stage->object->Get<AllModLoader>() : nullptr;
    if (!map || map->opPlayer || !others || others->listMapId.empty()) return map;
    const auto first = The<Resources>().Find<Template>("maps/" + others->listMapId[0].mapId);
    return first ? first->object->Get<MapData>() : nullptr;
}

Routine CharacterTestSimulatorGameControllerV2::LoadSinger(SongPtr song, Ref<Character>& into) {
    TheLevel().isSwapCharacter = true; // the player sings the opponent's part
    co_yield AssetDeliveryDownload::CheckAndDownloadMap(song);
    const auto own = AssetDeliveryDownload::GetMap(*song);
    const MapData* map = StageWithOpponent(*song);
    if (!own || !map || !map->opPlayer) co_return;
    static_cast<StageMusic&>(*mapData) = own->object->Need<MapData>();
    mapData->noteMappingData = nullptr; // all notes look the same
    into = Instantiate(*map->opPlayer->object, mapData->object)->Get<Character>();
}

// The player sings the part of the song's opponent. Only that voice is heard, from the first hit on.
void CharacterTestSimulatorGameControllerV2::EmptyHook() {
    const auto own = AssetDeliveryDownload::GetMap(*TheLevel().GetCurrentSong());
    if (own) RemoveOptionalNotes(*musicController->levelData, own->object->Need<MapData>().noteMappingData.get());
    MusicPlayer& music = *musicController->musicPlayer;
    music.SetVolume(false, 0);
    music.SetVolume(true, 0);
    music.MuteVoices(NoteSide::Player, true);
    LogInfo("Disable EventHandler"); // its reactions could replace hits, and then the voice would stay muted
    Vesk::EventHandler::ins = nullptr;
}

float CharacterTestSimulatorGameControllerV2::WaitingPlace() const { return -GameConfig::OFFSET_PAUSE_TUTORIAL_POS_Y; }
float CharacterTestSimulatorGameControllerV2::Patience() const {
    return GameConfig::OFFSET_TIME_MUST_UPDATE_MUSIC_TIME;
}

// The singer's animations may replace the receptors of their own stage, but not those of this one.
void CharacterTestSimulatorGameControllerV2::ChangeTapArea(const Template& original) {
    if (!isLevelLoaded) SingingGameController::ChangeTapArea(original);
}

void CharacterTestSimulatorGameControllerV2::TruePressButton(bool isOpponent) {
    focusTimer = 0;
    if (!isOpponent && SettingController::isVibration()) The<Device>().Vibrate();
}

// Unmutes the voice when the player hits a note. Mutes it when the other singer begins, unless the player's last note
// hasn't ended yet.
void CharacterTestSimulatorGameControllerV2::HandleTouchSuccessNote(BoxBase& box) {
    const BoxBaseData& note = *box.boxBaseData;
    MusicPlayer& music = *musicController->musicPlayer;
    if (!box.isOpponent) {
        lastPlayerNoteEndTime = note.end_time();
        music.SetVolume(true, 1);
    } else if (note.start_time - lastPlayerNoteEndTime > GameConfig::OFFSET_TIME_TURN_OFF_BF_VOICE) {
        music.SetVolume(true, 0);
    }
}

REGISTER(SingingGameController)
REGISTER(CharacterTestSimulatorGameController)
REGISTER(CharacterTestSimulatorGameControllerV2)

}
