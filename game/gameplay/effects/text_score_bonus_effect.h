#pragma once
#include "engine/ui/controls.h"
#include "game/core/objects/game_object_pool.h"
#include "game/gameplay/rules/judging.h"

namespace turnsong {

// Shows the judgement of a hit as a word, with the combo and how early or late the hit was. The effect rises, fades out
// within a second, and returns to its pool. Without a `container` it shows only the word, and the combo as a text such
// as "x12".
class TextScoreBonusEffect : public PoolItemComponent {
public:
    // ---- set in the template
    std::string id = "default-id";               // effects of one id share a pool
    Ref<Object> container;                       // parent of everything that is shown
    Ref<Object> ratingContainer, comboContainer; // parents of the words and of the digits
    Ref<Sprite> gTextPerfect, gTextGood, gTextCool, gTextBad;
    // Sprites for the combo's digits, from left to right. If the template lists only three, Wake adds the fourth child
    // of their parent.
    std::vector<Ref<Sprite>> numSprites;
    std::vector<std::shared_ptr<Picture>> numSpritesSource; // pictures of 0 to 9
    Ref<Label> mainText;
    // Colours of the text if there is no container
    Color colorEffectPerfect, colorEffectGood, colorEffectCool, colorEffectBad;

    void PlayEffectByState(BonusState, const std::string& combo, const std::string& text, int sortingOrder);
    void Preview(); // shows it without movement

protected:
    void Wake() override;

private:
    struct Part {
        Ref<Sprite> sprite;
        float height; // y of its position at rest
    };

    // Word and colour of a judgement. Looks() has one for each row of judgements.inc, in the same order.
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

    static inline std::vector<Ref<Object>> visibleContainers; // the newest one at each position

    std::vector<Part> parts; // words and digits

    FIELDS(TextScoreBonusEffect, PoolItemComponent, id, container, ratingContainer, comboContainer, gTextPerfect,
           gTextGood, gTextCool, gTextBad, numSprites, numSpritesSource, mainText, colorEffectPerfect, colorEffectGood,
           colorEffectCool, colorEffectBad)
};

}
