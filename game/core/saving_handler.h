#pragma once
#include "game/core/singleton.h"

namespace turnsong {

// A best score, which is loaded when this component is created. Controls in a scene can call SaveData to store it.
class SavingHandler : public Singleton<SavingHandler> {
public:
    int bestScore = 0;

    void LoadData();
    void SaveData();

private:
    void Wake() override { LoadData(); }

    FIELDS(SavingHandler, Component, bestScore)
    OPERATIONS(LoadData, SaveData)
};

}
