#pragma once
#include "engine/sound/sound.h"
#include <deque>

namespace engine {

// Passes a sound to the mixer piece by piece while it plays, so that the mixer doesn't need a copy of the whole song.
class Stream {
public:
    Stream(unsigned source, std::shared_ptr<Sound>); // an OpenAL source
    ~Stream();                                       // delete the OpenAL source first, or detach its buffers

    void Begin(double place);  // in seconds
    void Feed(double seconds); // queues enough samples to mix the next seconds of output
    double Time() const;       // seconds into the sound that are already mixed

    bool isLooping = false;

private:
    struct Piece {
        unsigned buffer = 0;
        std::size_t first = 0, count = 0; // samples of each channel
    };
    void Add(Piece);
    std::size_t End() const;       // where the sound ends or loops, in samples per channel
    std::size_t LoopStart() const; // where a looping sound continues after End(), in samples per channel
    double Mixed() const;          // how much of `pieces` is mixed, in samples per channel

    unsigned source;
    std::shared_ptr<Sound> sound;
    std::deque<Piece> pieces;    // queued in the mixer
    std::vector<unsigned> spare; // unused buffers
    std::size_t next = 0;        // the first sample that isn't queued yet, per channel
};

}
