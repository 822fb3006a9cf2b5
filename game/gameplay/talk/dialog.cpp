#include "game/gameplay/talk/dialog.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "engine/store/resources.h"
#include "game/core/content_fault.h"
#include "game/core/debug_log.h"
#include "game/core/delayed_call.h"
#include "game/core/game_config.h"
#include "game/core/language.h"
#include "game/core/objects/image_animate.h"
#include "game/core/random_util.h"
#include "game/gameplay/talk/reading_time.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/localisation/text_translator.h"

namespace turnsong {

constexpr float patience = 4; // seconds from a complete line until touchToGoOn is shown
constexpr float middle = 2;   // units from the centre within which a speaker counts as being in the middle

static bool IsSame(const std::string& a, const std::string& b) { return ToLower(a) == ToLower(b); }

// ---- the script

// Prefers a script in the player's language. Otherwise, returns the English one, whose lines are translated one by one.
std::shared_ptr<TextAsset> Dialog::FindScript(const std::string& path) const {
    std::shared_ptr<TextAsset> own;
    if (GameConfig::SETTING_LANGUAGE_ENABLE >= 1) {
        const auto language = std::size_t(Language::Current());
        if (language < listDialogTextAsset.size()) own = listDialogTextAsset[language];
        else if (!path.empty()) {
            const std::string code = Language::Current() == Language::ENGLISH ? "" : "-" + Language::CurrentCode();
            own = The<Resources>().Find<TextAsset>(path + code);
        }
    }
    if (!own) own = dialogTextAsset;
    return own || path.empty() ? own : The<Resources>().Find<TextAsset>(path);
}

void Dialog::Load(const std::string& textId) {
    const std::string path = dialogTextId.empty() ? textId : "maps/" + dialogTextId;
    script = FindScript(path);
    if (script) {
        lines = DialogScript::Read(script->text, script->name).dialogue;
        if (isRandomText && !script->text.starts_with("{") && !lines.empty()) lines = {RandomUtil::PickRandom(lines)};
    } else {
        LogError("Error load text assets {}", path.empty() ? "of " + object->name + ": it has no dialogTextId" : path);
    }
    if (lines.empty() || !dialogText) return End();
    if (!defaultPlayerSound) defaultPlayerSound = The<Resources>().Find<Sound>("Audio/pixelText");
    object->SetActive(true);
    Advance();
}

// Logs a name in the current line that doesn't exist. The line is shown anyway.
void Dialog::LogUnknown(const char* field, const std::string& value) const {
    LogContentFault(*script, field, Format("there is no \"{}\"", value));
}

// ---- progress

void Dialog::Step() {
    const Input& input = The<Input>();
    if (lineIndex >= 0 && (input.IsPressed(Key::Space) || input.IsPressed(Key::Enter))) OnSkip();
}

void Dialog::OnSkip() {
    if (The<Clock>().scale == 0) return; // the game is paused
    Advance();
    AudioManager2::Instance().PlaySFX("clickText");
}

void Dialog::SayAgain() {
    if (lineIndex < 0) return;
    TurnBox(true, false);
    if (typing.IsRunning()) typing.Kill(true);
    else OnTypingComplete();
}

void Dialog::Advance() {
    if (lineIndex >= int(lines.size()) - 1) return End();
    if (typing.IsRunning()) return typing.Kill(true);
    if (lineIndex >= 0) ShowPrevious();
    const DialogLine before = lineIndex >= 0 ? Line() : DialogLine();
    const bool isFirst = ++lineIndex == 0;
    ShowLine(isFirst || Line().portrait != before.portrait, Line().boxState != before.boxState);
}

void Dialog::End() {
    typing.Kill();
    voice.Kill();
    goingOn.Stop();
    object->SetActive(false);
    std::exchange(onEnd, {})(); // runs only once, although SetActive(false) also calls End
}

void Dialog::ShowPrevious() {
    for (const auto& portrait : listCustomPlayerBefore)
        if (portrait) portrait->SetActive(IsSame(portrait->name, Line().portrait));
    if (dialogTextBefore) dialogTextBefore->text = shownText;
}

// Returns whether the animator has this expression.
static bool PlayExpression(Animator& animator, const std::string& expression) {
    if (!animator.controller) return false;
    for (const AnimatorState& state : animator.controller->states) {
        if (!IsSame(state.name, expression)) continue;
        animator.Play(state.name);
        return true;
    }
    return false;
}

void Dialog::ShowLine(bool isNewSpeaker, bool isNewState) {
    DebugLog::Log("char name {} text : {} :: expression = {}", Line().portrait, Line().text, Line().expression);
    ShowPortrait();
    Type();
    StartVoice();
    TurnBox(isNewSpeaker, isNewState);
    Object* portrait = GetCurrentPlayer();
    if (!portrait) return;
    bool isKnown = Line().expression.empty();
    if (auto* pictures = portrait->Get<ImageAnimate>()) isKnown |= pictures->Play(Line().expression);
    if (auto* animator = portrait->Get<Animator>()) {
        animator->SetEnabled(true);
        isKnown |= PlayExpression(*animator, Line().expression);
    }
    if (!isKnown) LogUnknown("expression", Line().expression);
}

// ---- the speaker

Object* Dialog::GetCurrentPlayer() {
    for (Ref<Object>* side : {&myPlayer, &opPlayer})
        if (!*side && !listCustomPlayer.empty()) *side = listCustomPlayer.front();
    return (isUseCustomCharacter || IsPlayerSpeaking() ? myPlayer : opPlayer).Get();
}

void Dialog::ShowPortrait() {
    if (!isUseCustomCharacter) {
        const std::string& speaker = Line().portrait;
        if (!speaker.empty() && speaker != "op" && speaker != "bf") LogUnknown("portrait", speaker);
        if (opPlayer) opPlayer->SetActive(!IsPlayerSpeaking());
        if (myPlayer) myPlayer->SetActive(IsPlayerSpeaking());
        return;
    }
    bool isFound = false;
    for (const auto& portrait : listCustomPlayer) {
        if (!portrait) continue;
        const bool isSpeaker = IsSame(portrait->name, Line().portrait);
        portrait->SetActive(isSpeaker);
        if (isSpeaker) myPlayer = portrait;
        isFound |= isSpeaker;
    }
    if (!isFound) LogWarning("{} has no portrait of {}", object->name, Line().portrait);
}

// The tip of the box points to the right, so the box is mirrored for a speaker on the left.
void Dialog::TurnBox(bool isNewSpeaker, bool isNewState) {
    const Object* portrait = GetCurrentPlayer();
    if (!animBoxState) return;
    const float x = portrait ? portrait->WorldPosition().x : 0;
    const bool isInTheMiddle = std::abs(x) < middle;
    const std::string state = (isInTheMiddle ? "center-" : "") + Line().boxState;
    if (isNewSpeaker) {
        if (!isInTheMiddle) animBoxState->object->scale = {x < 0 ? -1.0f : 1.0f, 1, 1};
        animBoxState->SetTrigger(state + "-open");
        if (dialogCloseSound) AudioManager2::Instance().PlaySFX(dialogCloseSound);
    } else if (isNewState) {
        animBoxState->SetTrigger(state);
    }
}

// ---- text and voice

void Dialog::Type() {
    goingOn.Stop(); // the timer of the previous line
    if (touchToGoOn) touchToGoOn->SetActive(false);
    shownText = Translate(Line().text);
    dialogText->text = shownText;
    dialogText->shownLetters = 0;
    const float seconds = letterTime * float(FromUtf8(shownText).size());
    typing = Animate(dialogText.Get(), seconds, [text = dialogText, letters = dialogText->Letters()](float share) {
        text->shownLetters = share < 1 ? int(share * float(letters)) : -1;
    });
    typing.SetEase(Ease::Linear).OnDone(this, [this] { OnTypingComplete(); });
}

void Dialog::StartVoice() {
    voice.Kill();
    const Clip& ofSide = IsPlayerSpeaking() ? myPlayerSound : opPlayerSound;
    Clip clip = GetSound(Line().sound);
    if (!clip && !Line().sound.empty()) LogUnknown("sound", Line().sound);
    if (!clip) clip = ofSide ? ofSide : defaultPlayerSound;
    if (!clip) return;
    if (clip->Length() <= 0) return LogError("{}: the voice of {} has no length", object->name, Line().portrait);
    Sequence sounds;
    sounds.AppendInterval(clip->Length());
    sounds.AppendCall(this, [clip] { AudioManager2::Instance().PlaySFX(clip); });
    voice = sounds.SetLoops(-1);
}

void Dialog::OnTypingComplete() {
    voice.Kill();
    if (Object* portrait = GetCurrentPlayer()) {
        if (auto* pictures = portrait->Get<ImageAnimate>()) pictures->Stop();
        if (auto* animator = portrait->Get<Animator>()) {
            PlayExpression(*animator, Line().expression);
            animator->Advance(0);
            animator->SetEnabled(false);
        }
    }
    if (autoRun) goingOn = StartRoutine(DelayedCall::WaitThenInvoke(ReadingTime(shownText), [this] { Advance(); }));
    else if (touchToGoOn)
        goingOn = StartRoutine(DelayedCall::WaitThenInvoke(patience, [this] { touchToGoOn->SetActive(true); }));
}

Dialog::Clip Dialog::GetSound(const std::string& name) const {
    const auto found = std::ranges::find_if(
        listCustomSound, [&](const Clip& clip) { return clip && !name.empty() && IsSame(clip->name, name); });
    return found == listCustomSound.end() ? nullptr : *found;
}

void Dialog::AddSound(Clip clip) {
    if (std::ranges::find(listCustomSound, clip) == listCustomSound.end()) listCustomSound.push_back(std::move(clip));
}

REGISTER(Dialog)

}
