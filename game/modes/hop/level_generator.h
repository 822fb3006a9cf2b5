#pragma once
#include "game/modes/hop/platform.h"
#include "game/modes/hop/plinkaro_tuning.h"

namespace turnsong {

class Player;
class PlinkaroGameController;
class Star;

// Builds the road: a moving window of platforms ahead of the flame. The flame reaches each platform at the time of its
// note. The platforms are on five lanes, and some swing from side to side.
class LevelGenerator : public Component {
public:
    static constexpr std::array<float, 5> laneX{-4, -2, 0, 2, 4};

    // ---- set in the scene
    int platformsDrawn = 7;
    Ref<Player> player;
    Ref<Pool> platformPool, movingPlatformPool, platformBackPool;
    Ref<PlinkaroGameController> gameController;
    TemplateWith<"Star"> starTemplate; // hangs in the longest hops

    void Init(float startTime); // replaces the road by one that begins at this song time
    // Called after a landing: removes the first platform, adds one at the end, and returns the one to land on next.
    Platform& GetNextPlatform();
    Platform* GetSpecificPlatform(int index) const { return platforms.at(index).Get(); }
    Platform* GetSpecificPlatformBack(int index) const { return platformBacks.at(index).Get(); }
    void ShowNear(float z); // shows the platforms up to a fixed distance ahead of `z`, and hides the others

    const std::vector<Ref<Star>>& Stars() const { return stars; }

    // ---- the rules
    int ChooseLane(const Platform* previous, const Platform& next) const;
    bool IsPlatformMoving(float gapAfter, float gapBefore);
    bool IsProbabilityMovingNote(int roll); // whether a platform moves; the chance grows until one does

protected:
    void Start() override;

private:
    TileNode* TakeNote();
    void Place(Pool&, TileNode*, float time);
    void Reposition(Platform&);
    void ShowNote(Platform&, const TileNode&) const;
    void ReturnFirst();
    void ChooseStarTiles();
    void HangStar(const Platform& from, const Platform& to);

    std::vector<Ref<Platform>> platforms, platformBacks; // in order; the first is the one that the flame left last
    float lastPlatformTime = 0;
    DNBChangeLaneConfig laneConfig = PlinkaroTuning::LANE_CHANGE_CONFIGS[0];
    int movingChance = 0; // percent
    std::vector<const TileNode*> starTiles;
    std::vector<Ref<Star>> stars;

    FIELDS(LevelGenerator, Component, platformsDrawn, player, platformPool, movingPlatformPool, platformBackPool,
           gameController, starTemplate)
};

}
