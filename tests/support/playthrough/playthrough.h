#pragma once
#include "game/start/simulated_player.h"
#include "tests/support/stage.h"

namespace turnsong {

// The whole game with a simulated player who touches it.
//
//     Playthrough player;
//     player.Open("ModeSelect5");
//     player.Touch("story"), player.Touch("open");
//     ASSERT_TRUE(player.PlayToResult());
class Playthrough : public Stage {
public:
    explicit Playthrough(Options = {});

    const std::string& Scene() const { return app.scenes.ActiveName(); }
    bool ComesTo(const char* scene, double seconds = 60);
    void Open(const char* scene); // without the popup of today's login bonus
    void Touch(const char* part, double seconds = 1);

    // Plays the song that is loading, and accepts its rewards. Returns false if it never starts or never ends.
    bool PlayToResult();
    float songBegin = -1, songEnd = -1; // positions in the song at which playing began and ended, in seconds

    void ExpectNoErrors() const; // fails the test for each error in the log

private:
    SimulatedPlayer hands{app.input, 0.03f}; // standard deviation of an average player's touches, in seconds
};

}
