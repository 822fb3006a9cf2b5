#include "game/modes/hop/level_generator.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "game/core/player_data_store.h"
#include "game/modes/hop/player.h"
#include "game/modes/hop/plinkaro_game_controller.h"
#include "game/modes/hop/star.h"
#include "game/ui/widgets/motion_loops.h"

namespace turnsong {

constexpr float viewDistance = 80;      // distance ahead of the flame at which platforms appear, in units
constexpr float endGap = 30;            // seconds between platforms after the last note
constexpr float stripHeight = -0.2f;    // y of the strip that lies below each platform, in units
constexpr Vec3 stripScale{4.5f, 1, 1};  // makes a strip as wide as all lanes
constexpr std::size_t maxStars = 3;     // in a song
constexpr float shortestStarHop = 1.5f; // seconds, so that there is time to steer
constexpr float starAside = 4;          // units from the middle to a star, so that the player has to steer

void LevelGenerator::Start() {
    const int experience = PlayerDataStore::GetPlayerExp();
    const auto& all = PlinkaroTuning::LANE_CHANGE_CONFIGS;
    const auto own = std::ranges::find_if(
        all, [&](const auto& config) { return config.exp_from <= experience && experience < config.exp_to; });
    laneConfig = own != all.end() ? *own : DNBChangeLaneConfig{0, 0, 1.5f, 0.9f, 0.4f, 0.2f};
}

// ---- the platforms near the flame

void LevelGenerator::Init(float startTime) {
    while (!platforms.empty()) ReturnFirst();
    for (const auto& star : stars)
        if (star) star->object->Destroy();
    stars.clear();
    ChooseStarTiles();
    Place(*platformPool, nullptr, startTime);
    while (int(platforms.size()) < platformsDrawn) {
        TileNode* note = TakeNote();
        Place(*platformPool, note, note ? note->startTime : lastPlatformTime + endGap);
    }
}

Platform& LevelGenerator::GetNextPlatform() {
    ReturnFirst();
    TileNode* note = TakeNote();
    const float time = note ? note->startTime : lastPlatformTime + endGap;
    const TileNode* following = gameController->GetNextNoteTemp(gameController->isMustHit);
    const float gapAfter = following ? following->startTime - time : 9999;
    const bool isMoving = note && IsPlatformMoving(gapAfter, time - lastPlatformTime);
    Place(isMoving ? *movingPlatformPool : *platformPool, note, time);
    if (const auto& anim = platforms.back()->anim) anim->SetTrigger("Spawn");
    return *platforms[1];
}

// Notes that come too soon after another have no platform.
TileNode* LevelGenerator::TakeNote() {
    TileNode* note = gameController->GetNextNote(gameController->isMustHit);
    while (note && note->startTime - lastPlatformTime < PlinkaroTuning::MIN_PLATFORM_GAP)
        note = gameController->GetNextNote(gameController->isMustHit);
    return note;
}

void LevelGenerator::ReturnFirst() {
    Object& first = *platforms.front()->object;
    (first.tag == "Moving" ? movingPlatformPool : platformPool)->ReturnItem(first, false);
    platformBacks.front()->Reset();
    platformBackPool->ReturnItem(*platformBacks.front()->object, false);
    platforms.erase(platforms.begin());
    platformBacks.erase(platformBacks.begin());
}

void LevelGenerator::Place(Pool& pool, TileNode* note, float time) {
    Object& item = *pool.GetItem();
    if (auto* swing = item.Get<MovingLoop>()) swing->SetEnabled(true); // a revival may have stopped it
    Platform& platform = item.Need<Platform>();
    platform.noteData = note;
    platform.timePlay = time;
    platform.noteID = 0;
    if (platform.sprite) platform.sprite->object->SetActive(false);
    if (note) ShowNote(platform, *note);
    Reposition(platform);
    if (std::ranges::find(starTiles, note) != starTiles.end() && note) HangStar(*platforms.back(), platform);
    platforms.push_back(&platform);
    lastPlatformTime = time;

    Object& strip = *platformBackPool->GetItem();
    strip.scale = stripScale;
    strip.SetWorldPosition({0, stripHeight, item.WorldPosition().z});
    platformBacks.push_back(strip.Get<Platform>());
}

// Uses the picture and the colour that the player's note skin has for this lane.
void LevelGenerator::ShowNote(Platform& platform, const TileNode& note) const {
    const auto& look = gameController->boxSquareTemplate;
    const BoxBase* box = look ? look->object->Get<BoxBase>() : nullptr;
    const std::size_t lane = std::size_t(note.noteId % 4);
    if (box && lane < box->iconSpriteList.size()) platform.SetSprite(note.noteId, box->iconSpriteList[lane]);
    else platform.SetSprite(note.noteId);
    if (box && lane < box->customColors.size()) platform.SetSpriteColor(box->customColors[lane]);
}

void LevelGenerator::Reposition(Platform& platform) {
    platform.currentLane = ChooseLane(platforms.empty() ? nullptr : platforms.back().Get(), platform);
    const float height = platform.object->WorldPosition().y;
    platform.object->SetWorldPosition(
        {laneX[std::size_t(platform.currentLane)], height, player->DepthAt(platform.timePlay)});
}

void LevelGenerator::ShowNear(float z) {
    for (const auto& platform : platforms)
        platform->object->SetActive(platform->object->WorldPosition().z - z < viewDistance);
}

// ---- the rules

int LevelGenerator::ChooseLane(const Platform* previous, const Platform& next) const {
    if (!previous) return 2;
    const int from = previous->noteID, to = next.noteID;
    if (from == to || (from == 1 && to == 2) || (from == 2 && to == 1)) return previous->currentLane;
    const float gap = next.timePlay - previous->timePlay;
    const int lanes = gap >= laneConfig.time_change_4_lane   ? The<Random>().Range(3, 5)
                      : gap >= laneConfig.time_change_3_lane ? The<Random>().Range(2, 4)
                      : gap >= laneConfig.time_change_2_lane ? 2
                                                             : 1;
    return std::clamp(previous->currentLane + (to < from ? -lanes : lanes), 0, int(laneX.size()) - 1);
}

bool LevelGenerator::IsPlatformMoving(float gapAfter, float gapBefore) {
    const int roll = The<Random>().Range(0, 100);
    if (gapAfter < PlinkaroTuning::MOVING_MIN_GAP_AFTER || gapBefore < PlinkaroTuning::MOVING_MIN_GAP_BEFORE)
        return false;
    return IsProbabilityMovingNote(roll) && !gameController->IsAutoPlaying();
}

bool LevelGenerator::IsProbabilityMovingNote(int roll) {
    const bool isMoving = roll <= movingChance;
    movingChance = PlinkaroTuning::MOVING_CHANCE_STEP + (isMoving ? 0 : movingChance);
    return isMoving;
}

// ---- stars

// Chooses the longest hops. They are usually those during which the opponent sings.
void LevelGenerator::ChooseStarTiles() {
    struct Hop {
        float seconds;
        const TileNode* to;
    };
    std::vector<Hop> hops;
    float last = 0;
    for (const auto& tile : gameController->Music().Tiles().listNotesData) {
        const float seconds = tile->startTime - last;
        if (tile->mustHit != gameController->isMustHit || seconds < PlinkaroTuning::MIN_PLATFORM_GAP) continue;
        if (seconds >= shortestStarHop) hops.push_back({seconds, tile.get()});
        last = tile->startTime;
    }
    std::ranges::stable_sort(hops, std::greater(), &Hop::seconds);
    if (hops.size() > maxStars) hops.resize(maxStars);
    starTiles.clear();
    for (const Hop& hop : hops) starTiles.push_back(hop.to);
}

// Puts a star at the middle of the hop, on the side of the road that is farther from both platforms.
void LevelGenerator::HangStar(const Platform& from, const Platform& to) {
    if (!starTemplate) return;
    const Vec3 start = from.object->WorldPosition(), end = to.object->WorldPosition();
    Star& star = Instantiate(*starTemplate->object, object)->Need<Star>();
    star.time = (from.timePlay + to.timePlay) / 2;
    star.object->SetWorldPosition({start.x + end.x > 0 ? -starAside : starAside, player->HopHeight(end - start, 0.5f),
                                   player->DepthAt(star.time)});
    stars.push_back(&star);
}

REGISTER(LevelGenerator)

}
