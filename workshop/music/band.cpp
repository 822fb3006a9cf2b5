#include "workshop/music/band.h"

#include "workshop/music/drums.h"
#include "workshop/music/instrument.h"
#include "workshop/music/master.h"
#include "workshop/music/space.h"

#include <algorithm>
#include <map>

namespace music {

namespace {

constexpr double songLoudness = -14, loopLoudness = -17; // LUFS
constexpr double ringing = 1.2;                          // seconds for which sound may die away after the last bar
constexpr double loopRinging = 4;
constexpr double roomTime = 1.5;                    // seconds until the reverb has died away
constexpr float duckDepth = 0.3f, duckTime = 0.09f; // share by which a kick lowers the music; time constant (s)
constexpr double echoBeats = 0.75;                  // beats between two echoes
constexpr float drumRoom = 0.07f;

// A bus of the mix, with its sends to reverb and echo.
class Bus {
public:
    Bus(const Piece& piece, size_t length)
        : dry(length), room(length), echo(length), distance(float(piece.room)), beat(60.0 / piece.bars.at(0).tempo) {}

    void Add(const Track& part, float toRoom, float toEcho) {
        dry.Add(part);
        room.Add(part, toRoom * distance);
        if (toEcho > 0) echo.Add(part, toEcho * distance);
    }

