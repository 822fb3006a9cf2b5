// Spawns and positions the notes of a chart, and manages their pools.
#include "engine/base/register.h"
#include "game/catalogue/level_controller.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/core/setting_controller.h"
#include "game/gameplay/rules/boost_state.h"
#include "game/gameplay/run/lane_game.h"
#include "game/gameplay/stage/event_handler.h"

namespace turnsong {

constexpr float shortOnlyHeight = 0.5f; // units; for notes that a stage always shows as short ones

// A note appears as many seconds before its time as it needs to reach the line.
void LaneGame::SpawnNotes() {
    if (!musicController->canGenerateNextNote || consumedNoteCount >= musicController->levelData->numNote) return;
    const float until = float(clock.time) + timeMoving - GetBoxTimeOffset();
    while (const BoxBaseDataPtr note = musicController->GetNextNote(until)) SpawnNote(note);
}

SpawnLimits LaneGame::GetSpawnLimits() const {
    const bool isShownHere = !TheLevel().IsTutorialSong() || GameConfig::IS_SHOW_OP_NOTE_IN_TUTORIAL == 1;
    return {.sameLane = GameConfig::TIME_BETWEEN_2_NOTE_CAN_IGNORE,
            .anyLane = tuning.minTimeBetweenTwoNote,
            .special = tuning.minTimeBetweenTwoSpecialNote,
            .afterPlayer = GameConfig::MIN_TIME_SHOW_OP_AFTER_MY_NOTE,
            .showsOpponent = SettingController::isDisplayOpNote() && isShownHere && (!mapData || mapData->isShowOpNote),
            .isDuel = isTwoZorbelMode};
}

bool LaneGame::IsForPlayer(const BoxBaseData& note) const {
    return note.mustHitSection ^ TheLevel().isSwapCharacter ^ isDataSwap;
}

bool LaneGame::HasPlayerNotes() const {
    return std::ranges::any_of(musicController->levelData->boxes, [this](const BoxBaseDataPtr& note) {
        return note->note_id >= 0 && !note->isSkip && IsForPlayer(*note);
    });
}

void LaneGame::SpawnNote(const BoxBaseDataPtr& note) {
    if (note->isSkip) return;
    auto& events = Vesk::EventHandler::ins;
    if (events &&
        events->HandleEvent(Vesk::NoteEventType::GENERATE_NOTE, note->note_id, note->note_tag, note->mustHitSection))
        return;
    if (note->note_id < 0) return DebugLog::LogWarning("Anim index error {}", note->note_id);
    ++consumedNoteCount;

    const bool isPlayer = IsForPlayer(*note);
    float height = std::max(note->length * boxSpeed, GameConfig::DEFAULT_BOX_SIZE);
    Look look{height >= NotePlace::longHeight ? boxSquareLongTemplate : boxSquareTemplate, "",
              height >= NotePlace::longHeight};
    const NoteMappingData* mapping = mapData ? mapData->noteMappingData.get() : nullptr;
    const auto* special = mapping ? mapping->FindTemplate(note->note_id, note->note_tag, isPlayer) : nullptr;
    if (special && special->isShortNoteOnly) {
        height = shortOnlyHeight;
        look = {boxSquareTemplate, "", false};
    }
    if (special && special->GetTemplate(look.isLong))
        look = {special->GetTemplate(look.isLong), note->note_tag, look.isLong};

    const DueNote due{note->start_time, note->length, note->note_id % 4, isPlayer,
                      look.tag.empty(), look.isLong,  note->note_tag};
    if (!isPlayer && spawnFilter.IsRedundant(due)) return;
    const SpawnFilter::Verdict verdict = spawnFilter.Decide(due, GetSpawnLimits());
    if (verdict.choice == SpawnFilter::Verdict::Dropped) return;
    if (verdict.cutsLastOnLane) CutLastNote(due.lane, note->start_time);
    SpawnBox(note, look, height, isPlayer, verdict.choice == SpawnFilter::Verdict::Shown);
    if (isPlayer && boxes.back()->isMustTouch) ++playerPPSystem.totalNotes; // the notes that a perfect run hits
}

// Shortens the last note on the lane, so that it ends where the next one starts.
void LaneGame::CutLastNote(int lane, float end) {
    for (auto box = boxes.rbegin(); box != boxes.rend(); ++box) {
        if (!*box || (*box)->isOpponent || (*box)->lane != lane) continue;
        return (*box)->SetLength(end - (*box)->boxBaseData->start_time, boxSpeed);
    }
}

void LaneGame::SpawnBox(const BoxBaseDataPtr& note, const Look& look, float height, bool isPlayer, bool isShown) {
    const int lineIndex = ChooseLine(isPlayer);
    const JudgementLine& line = lines[lineIndex];
    Object* object = Take(GetBoxPool(look), *look.original, line.container.Get());
    if (object->parent != line.container.Get()) object->SetParent(line.container.Get(), false);

    BoxBase& box = object->Need<BoxBase>();
    box.boxBaseData = note;
    box.previousID = lastSpawnedID;
    if (box.isMustTouch) lastSpawnedID = consumedNoteCount;
    box.boxID = consumedNoteCount;
    box.lineIndex = lineIndex;
    box.lane = note->note_id % 4;
    box.isOpponent = !isPlayer;
    box.isShowNote = isShown;
    object->position = line.container->ToLocal(line.lanes[box.lane]->WorldPosition());
    object->position.y = line.HeightFor(note->start_time + GetBoxTimeOffset() - scrollLag, boxSpeed);
    box.Begin();
    box.SetLength(height / boxSpeed, boxSpeed);
    boxes.push_back(&box);
}

// Puts each note where it would be if the speed had always been the current one.
void LaneGame::PlaceNotes() {
    scrollLag = 0;
    for (const auto& box : boxes) {
        if (!box) continue;
        const float due = box->boxBaseData->start_time + GetBoxTimeOffset();
        box->object->position.y = LineOf(*box).HeightFor(due, boxSpeed);
        if (!box->IsLongNote()) continue;
        const float length = box->seconds;
        // Even at low speed, a long note stays high enough to count as one.
        box->SetLength(std::max(length, NotePlace::longHeight / boxSpeed), boxSpeed);
        box->seconds = length;
    }
    ScrollNotes();
}

// Positions the notes for the moment at which the frame will be visible.
void LaneGame::ScrollNotes() {
    const double seen = clock.time - scrollLag + The<Renderer>().displayLatency * The<Clock>().scale;
    for (JudgementLine& line : lines) line.Scroll(seen, boxSpeed);
    for (const auto& box : boxes)
        if (box) box->FollowLine();
    SetJudgedMoment(The<Clock>().frameStart);
}

void LaneGame::MoveNotes(float seconds) {
    if (lines.empty()) return;
    if (StepSpeed(seconds)) PlaceNotes();
    SpawnNotes();
    ScrollNotes();
}

void LaneGame::PlayNotes() {
    if (lines.empty()) return;
    if ((isPlaying() || gameState == GameState::PAUSE_TUTORIAL) && canTouchedNote) HandleTouch();
    // By index, since a note can end the run or clear the list.
    for (std::size_t i = 0; isPlaying() && i < boxes.size(); ++i)
        if (boxes[i]) PlayBox(*boxes[i]);
    std::erase_if(boxes, [](const Ref<BoxBase>& box) { return !box || !box->IsOnLane(); });
}

void LaneGame::ClearNotes() {
    for (auto& [key, pool] : boxPools) pool->ReleaseAll();
    boxes.clear();
    heldBoxes.clear();
    spawnFilter.Clear();
    consumedNoteCount = lastSpawnedID = lastTouchedID = 0;
}

bool LaneGame::HasPlayerBoxOnScreen() const {
    return std::ranges::any_of(boxes, [this](const Ref<BoxBase>& box) {
        return box && !box->isOpponent && box->isMustTouch && LineOf(*box).IsOnScreen(box->boxPosition.y);
    });
}

bool LaneGame::HasPassedUntouchedBox(const JudgementLine& line) const {
    const TouchReach reach = GetTouchReach();
    const auto passed = std::ranges::find_if(boxes, [&](const Ref<BoxBase>& box) {
        const bool isWaiting = box && &LineOf(*box) == &line && box->IsForPlayers() && !box->isTouched;
        return isWaiting && box->isMustTouch && box->Place().HasPassed(reach);
    });
    if (passed == boxes.end()) return false;
    DebugLog::Log("have box miss press {}", (*passed)->object->name);
    return true;
}

// The song's own factor for the scroll speed, at the chosen difficulty.
static float SongFactor() {
    const SongPtr song = LevelController::ins->GetCurrentSong();
    return song ? song->GetSpeedMultiple(LevelController::ins->gameDifficultMode) : 1;
}

float LaneGame::GetStartSpeed() const {
    return StartSpeed{.defaultSpeed = UsualSpeed(),
                      .chartOffset = musicController->levelData ? musicController->levelData->offsetSpeed : 0,
                      .songFactor = SongFactor(),
                      .boostRate = BoostState::GetSpeedRate(),
                      .minRate = mapData ? mapData->mapDataConfigV2.GetCurrentConfig().minSpeed : 0}
        .Get();
}

void LaneGame::resetSpeed() {
    SetSpeed(GetStartSpeed());
    DebugLog::Log("resetSpeed :: {} - timeMoving :: {} - distanceMoving :: {}--- speed multiple : {}", boxSpeed,
                  timeMoving, distanceMoving, SongFactor());
    PlaceNotes();
}

void LaneGame::ChangeSpeed(float unitsPerSecond) {
    SetSpeed(unitsPerSecond);
    PlaceNotes();
}

void LaneGame::AddScrollSpeed(float delta, float seconds) { TurnSpeedTo(boxSpeed + delta, seconds); }
void LaneGame::ChangeScrollSpeed(float factor, float seconds) { TurnSpeedTo(GetStartSpeed() * factor, seconds); }

void LaneGame::TurnSpeedTo(float speed, float seconds) {
    DebugLog::Log("Change scroll speed from {} to {}in {}", boxSpeed, speed, seconds);
    ChangeSpeedTo(speed, seconds);
    PlaceNotes();
}

// ---- pools

GameObjectPool& LaneGame::GetBoxPool(const Look& look) {
    return PoolOf(boxPools, look.tag + (look.isLong ? "-long" : ""));
}

GameObjectPool& LaneGame::SplashPool(const Template& splash) {
    return PoolOf(touchEffectPools, splash.object->Need<TouchEffect>().id);
}

void LaneGame::PrewarmPools() {
    PrewarmTexts();
    if (!HasLanes()) return;
    // At the dinner table, the last song's stage may have had other notes.
    for (auto& [key, pool] : boxPools) pool->DestroyAll();
    PrewarmNotes({boxSquareTemplate, "", false}, NoteLength::Short);
    PrewarmNotes({boxSquareLongTemplate, "", true}, NoteLength::Long);
    if (!mapData->noteMappingData) return;
    std::vector<std::string> known{""};
    for (const NoteMappingTemplate& special : mapData->noteMappingData->listNoteTemplate) {
        if (std::ranges::find(known, special.tag) != known.end()) continue;
        known.push_back(special.tag);
        PrewarmNotes({special.noteTemplate, special.tag, false},
                     special.isShortNoteOnly ? NoteLength::Any : NoteLength::Short);
        if (!special.isShortNoteOnly) PrewarmNotes({special.noteTemplateLong, special.tag, true}, NoteLength::Long);
    }
}

void LaneGame::PrewarmNotes(const Look& look, NoteLength length) {
    if (!look.original) return;
    const Object* note = look.original->object.get();
    const int notes = PoolSize(look.tag, length, timeMoving * 2);
    StartRoutine(GetBoxPool(look).Preload(note, lines[0].container, notes));
    const Template* splash = SplashOf(note->Need<BoxBase>());
    if (!splash || !SettingController::IsShowNoteSplash()) return;
    const int splashes = PoolSize(look.tag, length, splash->object->Need<TouchEffect>().time);
    StartRoutine(SplashPool(*splash).Preload(splash->object.get(), object, splashes));
}

REGISTER(LaneGame)

}
