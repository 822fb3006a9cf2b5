#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

class CoinRewardInfo;

// The weeks that follow, as the panel shows them.
struct StoryMap {
    virtual ~StoryMap() = default;
    virtual void ScrollToWeek(int week, float seconds) = 0;
    virtual void PlayAnimClearWeek(int week) = 0;
    virtual void PlayAnimUnlockNextWeek() = 0;
};

// Closes a week of the story: tells line by line which one was cleared, its score and its coins, and which week has
// opened. The scene's controller goes on.
class VeskWeekClear : public Component {
public:
    // set in the scene
    Ref<Label> txtResult;
    Ref<Object> gUnlockWeek;            // shown when a new week opens
    Ref<Label> txtResult2;              // within it: that week's title and songs
    Ref<CoinRewardInfo> coinRewardInfo; // may be missing
    Ref<Object> gStoryEnd;              // a closing word, after the last week; may be missing
    Ref<Object> weekProgressionUI;      // a StoryMap, switched off; may be missing

protected:
    void Enable() override;
    void Start() override;

private:
    Routine PlaySequence();
    Routine ShowMap(bool hasOpenedWeek);
    void ShowLine(const std::string& text);
    std::string OpenedWeek() const;
    bool IsStoryOver() const;

    bool isSequenceDone = false;

    FIELDS(VeskWeekClear, Component, txtResult, gUnlockWeek, txtResult2, coinRewardInfo, gStoryEnd, weekProgressionUI)
};

}
