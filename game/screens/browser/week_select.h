#pragma once
#include "engine/scene/template.h"
#include "game/catalogue/song.h"
#include "game/core/singleton.h"
#include "game/flow/mode_select_controller.h"
#include "game/gameplay/music/bpm_tick.h"
#include "game/ui/localisation/high_score.h"

namespace turnsong {

class BannerAds;
class ModListUI;

// The look of a week on the story page. Its template is weekselect/<week id>, or else weekselect/Default.
class WeekSelectItem : public Component {
public:
    Ref<Object> sign; // inactive in the template; shown if the week has a title
    Ref<Label> title;
    // The names of the week's songs. A name that is too long scrolls if its label has a TextScroller, and isn't placed
    // by a Layout.
    std::vector<Ref<Label>> listTrack;
    Ref<Object> character; // moves to the beat; may be missing

    FIELDS(WeekSelectItem, Component, sign, title, listTrack, character)
};

// The story page of the hub. It shows one week at a time.
class WeekSelect : public TheOne<WeekSelect>, public HubPage {
public:
    // ---- set in the template
    Ref<Label> currentWeek; // the title of the week
    Ref<HighScore> highScore;
    Ref<Object> gLockWeek, gStartGame; // one is shown if the week is locked, the other if it isn't
    Ref<BPMTick> bPMTick;
    std::vector<Ref<Object>> forSinging; // hidden on the pages of `bannerAds`
    // These may be missing.
    Ref<Object> btnDownloadWeek;
    Ref<Object> tWeekItemHolder;
    Ref<ModListUI> modList;
    Ref<BannerAds> bannerAds; // announces weeks that this game doesn't have, on extra pages after the last week
    Ref<Object> risingNotes;  // shown in the story mode with rising notes

    void Open() override;
    void PlayMusic() override; // plays the first song of the current week
    void NextWeek() { TurnPage(1); }
    void PrevWeek() { TurnPage(-1); }
    void SelectWeek(int week);
    void DownloadWeekData();

protected:
    void Start() override;
    void Disable() override;

private:
    void TurnPage(int way);
    void ShowCurrentWeek();
    static void TellOfNewWeek();
    void ShowBanner();
    void ShowItem(const std::vector<SongPtr>& songs);
    Routine PreviewRoutine(SongPtr);
    void EndMusic();
    void OnSongDataDownloaded();
    Routine DownloadWeekRoutine(std::vector<SongPtr> songs);

    Ref<Object> currentItem;
    Routine preview; // loads and starts the music
    std::shared_ptr<Sound> music;

    FIELDS(WeekSelect, Component, currentWeek, highScore, gLockWeek, gStartGame, btnDownloadWeek, tWeekItemHolder,
           bPMTick, modList, bannerAds, forSinging, risingNotes)
    OPERATIONS(NextWeek, PrevWeek, DownloadWeekData)
};

}
