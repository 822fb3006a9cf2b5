#include "game/gameplay/stage/piano_sound_controller.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/scene/game.h"
#include "game/gameplay/stage/character.h"

namespace turnsong {

constexpr float octave = 12;          // semitones
constexpr float shortestNote = 0.01f; // seconds; shorter notes count as having no length
constexpr int pianoBaseKey = 60, pianoFallback = 45;
static const std::vector<int> defaultInstOffsets{60, 62, 64, 66};

void PianoSoundController::PlaySound(const BoxBaseData& note, const Character* singer, int lane) {
    if (singer && singer->IsVoiceEnabled() && singer->SoundFontData) return PlaySoundFont(note, *singer);
    if (lane < 0 || std::size_t(lane) >= customInstruments.size() || std::size_t(lane) >= InstOffsets.size()) return;
    Play(customInstruments[std::size_t(lane)], float(note.midi - InstOffsets[std::size_t(lane)]), note.length);
}

// Limits a transposition to one octave up or down: a key that is further away sounds in a nearer octave.
static float Fold(int distance) {
    if (distance > octave) return float((distance - 1) % 12 + 1);
    if (distance < -octave) return float(-((-distance - 1) % 12 + 1));
    return float(distance);
}

void PianoSoundController::PlaySoundFont(const BoxBaseData& note, const Character& singer) {
    const SoundFontData& voice = *singer.SoundFontData;
    const int key = note.midi + voice.offsetKey;
    const SFZItem& tone = voice.GetItem(key);
    Play(tone.sound, Fold(key - tone.SampleKey()), note.length > shortestNote ? note.length : minLength);
}

void PianoSoundController::playSound(int key, float length, float volume) {
    const auto index = std::size_t(key - START_INDEX_NOTE);
    if (key >= START_INDEX_NOTE && key <= END_INDEX_NOTE && index < listPianoNotes.size())
        return Play(listPianoNotes[index], 0, length, volume);
    LogWarning("PLAY UNWANT NOTE ID {}", key);
    Play(Instrument1, float(key - pianoBaseKey - pianoFallback), length, volume);
}

void PianoSoundController::SetInstOffsets(const std::vector<int>& offsets) {
    InstOffsets = offsets.size() == defaultInstOffsets.size() ? offsets : defaultInstOffsets;
}

void PianoSoundController::Play(std::shared_ptr<Sound> sound, float semitones, float length, float volume) {
    if (!sound) return;
    SoundSource& source = TakeSource();
    source.volume = volume;
    source.pitch = std::exp2(semitones / octave);
    source.PlayOneShot(std::move(sound)); // starts immediately, not in the next frame
    tones.push_back({&source, object->game->clock.game + length, volume});
}

SoundSource& PianoSoundController::TakeSource() {
    if (quiet.empty()) {
        quiet.push_back(object->AddNew("tone")->Add<SoundSource>());
        quiet.back()->group = "music";
    }
    SoundSource& source = *quiet.back();
    quiet.pop_back();
    return source;
}

void PianoSoundController::Step() {
    const double now = object->game->clock.game;
    std::erase_if(tones, [&](const Tone& tone) {
        if (now < tone.end) return false;
        const float left = std::max(0.0f, 1 - float(now - tone.end) / minLength);
        tone.source->volume = tone.volume * left * left;
        if (left > 0 && tone.source->IsPlaying()) return false;
        tone.source->Stop();
        quiet.push_back(tone.source);
        return true;
    });
}

void PianoSoundController::StopSound() {
    for (const Tone& tone : tones) {
        tone.source->Stop();
        quiet.push_back(tone.source);
    }
    tones.clear();
}

REGISTER(PianoSoundController)

}
