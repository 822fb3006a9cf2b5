#pragma once
#include "engine/ui/controls.h"
#include "game/core/objects/game_object_pool.h"
#include "game/gameplay/rules/judging.h"

namespace turnsong {

// The word that a hit earns, with the combo and how early or late it was. It rises, fades within a second, and gives
// itself back to its pool. Without a `container` only the text is shown: "x12".
class TextScoreBonusEffect : public PoolItemComponent {
public:
    // ---- set in the template
    std::string id = "default-id";               // effects of one id share a pool
    Ref<Object> container;                       // all of it
    Ref<Object> ratingContainer, comboContainer; // the words; the digits
    Ref<Sprite> gTextPerfect, gTextGood, gTextCool, gTextBad;
    // Places for digits, from left to right. With three of them, a fourth child beside the first is one, too.
    std::vector<Ref<Sprite>> numSprites;
    std::vector<std::shared_ptr<Picture>> numSpritesSource; // 0 to 9
    Ref<Label> mainText;
    // Of the text without a container
    Color colorEffectPerfect, colorEffectGood, colorEffectCool, colorEffectBad;

    void PlayEffectByState(BonusState, const std::string& combo, const std::string& text, int sortingOrder);
    void Preview(); // stands still

protected:
    void Wake() override;

private:
    struct Part {
        Ref<Sprite> sprite;
        float height;
    }; // as it lies at rest

    // By judgement, as in judgements.inc.
    struct Look {
        Ref<Sprite> word;
        Color color;
    };
    std::array<Look, std::size(JUDGEMENTS)> Looks() const;
    void CoverOthers();
    void ShowWord(Sprite& word, int sortingOrder);
    void ShowDigits(std::string combo, int sortingOrder);
    void Rise(Sprite& word);
    void PlayText(Sprite& word, const std::string& text, Color);
    void Release();

    static inline std::vector<Ref<Object>> seen; // containers, the newest of each place

    std::vector<Part> parts; // words and digits

    FIELDS(TextScoreBonusEffect, PoolItemComponent, id, container, ratingContainer, comboContainer, gTextPerfect,
           gTextGood, gTextCool, gTextBad, numSprites, numSpritesSource, mainText, colorEffectPerfect, colorEffectGood,
           colorEffectCool, colorEffectBad)
};

}
