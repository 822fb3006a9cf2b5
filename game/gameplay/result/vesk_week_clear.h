#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

class CoinRewardInfo;

// The map of the story's weeks, which VeskWeekClear shows.
struct StoryMap {
    virtual ~StoryMap() = default;
    virtual void ScrollToWeek(int week, float seconds) = 0;
    virtual void PlayAnimClearWeek(int week) = 0;
    virtual void PlayAnimUnlockNextWeek() = 0;
};

// The panel at the end of a story week: shows line by line which week was cleared, its score and coins, and which week
// was unlocked. The scene's controller decides what follows.
class VeskWeekClear : public Component {
public:
    // set in the template
    Ref<Label> txtResult;
    Ref<Object> gUnlockWeek;            // shown when a new week opens
    Ref<Label> txtResult2;              // title and songs of the new week; a part of gUnlockWeek
    Ref<CoinRewardInfo> coinRewardInfo; // may be missing
    Ref<Object> gStoryEnd;              // a closing text, shown after the last week; may be missing
    Ref<Object> weekProgressionUI;      // a StoryMap, inactive until it is shown; may be missing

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
