#include "game/modes/hop/songs_with_stars.h"
#include "engine/base/register.h"
#include "engine/store/resources.h"
#include "game/catalogue/level_controller.h"
#include "game/core/stored.h"

namespace turnsong {

constexpr Stored<int, std::string> Stars{"{}Stars"};

void SongPlinkaro::LoadStars() { stars = std::clamp(Stars(Title()), 0, 3); }

void SongPlinkaro::KeepStars(const Song& song, int count) {
    if (count > Stars(song.songName)) Stars.Set(song.songName, count);
}

REGISTER(SongPlinkaro)

void SongHolder::SetSong(std::shared_ptr<SongPlinkaro> shown) {
    song = std::move(shown);
    UpdateInfo();
}

void SongHolder::UpdateInfo() {
    song->LoadStars();
    for (int i = 0; i < int(stars.size()); ++i) stars[i]->color = i < song->stars ? activeStars : inactiveStars;
    songName->text = song->Title();
}

REGISTER(SongHolder)

void SongManager::Wake() {
    for (const std::string& path : The<Resources>().List("Songs"))
        if (auto song = The<Resources>().Find<SongPlinkaro>(path)) songs.push_back(song);
    const auto& all = TheLevel().listAllSongs;
    for (const SongPtr& song : all) {
        if (std::ranges::find(songs, song->songName, &SongPlinkaro::Title) != songs.end()) continue;
        songs.emplace_back(std::make_shared<SongPlinkaro>())->name = "Songs/" + song->songName;
    }
    std::ranges::stable_sort(songs, {},
                             [&](const auto& one) { return std::ranges::find(all, one->Title(), &Song::songName); });
    for (const auto& song : songs)
        Instantiate(*songHolderTemplate->object, contentHolder.Get())->Need<SongHolder>().SetSong(song);
}

REGISTER(SongManager)

}
