#include "game/gameplay/run/pre_game_over_controller.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/motion/tween.h"
#include "game/core/game_config.h"
#include "game/gameplay/run/game_controller.h"
#include "game/sound/audio_manager2.h"

namespace turnsong {

// Seconds of game time, which runs at half speed until EndSlowMotion.
constexpr float moveTime = 0.2f, swellTime = 0.15f, growTime = 0.2f, poseTime = 1;
constexpr float timeAfterNote = 1, timeAfterPose = 0.5f;
constexpr int pulses = 5;
constexpr float swollen = 1.3f, grown = 3; // scales, relative to the note's own
constexpr float belowLine = 1.5f;          // units; a missed falling note is shown this far below the line
constexpr int orderAboveAll = 100;
constexpr float soundVolume = 0.1f;

static void ShowMiss(int lane) {
    AudioManager2::Instance().PlaySFX("missnote1", soundVolume);
    const auto& stage = TheRun().mapData;
    if (stage && stage->myPlayer) stage->myPlayer->MissNote(lane);
}

static void EndSlowMotion() {
    if (TheRun().healthBar) TheRun().healthBar->UpdateBar();
    TheRun().FinishSlowMotion();
}

// ---- the note that is shown

static BoxBase* FindOnLanes(const BoxBaseDataPtr& data) {
    for (const auto& box : TheRun().boxes)
        if (box && box->boxBaseData == data) return box.Get();
    return nullptr;
}

// Copies the note where it is. If it has left the lanes or was never there, a new one is placed on the line.
static Object* CopyNote(const BoxBaseDataPtr& data) {
    GameController& run = TheRun();
    const JudgementLine& line = run.lines[0];
    const BoxBase* there = FindOnLanes(data);
    const auto& usual = data->IsLongNote() ? run.boxSquareLongTemplate : run.boxSquareTemplate;
    Object* copy = Instantiate(there ? *there->object : *usual->object, line.container.Get());
    BoxBase& note = copy->Need<BoxBase>();
    if (there) {
        if (note.icon && !there->IsLongNote()) note.icon->isVisible = true; // a touch had hidden it
    } else {
        note.boxBaseData = data;
        note.lane = data->note_id % 4;
        note.Begin();
        note.SetLength(std::max(data->length, GameConfig::DEFAULT_BOX_SIZE / run.boxSpeed), run.boxSpeed);
        copy->SetWorldPosition({line.lanes[std::size_t(note.lane)]->WorldPosition().x, line.height});
    }
    for (Sprite* sprite : copy->GetAllBelow<Sprite>(true)) sprite->sortingOrder += orderAboveAll;
    return copy;
}

// A wrong press has no note of its own, so it is shown as the lit receptor of its lane.
static void ShowLitReceptor(BoxBase& note) {
    const auto& receptors = TheRun().rows[0].touchEffects;
    const std::size_t lane = std::size_t(note.lane);
    if (!note.icon || lane >= receptors.size() || receptors[lane]->spriteList.empty()) return;
    if (auto* animation = note.icon->object->Get<ImageAnimate>()) animation->Stop();
    note.icon->picture = receptors[lane]->spriteList.front();
}

BoxBaseDataPtr PreGameOverController::Target() const {
    if (TheRun().lines.empty()) return nullptr; // there are no notes to show
    switch (gameOverReason) {
    case GameOverReason::MISS_NOTE: return missNoteTarget;
    case GameOverReason::HURT_NOTE: return touchNoteTarget;
    case GameOverReason::WRONG_NOTE: return std::make_shared<BoxBaseData>(BoxBaseData{.note_id = wrongTouchedLane});
    default: return nullptr;
    }
}

// ---- the sequences

void PreGameOverController::Show(std::function<void()> onFinished) {
    StartRoutine(Target() ? ShowNote(std::move(onFinished)) : ShowPose(std::move(onFinished)));
}

Routine PreGameOverController::ShowNote(std::function<void()> onFinished) {
    const BoxBaseDataPtr data = Target();
    const int lane = data->note_id % 4;
    const JudgementLine& line = TheRun().lines[0];
    TheRun().StartSlowMotion();
    const Ref<Object> note = CopyNote(data);
    if (gameOverReason == GameOverReason::WRONG_NOTE) ShowLitReceptor(note->Need<BoxBase>());
    const Vec3 size = note->scale;
    if (gameOverReason == GameOverReason::MISS_NOTE) {
        co_yield MoveY(*note, line.height - (line.isRising ? 0 : belowLine), moveTime).Done();
    }
    ShowMiss(lane);
    for (int i = 0; i < pulses; ++i) {
        co_yield ScaleTo(*note, size * swollen, swellTime).Done();
        co_yield ScaleTo(*note, size, swellTime).Done();
    }
    co_yield ScaleTo(*note, size * grown, growTime).Done();
    note->Destroy();
    ShowMiss(lane);
    EndSlowMotion();
    co_yield WaitSeconds(timeAfterNote);
    onFinished();
}

Routine PreGameOverController::ShowPose(std::function<void()> onFinished) {
    TheRun().StartSlowMotion();
    ShowMiss(gameOverReason == GameOverReason::WRONG_NOTE ? wrongTouchedLane : The<Random>().Range(0, 4));
    co_yield WaitSeconds(poseTime);
    EndSlowMotion();
    co_yield WaitSeconds(timeAfterPose);
    onFinished();
}

REGISTER(PreGameOverController)

}
