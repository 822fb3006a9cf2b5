#include "game/screens/wardrobe/song_sample.h"
#include "engine/base/register.h"
#include "game/gameplay/stage/map_data.h"
#include "game/sound/audio_manager2.h"

namespace turnsong {

REGISTER(SongSample)

constexpr double beginning = 0.25; // share of the song that is skipped, as the melody may start late

void SongSample::Wake() {
    music = object->Add<MusicController>();
    music->musicPlayer = object->Add<MusicPlayer>();
}

void SongSample::Start() {
    const StageMusic& own = stage->object->Need<MapData>();
    music->onReady.Add(this, [this] { Begin(); });
    music->Init(*song, own);
    music->LoadMusic(own);
}

void SongSample::Begin() {
    const double time = music->GetTotalTimePlay() * beginning;
    music->SetTimePlayMusic(time);
    music->SkipNoteToTime(float(time));
    isHeard = true;
    AudioManager2::Instance().PauseBGM();
    music->PlayMusic();
}

void SongSample::Step() {
    if (!music->IsPlaying()) return;
    while (const auto note = music->GetNextNote(float(music->GetCurrentTimePlay())))
        if (!note->mustHitSection && !note->isSkip) object->Need<Character>().Sing(note->note_id % 4);
}

void SongSample::Disable() {
    if (isHeard) AudioManager2::Instance().PlayBGM();
}

}
