#include "game/gameplay/stage/own_voices.h"
#include "engine/sound/sound.h"
#include "game/gameplay/stage/piano_sound_controller.h"

namespace turnsong {

constexpr float fadeBeats = 1 / 3.0f; // beats for a tone to fade out

// Returns who sings a part of the chart. If the player has taken the opponent's part, the singers are swapped.
static Character* SingerOf(const MapData& stage, bool isPlayersPart) {
    return (isPlayersPart != stage.IsSwapped() ? stage.myPlayer : stage.opPlayer).Get();
}

static bool HasOwnVoice(const Character* singer) { return singer && singer->IsVoiceEnabled(); }

void OwnVoices::Begin(const MapData& stage, MusicController& music) {
    tones.clear();
    isSinging[false] = isSinging[true] = true;
    if (!HasOwnVoice(stage.myPlayer.Get()) && !HasOwnVoice(stage.opPlayer.Get())) return;
    music.LoadVoiceData(stage, stage.IsSwapped());
    if (!music.voiceData) return;
    const float shortest = PianoSoundController::Instance().minLength = fadeBeats * music.timePerBeat;
    for (const BoxBaseDataPtr& tone : music.voiceData->boxes) tone->length = std::max(tone->length, shortest);
    for (const auto& singer : {stage.myPlayer, stage.opPlayer})
        if (HasOwnVoice(singer.Get())) singer->InitSoundFont(*music.voiceData, false);
}

static bool IsSungBy(const BoxBaseData& tone, bool playersPart) {
    return playersPart ? tone.isBfVoice : tone.isOpVoice;
}

void OwnVoices::MuteReplacedRecordings(const MapData& stage, MusicPlayer& recording) {
    for (const bool isPlayersPart : {false, true}) {
        const auto isSung = [=](const Tone& tone) { return IsSungBy(*tone.note, isPlayersPart); };
        if (!tones.empty()) isSinging[isPlayersPart] = std::ranges::any_of(tones, isSung);
        const bool isReplaced = HasOwnVoice(SingerOf(stage, isPlayersPart));
        const bool isItsTurn = recording.HasSeparateVoices() || isSinging[isPlayersPart];
        recording.MuteVoices(isPlayersPart ? NoteSide::Player : NoteSide::Opponent, isReplaced || !isItsTurn);
    }
}

void OwnVoices::Step(const MapData& stage, MusicController& music) {
    MusicPlayer& recording = *music.musicPlayer;
    if (!music.voiceData || !(stage.voiceData || recording.HasSeparateVoices())) return;
    if (!music.IsPlaying() || recording.VoiceVolume() <= 0) Pause();

    // Tones are started early, because the sound device has a delay, and because the next frame may be too late.
    const double soon = The<SoundDevice>().OutputDelay() + The<Clock>().delta / 2;
    const auto time = float(music.GetCurrentTimePlay() + soon);
    while (const BoxBaseDataPtr note = music.GetNextVoice(time)) tones.push_back({note});
    std::erase_if(tones,
                  [&](const Tone& tone) { return tone.note->end_time() <= time || tone.note->start_time > time; });
    MuteReplacedRecordings(stage, recording);
    if (!music.IsPlaying() || recording.VoiceVolume() <= 0) return;
    for (Tone& tone : tones) {
        if (std::exchange(tone.isSung, true)) continue;
        BoxBaseData rest = *tone.note;
        const float longest = music.timePerBeat * stage.voiceBpmMaxTime;
        rest.length = std::min(rest.length, longest) - (time - rest.start_time);
        if (rest.length <= 0) continue;
        for (const bool isPlayersPart : {false, true}) {
            Character* singer = SingerOf(stage, isPlayersPart);
            if (!IsSungBy(rest, isPlayersPart) || !HasOwnVoice(singer)) continue;
            if (!singer->SoundFontData)
                singer->InitSoundFont(*music.voiceData, false); // the singer joined during the song
            singer->SingTone(rest);
        }
    }
}

void OwnVoices::Pause() {
    if (std::ranges::none_of(tones, &Tone::isSung)) return;
    for (Tone& tone : tones) tone.isSung = false;
    PianoSoundController::Instance().StopSound();
}

}
