#pragma once
#include "engine/sound/sound.h"
#include <deque>

namespace engine {

// Gives the mixer a sound piece by piece while it plays, so that a song doesn't lie there whole a second time.
class Stream {
public:
    Stream(unsigned source, std::shared_ptr<Sound>); // one of the mixer
    ~Stream();                                       // the source has let go of it

    void Begin(double place);  // in seconds
    void Feed(double seconds); // of the output, which are about to be mixed
    double Time() const;       // seconds into the sound, up to where it is mixed

    bool isLooping = false;

private:
    struct Piece {
        unsigned buffer = 0;
        std::size_t first = 0, count = 0; // samples of each channel
    };
    void Add(Piece);
    std::size_t End() const;       // samples of each channel, as the next one is
    std::size_t LoopStart() const; // where a looping one goes on from there
    double Mixed() const;          // samples of what the mixer has

    unsigned source;
    std::shared_ptr<Sound> sound;
    std::deque<Piece> pieces; // that the mixer has
    std::vector<unsigned> spare;
    std::size_t next = 0; // sample of each channel
};

}
