#include "game/ui/localisation/high_score.h"
#include "engine/base/register.h"
#include "game/core/player_data_store.h"
#include "game/core/text_utils.h"
#include "game/ui/localisation/text_translator.h"

namespace turnsong {

REGISTER(HighScore)

void HighScore::Wake() {
    FindLabel();
    TextTranslatorUI::Wake();
}

void HighScore::FindLabel() {
    textUI = object->GetBelow<Label>();
    if (!textUI) textUI = object->Get<Label>(); // GetBelow finds nothing while this object is inactive
}

void HighScore::RefreshInfo(GameMode mode, const std::string& scoreKey) {
    if (!textUI) FindLabel();
    gameMode = mode;
    id = scoreKey;
    const int score = PlayerDataStore::GetHighScore(mode, scoreKey);
    if (score >= 1) {
        const std::string prefix =
            hasPrefix ? TextTranslator::Instance().GetCurrentLanguageText("text_3000", "HighScore") + ": " : "";
        textUI->text = prefix + TextUtils::FormatThousands(score);
    }
    textUI->object->SetActive(score >= 1);
}

}
