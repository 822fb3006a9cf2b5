#include "game/gameplay/cues/text_game_controller.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "engine/ui/controls.h"
#include "game/core/debug_log.h"
#include "game/gameplay/run/game_controller.h"
#include "game/sound/audio_manager2.h"

namespace turnsong {

constexpr int usualTime = 12; // seconds for `usualWord`, which is used if every list needs more time than allowed
constexpr const char* usualWord = "HAHA";

// Moves the object out of the stage, which moves and shakes.
void TextGameController::Start() {
    if (!GameController::THIS) return; // this is only a preview of the stage
    object->SetParent(GameController::THIS->object->parent);
    object->scale = {1, 1, 1};
}

// ---- a word

std::string TextGameController::RandomText(float maxTime) {
    float total = 0;
    std::vector<const TextGameTextList*> possible;
    for (const TextGameTextList& list : dataConfig) {
        if (list.time > maxTime || list.listText.empty()) continue;
        possible.push_back(&list);
        total += list.percent;
    }
    Random& random = The<Random>();
    float drawn = random.Range(0.0f, total);
    for (const TextGameTextList* list : possible) {
        if (drawn >= list->percent) {
            drawn -= list->percent;
            continue;
        }
        timeLimit = int(list->time);
        return list->listText[std::size_t(random.Range(0, int(list->listText.size())))];
    }
    timeLimit = usualTime;
    return usualWord;
}

static std::string TextOf(char32_t letter) { return ToUtf8({&letter, 1}); }

Pictures TextGameController::PicturesOf(char32_t letter) const {
    const std::string begin = letter == U'?' ? "1QUESTION" : TextOf(letter);
    Pictures found;
    for (const auto& picture : missingAlphaBet)
        if (picture && picture->name.substr(picture->name.rfind('/') + 1).starts_with(begin)) found.push_back(picture);
    return found;
}

void TextGameController::Play(int maxTime) {
    if (!Panel() || !timeCountDown) return;
    std::u32string word = FromUtf8(RandomText(float(maxTime)));
    std::erase(word, U' ');
    word.resize(std::min({word.size(), missingTextList.size(), textList.size()}));
    currentText = ToUtf8(word);
    letterIndex = 0;
    for (const char32_t letter : word) {
        if (!PicturesOf(letter).empty()) continue;
        LogWarning("{}: there is no picture of the letter {} in {}", PathOf(*object), TextOf(letter), currentText);
        return Panel()->SetActive(false);
    }
    Panel()->SetActive(true); // first, because the slots can't show a picture before they were active
    ShowLetters();
    CountDown(float(timeLimit));
}

void TextGameController::ShowLetters() {
    for (const auto& slot : missingTextList) {
        slot->object->SetActive(false);
        if (!slot->object->children.empty()) slot->object->children[0]->SetActive(true);
    }
    for (const auto& letter : textList) letter->object->SetActive(false);
    std::u32string left = FromUtf8(currentText);
    for (std::size_t i = 0; i < left.size(); ++i) {
        ImageAnimate& slot = *missingTextList[i];
        const Pictures pictures = PicturesOf(left[i]);
        slot.object->SetActive(true);
        slot.UpdateSpriteList(pictures);
        const Vec2 size = pictures[0]->Units();
        if (auto* area = slot.object->Get<RectArea>(); area && size.y > 0)
            area->SetSize({size.x / size.y * area->Size().y, area->Size().y});
    }
    for (std::size_t i = 0; !left.empty(); ++i) {
        const auto drawn = std::size_t(The<Random>().Range(0, int(left.size())));
        textList[i]->text = TextOf(left[drawn]);
        textList[i]->object->SetActive(true);
        left.erase(drawn, 1);
    }
}

void TextGameController::OnTapSpriteDown(Ref<Object> letter) {
    const Ref<Label> label = letter ? letter->Get<Label>() : nullptr;
    const std::u32string word = FromUtf8(currentText);
    if (!label || isWaiting || std::size_t(letterIndex) >= word.size()) return;
    const std::string expected = TextOf(word[std::size_t(letterIndex)]);
    DebugLog::Log(" {} == {}", expected, label->text);
    if (label->text != expected) {
        onWrongText.Invoke();
        return Close();
    }
    const Object& slot = *missingTextList[std::size_t(letterIndex)]->object;
    if (!slot.children.empty()) slot.children[0]->SetActive(false);
    ++letterIndex;
    AudioManager2::Instance().PlaySFX("clickText");
    label->object->SetActive(false);
    onTrueText.Invoke();
    if (std::size_t(letterIndex) < word.size()) return;
    Close();
    onCompleteText.Invoke();
}

void TextGameController::Close() {
    if (Panel()) Panel()->SetActive(false);
    onClose.Invoke();
}

// ---- the countdown

void TextGameController::CountDown(float seconds) {
    isWaiting = false;
    const auto onFinish = [this](bool) {
        onOutOfTime.Invoke();
        Close();
    };
    timeCountDown->StartRun(int(std::ceil(seconds)), {this, onFinish}, {});
    timeCountDown->time = seconds;
}

// The countdown goes by real time, so it must be stopped during a pause.
void TextGameController::Step() {
    if (!Panel() || !Panel()->IsActive() || !GameController::THIS) return;
    if (TheRun().IsOver()) return Close();
    if (TheRun().isPlaying() && isWaiting) CountDown(timeCountDown->time);
    if (!TheRun().isPlaying() && !isWaiting) {
        timeCountDown->Stop();
        isWaiting = true;
    }
}

REGISTER(TextGameTextList)
REGISTER(TextGameController)

}
