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

// How a week of the story looks on its page: weekselect/<week id>, or weekselect/Default.
class WeekSelectItem : public Component {
public:
    Ref<Object> sign; // switched off; is seen if the week has a title:
    Ref<Label> title;
    std::vector<Ref<Label>> listTrack; // for the names of its songs
    Ref<Object> character;             // moves to the beat; may be missing

    FIELDS(WeekSelectItem, Component, sign, title, listTrack, character)
};

// The story, a week at a time: a page of the hub.
class WeekSelect : public TheOne<WeekSelect>, public HubPage {
public:
    // ---- set in the scene
    Ref<Label> currentWeek; // its title
    Ref<HighScore> highScore;
    Ref<Object> gLockWeek, gStartGame; // as the week is locked or open
    Ref<Object> btnDownloadWeek;
    Ref<Object> tWeekItemHolder;
    Ref<BPMTick> bPMTick;
    Ref<ModListUI> modList;              // may be missing
    Ref<BannerAds> bannerAds;            // tells of weeks that this game lacks, on pages behind the last one
    std::vector<Ref<Object>> forSinging; // not seen there
    Ref<Object> risingNotes;             // is seen in the story in which notes rise; may be missing

    void Open() override;
    void PlayMusic() override; // of the week that is shown
    void NextWeek() { Leaf(1); }
    void PrevWeek() { Leaf(-1); }
    void SelectWeek(int week);
    void DownloadWeekData();

protected:
    void Start() override;
    void Disable() override;

private:
    void Leaf(int way);
    void ShowCurrentWeek();
    static void TellOfNewWeek();
    void ShowBanner();
    void ShowItem(const std::vector<SongPtr>& songs);
    Routine PreviewRoutine(SongPtr);
    void EndMusic();
    void OnSongDataDownloaded();
    Routine DownloadWeekRoutine(std::vector<SongPtr> songs);

    Ref<Object> currentItem;
    Routine preview; // of the music:
    std::shared_ptr<Sound> music;

    FIELDS(WeekSelect, Component, currentWeek, highScore, gLockWeek, gStartGame, btnDownloadWeek, tWeekItemHolder,
           bPMTick, modList, bannerAds, forSinging, risingNotes)
    OPERATIONS(NextWeek, PrevWeek, DownloadWeekData)
};

}
