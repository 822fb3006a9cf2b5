#include "game/gameplay/effects/text_score_bonus_effect.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/motion/tween.h"
#include "game/core/setting_controller.h"

namespace turnsong {

constexpr float firstRise = 0.3f, secondRise = 0.2f; // units above the position at rest, before and after sinking
constexpr float wordTime = 0.5f, digitTime = 0.2f;   // seconds of the first rise
constexpr float sinkTime = 0.3f, fadeTime = 0.5f;    // seconds; both begin after `wordTime`
constexpr Vec3 smallText{0.5f, 0.5f, 0};
constexpr float growTime = 0.1f, stayTime = 0.5f, textFadeTime = 0.4f; // seconds, for a text without a container
constexpr float minDistance = 1; // units; effects that are closer together than this cover each other
constexpr int previewOrder = 200;
constexpr const char* layer = "Words"; // a separate layer, so that a scene can draw the words below its notes

void TextScoreBonusEffect::Wake() {
    if (numSprites.size() == 3) {
        const auto& places = numSprites[0]->object->parent->children;
        if (places.size() > 3) numSprites.push_back(places[3]->Get<Sprite>());
    }
    for (const Look& look : Looks()) parts.push_back({look.word, look.word->object->position.y});
    for (const auto& digit : numSprites) parts.push_back({digit, digit->object->position.y});
    for (Drawable* part : object->GetAllBelow<Drawable>(true)) part->object->layer = LayerNamed(layer);
}

std::array<TextScoreBonusEffect::Look, std::size(JUDGEMENTS)> TextScoreBonusEffect::Looks() const {
    return std::to_array<Look>({{gTextPerfect, colorEffectPerfect},
                                {gTextGood, colorEffectGood},
                                {gTextCool, colorEffectCool},
                                {gTextBad, colorEffectBad}});
}

void TextScoreBonusEffect::PlayEffectByState(BonusState state, const std::string& combo, const std::string& text,
                                             int order) {
    const Look look = Looks()[std::size_t(state)];
    Sprite& word = *look.word;
    The<Tweens>().Kill(this);
    ShowWord(word, order);
    if (!container) return PlayText(word, "x" + combo, look.color);

    CoverOthers();
    container->SetActive(true);
    ratingContainer->SetActive(SettingController::IsShowRatingStatus());
    comboContainer->SetActive(SettingController::IsShowComboStatus());
    ShowDigits(combo, order);
    mainText->object->SetActive(SettingController::IsShowHUD());
    mainText->object->scale = smallText;
    mainText->text = text;
    Rise(word);
}

// Effects on top of each other can't be read, so only the newest one at each place stays visible. In a duel, each
// player's effects have a place of their own.
void TextScoreBonusEffect::CoverOthers() {
    std::erase_if(visibleContainers, [this](const Ref<Object>& other) {
        const bool isCovered = other && (other->WorldPosition() - container->WorldPosition()).Length() < minDistance;
        if (isCovered) other->SetActive(false);
        return isCovered || !other;
    });
    visibleContainers.push_back(container);
}

void TextScoreBonusEffect::ShowWord(Sprite& word, int order) {
    for (const Look& other : Looks()) other.word->object->SetActive(other.word == &word);
    word.sortingOrder = order;
}

// Shows at least three digits, or none if the combo is 0. Digits for which there is no sprite are left out.
void TextScoreBonusEffect::ShowDigits(std::string combo, int order) {
    if (combo == "0") combo.clear();
    while (!combo.empty() && combo.size() < 3) combo.insert(0, "0");
    for (std::size_t i = 0; i < numSprites.size(); ++i) {
        Sprite& digit = *numSprites[i];
        digit.object->SetActive(i < combo.size());
        if (i >= combo.size()) continue;
        digit.picture = numSpritesSource.at(std::size_t(combo[i] - '0'));
        digit.sortingOrder = order;
    }
}

void TextScoreBonusEffect::Rise(Sprite& word) {
    Sequence all;
    for (const Part& part : parts) {
        const bool isWord = part.sprite == &word;
        Object& object = *part.sprite->object;
        object.position.y = part.height;
        part.sprite->color.a = 1;
        if (!object.IsActive()) continue;
        all.Insert(0, MoveLocalY(object, part.height + firstRise, isWord ? wordTime : digitTime));
        all.Insert(wordTime, MoveLocalY(object, part.height + secondRise, sinkTime));
        all.Insert(wordTime, FadeTo(*part.sprite, 0, fadeTime));
    }
    mainText->color.a = 1;
    all.Insert(wordTime, FadeTo(*mainText, 0, fadeTime));
    all.SetId(this).OnDone(this, [this] {
        container->SetActive(false);
        Release();
    });
}

void TextScoreBonusEffect::PlayText(Sprite& word, const std::string& text, Color color) {
    mainText->text = text;
    mainText->color = color;
    mainText->object->scale = smallText;
    Sequence all;
    all.Append(ScaleTo(*mainText->object, {1, 1, 1}, growTime));
    all.AppendInterval(stayTime);
    all.Append(FadeTo(*mainText, 0, textFadeTime));
    all.SetId(this).OnDone(this, [this, shown = Ref<Sprite>(&word)] {
        shown->object->SetActive(false);
        Release();
    });
}

void TextScoreBonusEffect::Release() {
    if (pool) pool->Release(*object);
}

void TextScoreBonusEffect::Preview() {
    if (container) container->SetActive(true);
    gTextPerfect->object->SetActive(true);
    gTextPerfect->sortingOrder = previewOrder;
    ShowDigits(std::string("0123").substr(0, numSprites.size()), previewOrder);
}

REGISTER(TextScoreBonusEffect)

}
