#include "engine/sound/stream.h"
#include <algorithm>
#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alext.h>

namespace engine {

constexpr std::size_t LARGEST_PIECE = 8192; // samples of each channel
constexpr double MARGIN = 256;              // how far the mixer looks ahead, in samples

Stream::Stream(unsigned source, std::shared_ptr<Sound> sound) : source(source), sound(std::move(sound)) {}

Stream::~Stream() {
    for (const Piece& piece : pieces) spare.push_back(piece.buffer);
    alDeleteBuffers(ALsizei(spare.size()), spare.data());
}

void Stream::Begin(double place) {
    alSourceStop(source);
    alSourcei(source, AL_BUFFER, 0);
    for (const Piece& piece : pieces) spare.push_back(piece.buffer);
    pieces.clear();
    next = std::size_t(place * sound->rate);
    if (isLooping && next > End() && End() > LoopStart())
        next = LoopStart() + (next - End()) % (End() - LoopStart()); // wraps a place after the end into the loop
    Feed(0);
    alSourcePlay(source);
}

void Stream::Feed(double seconds) {
    ALint over = 0;
    ALfloat speed = 1;
    alGetSourcef(source, AL_PITCH, &speed);
    alGetSourcei(source, AL_BUFFERS_PROCESSED, &over);
    for (; over > 0 && pieces.size() > 1; --over) { // keeps the last one, which Time() needs
        alSourceUnqueueBuffers(source, 1, &pieces.front().buffer);
        spare.push_back(pieces.front().buffer);
        pieces.pop_front();
    }
    const std::size_t end = End();
    double missing = seconds * speed * sound->rate + MARGIN + Mixed();
    for (const Piece& piece : pieces) missing -= double(piece.count);
    while (missing > 0) {
        if (next >= end && isLooping) next = LoopStart();
        if (next >= end) return;
        const std::size_t count = std::min(LARGEST_PIECE, end - next);
        Add({.first = next, .count = count});
        next += count;
        missing -= double(count);
    }
}

std::size_t Stream::End() const {
    const std::size_t length = sound->Samples().size() / std::size_t(sound->channels);
    return isLooping && sound->loopEnd > 0 ? std::min(length, std::size_t(sound->loopEnd)) : length;
}

std::size_t Stream::LoopStart() const { return sound->loopEnd > 0 ? std::size_t(sound->loopStart) : 0; }

void Stream::Add(Piece piece) {
    if (spare.empty()) alGenBuffers(1, &spare.emplace_back());
    piece.buffer = spare.back();
    spare.pop_back();
    // Plays a single channel as two equal ones, because the mixer would make it quieter.
    std::vector<std::int16_t> both;
    const std::int16_t* samples = &sound->Samples()[piece.first * std::size_t(sound->channels)];
    if (sound->channels == 1) {
        both.resize(piece.count * 2);
        for (std::size_t i = 0; i < both.size(); ++i) both[i] = samples[i / 2];
        samples = both.data();
    }
    alBufferData(piece.buffer, AL_FORMAT_STEREO16, samples, ALsizei(piece.count * 2 * sizeof *samples), sound->rate);
    alSourceQueueBuffers(source, 1, &piece.buffer);
    pieces.push_back(piece);
}

double Stream::Mixed() const {
    double seconds = 0;
    alGetSourcedSOFT(source, AL_SEC_OFFSET, &seconds);
    return seconds * sound->rate;
}

double Stream::Time() const {
    double place = Mixed();
    for (const Piece& piece : pieces) {
        if (place < double(piece.count) || &piece == &pieces.back()) return (double(piece.first) + place) / sound->rate;
        place -= double(piece.count);
    }
    return 0;
}

}
