#pragma once
#include "engine/ui/controls.h"
#include "game/core/objects/do_trigger.h"

namespace turnsong {

// The trigger that a counter fires if its count is in a range. Both ends are inclusive.
struct GameCounterEvent {
    float countMin = 0, countMax = 0;
    Ref<DoTrigger> trigger;

    FIELDS(GameCounterEvent, NoBase, countMin, countMax, trigger)
};

// Counts something in a scene: shows the number, and fires triggers. Called by the scene's events.
class GameCounter : public Component {
public:
    // set in the scene
    std::string counterID; // a name for content authors, without effect
    Ref<Label> counterText;
    Ref<Image> progressBar; // empty at `minCount`, full at `maxCount`; hidden if these are the same
    float minCount = 0, maxCount = 0, currentCount = 0;
    std::string prefixCounterText, afterFixCounterText;
    float offsetCountDisplay = 0; // added to the number that is shown
    std::vector<GameCounterEvent> listEvents;

    void Count(float delta); // each time, fires the first event whose range contains the new count
    void SetCount(float value);

protected:
    void Start() override;

private:
    FIELDS(GameCounter, Component, counterID, counterText, progressBar, minCount, maxCount, currentCount,
           prefixCounterText, afterFixCounterText, offsetCountDisplay, listEvents)
    OPERATIONS(Count, SetCount)
};

}
