#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// Shows the coins that a play has earned. They are the player's already.
class CoinRewardInfo : public Component {
public:
    Ref<Label> coinText; // set in the scene

    void SetInfo(int coins);

private:
    FIELDS(CoinRewardInfo, Component, coinText)
};

}
