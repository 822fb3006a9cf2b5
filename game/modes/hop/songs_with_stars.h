#pragma once
#include "engine/scene/template.h"
#include "engine/ui/controls.h"
#include "game/catalogue/song.h"

namespace turnsong {

// A song, and the most stars with which it was won.
class SongPlinkaro : public Asset { // called like the song, in the folder of all of them
public:
    std::string song; // path of its music, which nobody hears here
    int BPM = 0;
    int stars = 0; // of three

    std::string Title() const { return name.substr(name.find('/') + 1); }
    void LoadStars();
    static void KeepStars(const Song&, int count); // if they are more

    FIELDS(SongPlinkaro, Asset, song, BPM)
};

// A row of the list.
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

// All songs with their stars, in the order in which they are sung. Those that were fetched have no file of their own.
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
