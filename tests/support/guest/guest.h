#pragma once
#include "game/start/simulated_player.h"
#include "tests/support/stage.h"

namespace turnsong {

// Somebody who has the whole game before him, and touches it.
//
//     Guest guest;
//     guest.Open("ModeSelect5");
//     guest.Touch("story"), guest.Touch("open");
//     ASSERT_TRUE(guest.SingToResult());
class Guest : public Stage {
public:
    explicit Guest(Options = {});

    const std::string& Scene() const { return app.scenes.ActiveName(); }
    bool ComesTo(const char* scene, double seconds = 60);
    void Open(const char* scene); // today's gift has been taken
    void Touch(const char* part, double seconds = 1);

    // Sings what is opening, and takes what is won with it. False if there is no end.
    bool SingToResult();
    float songBegin = -1, songEnd = -1; // seconds of the song that were sung

    void SeeNoErrors() const; // a test fails with what the log has

private:
    SimulatedPlayer hands{app.input, 0.03f}; // a usual player's scatter
};

}