    Track Mix() {
        const Track repeats = Echo(echo, beat * echoBeats);
        room.Add(repeats, 0.3f);
        dry.Add(repeats);
        dry.Add(Reverb(room, roomTime));
        return std::move(dry);
    }

private:
    Track dry, room, echo;
    float distance; // the `room` of the score, which scales both sends
    double beat;    // seconds
};

Tone ToTone(const Piece& piece, const Note& note) {
    const double start = piece.Seconds(note.start), end = piece.Seconds(note.start + note.length);
    return {start, (end - start) * toneShare, double(note.pitch), double(note.endPitch),
            note.strength * FromDecibels(note.level)};
}

Track PlayDrums(const Piece& piece, const Part& part, size_t length) {
    Track out(length);
    std::map<std::string, Track> strokes;
    for (const Note& note : part.notes) {
        auto stroke = strokes.find(note.word);
        if (stroke == strokes.end()) stroke = strokes.emplace(note.word, StrikeDrum(note.word)).first;
        const auto first = size_t(piece.Seconds(note.start) * sampleRate);
        const float gain = note.strength * note.strength * FromDecibels(note.level); // makes soft strokes much softer
        for (size_t i = 0; i < stroke->second.Length() && first + i < length; ++i) {
            out.left[first + i] += stroke->second.left[i] * gain;
            out.right[first + i] += stroke->second.right[i] * gain;
        }
    }
    return out;
}

// The gain of all instruments except the drums, at each sample. A kick lowers it for a moment (ducking).
std::vector<float> DuckingGains(const Piece& piece, const Part* drums, size_t length) {
    std::vector<float> gains(length, 1.0f);
    if (!drums) return gains;
    for (const Note& note : drums->notes) {
        if (note.word != "kick" && note.word != "thump") continue;
        const auto first = size_t(piece.Seconds(note.start) * sampleRate);
        const auto last = std::min(length, first + size_t(duckTime * 5 * sampleRate));
        for (size_t i = first; i < last; ++i) {
            const float since = float(i - first) / sampleRate;
            const float down = std::min(1.0f, since / 0.004f) * std::exp(-since / duckTime);
            gains[i] = std::min(gains[i], 1 - duckDepth * note.strength * down);
        }
    }
    return gains;
}

Track PlayBand(const Piece& piece, size_t length) {
    Bus bus(piece, length);
    const std::vector<float> gains = DuckingGains(piece, piece.Find("drums"), length);
    for (const Part& part : piece.parts) {
        if (part.name == "drums") {
            bus.Add(PlayDrums(piece, part, length), drumRoom, 0);
        } else if (!IsSung(part.name)) {
            const Instrument& instrument = FindInstrument(part.name);
            Track played(length);
            for (const Note& note : part.notes) PlayTone(instrument, ToTone(piece, note), played);
            for (size_t i = 0; i < length; ++i) {
                played.left[i] *= gains[i];
                played.right[i] *= gains[i];
            }
            bus.Add(played, instrument.room, instrument.echo);
        }
    }
    return bus.Mix();
}

void Sing(const Piece& piece, const Part& part, const Singer& singer, Bus& bus, size_t length) {
    Track sung(length);
    // Where the score has no words, singers use syllables of their own.
    const std::vector<std::string> syllables = SyllablesOf(singer);
    size_t next = 0;
    for (const Note& note : part.notes) {
        const std::string& syllable = note.word.empty() ? syllables[next++ % syllables.size()] : note.word;
        SingTone(singer, ToTone(piece, note), syllable, sung);
    }
    bus.Add(sung, singer.room, singer.echo);
}

Track PlaySingers(const Piece& piece, const Choir& choir, size_t length, bool isPlayer) {
    Bus bus(piece, length);
    for (const Part& part : piece.parts) {
        if (!IsSung(part.name) || IsOfPlayer(part.name) != isPlayer) continue;
        const std::vector<std::string> names = SingersOf(piece, part.name);
        for (const std::string& name : names) {
            Singer singer = choir.Find(name);
            singer.gain -= float(10 * std::log10(double(names.size()))); // many together are as loud as one
            Sing(piece, part, singer, bus, length);
        }
    }
    return bus.Mix();
}

// Mixes the sound after the last bar of a loop into its beginning, so that it repeats without a gap.
void Close(Track& track, size_t length) {
    for (size_t i = length; i < track.Length(); ++i) {
        track.left[i - length] += track.left[i];
        track.right[i - length] += track.right[i];
    }
    track.left.resize(length);
    track.right.resize(length);
}

void FadeOut(Track& track, double seconds) {
    const size_t count = std::min(track.Length(), size_t(seconds * sampleRate));
    for (size_t i = 0; i < count; ++i) {
        const float gain = float(i) / float(count);
        track.left[track.Length() - 1 - i] *= gain;
        track.right[track.Length() - 1 - i] *= gain;
    }
}

// Cuts off the silence at the end of an effect, and scales its loudest sample to the level in the score.
void Trim(Track& track, double level) {
    float peak = 1e-6f;
    size_t end = 1;
    for (size_t i = 0; i < track.Length(); ++i) {
        peak = std::max({peak, std::fabs(track.left[i]), std::fabs(track.right[i])});
    }
    for (size_t i = 0; i < track.Length(); ++i) {
        if (std::max(std::fabs(track.left[i]), std::fabs(track.right[i])) > peak * 0.003f) end = i + 1;
    }
    track.left.resize(end);
    track.right.resize(end);
    track.Scale(FromDecibels(level) / peak);
    FadeOut(track, 0.01);
}

} // namespace

Recording Play(const Piece& piece, const Choir& choir) {
    const auto barsEnd = size_t(piece.Length() * sampleRate);
    const double rest = piece.kind == PieceKind::Loop ? loopRinging : ringing;
    const size_t length = barsEnd + size_t(rest * sampleRate);

    Recording recording{PlayBand(piece, length), PlaySingers(piece, choir, length, false),
                        PlaySingers(piece, choir, length, true)};
    if (piece.kind == PieceKind::Song) {
        Master(recording.music, recording.opponent, recording.player, songLoudness);
        for (Track* track : {&recording.music, &recording.opponent, &recording.player}) FadeOut(*track, 0.5);
        return recording;
    }

    recording.music.Add(recording.opponent);
    recording.music.Add(recording.player);
    recording.opponent = recording.player = Track();
    if (piece.kind == PieceKind::Loop) {
        Close(recording.music, barsEnd);
        Track silence(barsEnd), moreSilence(barsEnd);
        Master(recording.music, silence, moreSilence, loopLoudness);
    } else {
        Trim(recording.music, piece.level);
    }
    return recording;
}

} // namespace music
