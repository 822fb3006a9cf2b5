#pragma once
#include "engine/scene/template.h"
#include "engine/ui/controls.h"
#include "game/catalogue/song.h"

namespace turnsong {

// A song, and the most stars with which the player has won it. The asset has the song's name and is in the folder
// `Songs`.
class SongPlinkaro : public Asset {
public:
    std::string song; // path of its music; not used here
    int BPM = 0;
    int stars = 0; // 0 to 3

    std::string Title() const { return name.substr(name.find('/') + 1); }
    void LoadStars();
    static void KeepStars(const Song&, int count); // saves the count if it is a new best

    FIELDS(SongPlinkaro, Asset, song, BPM)
};

// A row of SongManager's list.
class SongHolder : public Component {
public:
    // set in the template
    Ref<Label> songName;
    std::vector<Ref<Image>> stars;
    Color activeStars, inactiveStars;

    std::shared_ptr<SongPlinkaro> song;

    void SetSong(std::shared_ptr<SongPlinkaro>);
    void UpdateInfo();

private:
    FIELDS(SongHolder, Component, songName, stars, activeStars, inactiveStars)
};

// Lists all songs with their stars, in the order of the catalogue. Downloaded songs have no asset in `Songs`, so one is
// created for them.
class SongManager : public Component {
public:
    // set in the template
    TemplateWith<"SongHolder"> songHolderTemplate;
    Ref<Object> contentHolder;

    std::vector<std::shared_ptr<SongPlinkaro>> songs;

protected:
    void Wake() override;

private:
    FIELDS(SongManager, Component, songHolderTemplate, contentHolder)
};

}
