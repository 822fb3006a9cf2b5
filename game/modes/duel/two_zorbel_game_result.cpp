#include "game/modes/duel/two_zorbel_game_result.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "game/catalogue/level_controller.h"
#include "game/core/debug_log.h"
#include "game/core/objects/parts.h"
#include "game/flow/songs/song_lock.h"
#include "game/progression/record/data_transaction.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/ui_object_utils.h"

namespace turnsong {

constexpr Color grey{0.5f, 0.5f, 0.5f};

static SongLock LockOfSong() {
    return {.mode = GameMode::TwoZorbel, .song = TheLevel().GetCurrentSong(), .notedAs = GameMode::FreePlay};
}

void TwoZorbelGameResultController::PresentResult() {
    const auto& played = DataTransaction::Instance().twoZorbelGamePlay;
    twoZorbelGameResult->Show(played ? played : std::make_shared<DuelScoreBoard>()); // empty if no duel was played
}

void TwoZorbelGameResult::Show(std::shared_ptr<const DuelScoreBoard> board) {
    DebugLog::Log("FIRST PLAYER RESULT: {}", board->firstPlayer.ToString());
    DebugLog::Log("SECOND PLAYER RESULT: {}", board->secondPlayer.ToString());
    const SongLock lock = LockOfSong();
    const bool isOpen = !lock.song || lock.IsOpen();
    btnReplay->SetActive(isOpen);
    btnUnlockAndReplay->SetActive(!isOpen);
    object->SetActive(true);
    if (board->Result() != DuelResult::Draw) AudioManager2::Instance().PlaySFX("cheeringppl");
    StartRoutine(RevealResult(std::move(board)));
}

static std::string Headline(const DuelScoreBoard& board) {
    if (board.Result() == DuelResult::Draw) return Translate("DRAW");
    const bool isFirst = board.Result() == DuelResult::FirstPlayerWin;
    return Translate("WIN") + ": " + (isFirst ? board.firstPlayer : board.secondPlayer).shortName;
}

// Returns the judgement's name with only the first letter in capitals, e.g. "Perfect".
static std::string TitleOf(BonusState state) {
    std::string title = ToLower(NameOf(state));
    title[0] = NameOf(state)[0];
    return title;
}

static std::string Counts(const DuelPlayerScore& player) {
    std::string text;
    const auto add = [&](const std::string& what, int count) { text += Format("{}:  {}\n", Translate(what), count); };
    add("Score", player.Score());
    for (const Judgement& judgement : JUDGEMENTS) add(TitleOf(judgement.state), player.*judgement.count);
    add("Miss", player.missCount);
    return text;
}

static void Fill(const DuelPlayerScore& player, bool hasLost, Image& face, Label& tag, Label& counts) {
    UiObjectUtils::ShowPicture(face, player.icon);
    face.color = hasLost ? grey : Color();
    UiObjectUtils::FitHeightToSpriteAspect(face);
    tag.text = player.shortName;
    counts.text = Counts(player);
}

Routine TwoZorbelGameResult::RevealResult(std::shared_ptr<const DuelScoreBoard> board) {
    gameResult->text = Headline(*board);
    gameResult->style.font = TextTranslator::Instance().GetFontByCurrentLanguage(gameResult->style.font);
    const DuelPlayerScore *below = &board->firstPlayer, *above = &board->secondPlayer;
    if (!TheLevel().isSelectPlayer1) std::swap(below, above);
    Fill(*below, below->Score() < above->Score(), *firstPlayerIcon, *txtFirstPlayerTag, *firstPlayerGameInformation);
    Fill(*above, above->Score() < below->Score(), *secondPlayerIcon, *txtSecondPlayerTag, *secondPlayerGameInformation);
    for (const auto& step : {Ref<Object>(gameResult->object), firstPlayerContainer, secondPlayerContainer}) {
        step->SetActive(true);
        AudioManager2::Instance().PlaySFX("clickText");
        co_yield WaitSeconds(animTime);
    }
    buttonContainer->SetActive(true);
    AudioManager2::Instance().PlaySFX("clickText");
}

void TwoZorbelGameResult::OnClickBtnReplay() { GameResultSceneController::ins->OnBtnReplayClick(); }

void TwoZorbelGameResult::OnClickBtnUnlockAndReplay() {
    if (!GameResultSceneController::ins->IsLeaving()) LockOfSong().WatchAd({this, [this] { OnClickBtnReplay(); }});
}

REGISTER(TwoZorbelGameResult)
REGISTER(TwoZorbelGameResultController)

}
