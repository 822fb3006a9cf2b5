#include "game/gameplay/stage/stage_triggers.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "engine/draw/camera.h"
#include "engine/draw/renderer.h"
#include "engine/input/input.h"
#include "engine/motion/animator.h"
#include "engine/scene/game.h"
#include "engine/ui/controls.h"
#include "game/core/random_util.h"
#include "game/core/setting_controller.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/localisation/text_translator.h"

namespace turnsong {

void ButtonTrigger::Step() {
    const Input& input = The<Input>();
    if (input.isTextWanted || ToLower(input.typed).find(char(key)) == std::string::npos) return;
    for (const auto& trigger : listTrigger)
        if (trigger) trigger->Trigger();
}

void QualityTrigger::Start() {
    const auto level = QualityLevel(SettingController::Quality());
    if (std::ranges::find(qualityLevels, level) != qualityLevels.end()) Trigger();
}

void AnimationClipTrigger::Trigger() {
    auto chosen = animations;
    if (numAnimationRandom > 0) {
        RandomUtil::Shuffle(chosen);
        numAnimationRandom = std::min(numAnimationRandom, int(chosen.size()));
        chosen.resize(std::size_t(numAnimationRandom));
    }
    for (const auto& animator : chosen) {
        if (!animator || !animator->controller || animator->controller->states.empty()) continue;
        animator->object->SetActive(true);
        animator->Play(animator->controller->states.front().name);
    }
}

void PlaySoundTrigger::Trigger() {
    for (const auto& clip : listAudioClip) AudioManager2::Instance().PlaySFX(clip);
}

// ---- texts

void SetUITextFromFile::Start() {
    if (!textFile || textDisplayBeat.empty()) return;
    for (const auto block : Split(textFile->text, "\n--")) blocks.emplace_back(block);
    StartRoutine(ShowBlocksRoutine());
}

std::vector<std::string> SetUITextFromFile::LinesOf(const std::string& block) const {
    const auto variants = Split(block, "++");
    const auto drawn = variants.size() > 1 ? The<Random>().Range(0, int(variants.size())) : 0;
    std::vector<std::string> lines;
    for (const auto line : Split(variants[std::size_t(drawn)], "--"))
        lines.push_back(ToUpper(Translate(std::string(line))));
    return lines;
}

Routine SetUITextFromFile::ShowBlocksRoutine() {
    const float beat = 60 / bpm;
    std::size_t shown = 0;
    for (blockIndex = 0; blockIndex < int(blocks.size()); ++blockIndex) {
        const auto lines = LinesOf(blocks[std::size_t(blockIndex)]);
        if (uiText) uiText->text.clear();
        for (const std::string& line : lines) {
            if (uiText) uiText->text += "\n" + line;
            co_yield WaitSeconds(textDisplayBeat[shown++ % textDisplayBeat.size()] * beat);
        }
    }
    object->Destroy();
}

void SetUITextFromFile::OnClick() {
    if (blocks.empty()) return;
    blockIndex = std::clamp(blockIndex + 1, 0, int(blocks.size()) - 1);
    std::string text;
    for (const std::string& line : LinesOf(blocks[std::size_t(blockIndex)])) text += "\n" + line;
    if (uiText) uiText->text = text.substr(1);
}

// ---- edges

void WorldObjectPositionController::RememberStart() {
    if (!startPosition) startPosition = object->WorldPosition();
}

void WorldObjectPositionController::OnUpdatePosition() {
    RememberStart(); // in case the part was added to the stage later
    const Object* found = The<Game>().Find("MapCamera");
    const Camera* camera = found ? found->Get<Camera>() : nullptr;
    if (!camera || anchor == ScreenAnchor::MIDDLE_CENTER) return;
    const Vec2 screen = ScreenSize();
    const int column = int(anchor) % 3, row = int(anchor) / 3; // from the left, and from above
    const Vec3 edge = camera->ToWorld({column == 2 ? screen.x : 0, row == 0 ? screen.y : 0}) - offsetPosition;
    object->SetWorldPosition(
        {column == 1 ? startPosition->x : edge.x, row == 1 ? startPosition->y : edge.y, startPosition->z});
}

REGISTER(ButtonTrigger)
REGISTER(QualityTrigger)
REGISTER(AnimationClipTrigger)
REGISTER(PlaySoundTrigger)
REGISTER(SetUITextFromFile)
REGISTER(WorldObjectPositionController)

}
