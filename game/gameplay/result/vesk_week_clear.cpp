#include "game/gameplay/result/vesk_week_clear.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "game/catalogue/level_controller.h"
#include "game/catalogue/unannounced_week.h"
#include "game/core/objects/parts.h"
#include "game/core/player_data_store.h"
#include "game/core/text_utils.h"
#include "game/progression/rewards/coin_reward_info.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/localisation/text_translator.h"

namespace turnsong {

constexpr float lineTime = 0.5f; // seconds

void VeskWeekClear::Enable() {
    if (isSequenceDone) return;
    gUnlockWeek->SetActive(false);
    StartRoutine(PlaySequence());
}

void VeskWeekClear::Start() { TheLevel().ClearWeek(); }

Routine VeskWeekClear::PlaySequence() {
    // The first song of a week; its `singer` is the name of the week.
    const SongPtr song = TheLevel().GetWeekSong(TheLevel().GetCurrentSong()->week).front();
    const int best = PlayerDataStore::GetHighScore(TheLevel().gameMode, TheLevel().eventId + "week-" + song->weekId);
    const std::string score = Translate("\nScore:{0} - <color=#FBEF73>High score: {1}</color>");
    const int coins = TheLevel().GetCoinBonusWhenClearWeek();
    const std::string opened = OpenedWeek();

    if (coinRewardInfo) coinRewardInfo->object->SetActive(false);
    txtResult->text.clear();
    co_yield WaitSeconds(3 * lineTime);
    ShowLine(ToUpper(Translate(song->singer)) + " - " + Translate(ToUpper(NameOf(TheLevel().gameDifficultMode))));
    co_yield WaitSeconds(lineTime);
    ShowLine(Format(score, TextUtils::FormatThousands(TheLevel().weekScore),
                    TextUtils::FormatThousands(std::max(TheLevel().weekScore, best))));
    co_yield WaitSeconds(lineTime);
    if (coinRewardInfo && coins > 0) {
        coinRewardInfo->object->SetActive(true);
        coinRewardInfo->SetInfo(coins);
    }
    if (!opened.empty()) {
        AudioManager2::Instance().PlaySFX("confirmMenu");
        UnannouncedWeek.Delete(TheLevel().gameMode);
        txtResult2->text = opened;
        gUnlockWeek->SetActive(true);
    }
    if (IsStoryOver()) Switch(gStoryEnd, true);
    if (weekProgressionUI) co_yield ShowMap(!opened.empty());
    else co_yield WaitSeconds(lineTime);
    isSequenceDone = true;
}

Routine VeskWeekClear::ShowMap(bool hasOpenedWeek) {
    const int week = TheLevel().currentWeek;
    weekProgressionUI->SetActive(true);
    co_yield WaitSeconds(2 * lineTime);
    auto& map = weekProgressionUI->Need<StoryMap>();
    map.ScrollToWeek(week, lineTime);
    if (TheLevel().isTryWeek) co_return;
    co_yield WaitSeconds(2 * lineTime);
    if (hasOpenedWeek) map.PlayAnimUnlockNextWeek();
    else map.PlayAnimClearWeek(week);
    co_yield WaitSeconds(lineTime);
}

void VeskWeekClear::ShowLine(const std::string& text) {
    AudioManager2::Instance().PlaySFX("confirmMenu");
    txtResult->text += text;
}

// Returns the title and songs of the week that was unlocked by clearing this one. Empty if there is none, or if it
// isn't new to the player.
std::string VeskWeekClear::OpenedWeek() const {
    const int next = LevelController::GetNextWeekCanUnlock(TheLevel().currentWeek);
    const auto songs = next < 0 ? std::vector<SongPtr>() : TheLevel().GetWeekSong(next);
    if (songs.empty() || TheLevel().isTryWeek) return "";
    const GameMode mode = TheLevel().gameMode;
    if (TheLevel().IsWeekUnlocked(mode, next) && UnannouncedWeek(mode) != songs.front()->weekId) return "";
    std::string names;
    for (const SongPtr& song : songs) names += (names.empty() ? "" : " - ") + song->songName;
    return "<color=#FBEF73>" + ToUpper(Translate(songs.front()->singer)) + "</color>\n" + names;
}

bool VeskWeekClear::IsStoryOver() const {
    return !TheLevel().isTryWeek && LevelController::GetNextWeekCanUnlock(TheLevel().currentWeek) < 0;
}

REGISTER(VeskWeekClear)

}
