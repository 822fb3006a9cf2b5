#pragma once
#include "game/core/singleton.h"

namespace turnsong {

// Stores a best score. It is loaded when a scene creates this component. The scene's controls call SaveData.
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
