#pragma once
#include "engine/video/video.h"
#include "game/gameplay/effects/intro_data.h"
#include "game/gameplay/music/music_player.h"
#include "game/gameplay/stage/character.h"
#include "game/gameplay/stage/food.h"
#include "game/gameplay/stage/game_value_change_event_handler.h"
#include "game/gameplay/stage/map_data_config.h"

namespace turnsong {

// The stage of a song: who sings, what plays before and after it, and the rules that apply there.
//
// Sides are roles, not places: `myPlayer` is the singer whose notes the player hits. It stands on the player's side of
// the stage, or on the other side if the player has taken the opponent's part.
class MapData : public Component, public StageMusic {
public:
    using Characters = std::vector<Ref<Character>>;

    // ---- set in the template
    Ref<Character> myPlayer, opPlayer, girlFriendPlayer; // any can be null
    Characters myPlayers, opPlayers, girlFriendPlayers;  // further singers of each side, for notes with certain tags
    TemplateWith<"TextScoreBonusEffect"> textScoreBonusEffect; // shows judgements
    std::vector<Ref<Object>> listStartAnimation, listEndAnimation, listLoseAnimation;
    std::vector<Ref<Object>> listTick;     // props that move to the beat
    std::shared_ptr<Template> tapArea;     // the row of receptors; null for the default one
    std::shared_ptr<Template> perfectArea; // the second row of receptors; null if it looks like the first
    TemplateWith<"BoxBase"> shortNote, longNote;
    TemplateWith<"TouchEffect"> tapEffect;
    TemplateWith<"MusicTimeBar"> timeBarCustom; // replaces the HUD's own
    TemplateWith<"HealthBar"> healthBarCustom;  // replaces the HUD's own, unless the player has chosen one
    std::shared_ptr<Sound> backgroundMusicStart, backgroundMusicEnd;
    Ref<VideoPlayer> videoPlayer;    // plays along with the song; with a YoutubeVideoPlayer it provides the music
    bool isYoutubeVideoOnly = false; // the YoutubeVideoPlayer is silent, and the song's own music plays
    std::string youtubeUrl;          // if set, TestMap::youtubeVideoPlayer is shown during songs on this stage
    Ref<Animator> animCustomGameOver;
    Ref<IntroData> introAsset;  // a countdown for this stage
    std::shared_ptr<Food> food; // the food mode's reward for a song here; null for one that suits the opponent
    float enemyDamage = 0;      // health lost whenever the opponent hits a note
    int minHPRemainWhenEnemyDamage = 0;
    int hpReduceWhenPressWrong = 1; // -1 for the default
    int maxHealth = 0;              // 0 for the default
    bool isAllowChangeCharacter = true;
    bool isShowOpNote = true;
    bool isUseGfSection = false; // the companion sings the sections that the chart marks for it
    float voiceBpmMaxTime = 2;   // the longest tone of a singer's own voice, in beats
    MapDataConfig mapDataConfig;
    MapDataConfigV2 mapDataConfigV2;

    // ---- who sings
    // These return the singers of notes with a tag: the active singers of a side who have this tag, or its main singer
    // if there are none.
    Characters GetMyPlayer(const std::string& tag) const { return Singers(myPlayers, myPlayer, tag); }
    Characters GetOpPlayer(const std::string& tag) const { return Singers(opPlayers, opPlayer, tag); }
    Characters GetGirlFriendPlayer(const std::string& tag) const {
        return Singers(girlFriendPlayers, girlFriendPlayer, tag);
    }
    Characters GetSingers(const BoxBaseData&, bool isOpponent) const;
    bool IsOfCompanion(const BoxBaseData&) const; // whether the companion is on the stage and sings this note
    // Returns the singers of a note, or their ghosts if it is struck together with a longer one. Remembers who sang
    // last.
    Characters GetPlayers(const BoxBaseData&, bool isOpponent);

    Character* CurrentMyPlayer() const { return currentMyPlayer ? currentMyPlayer.Get() : myPlayer.Get(); }
    Character* CurrentOpPlayer() const { return currentOpPlayer ? currentOpPlayer.Get() : opPlayer.Get(); }
    std::vector<Object*> Dancers() const; // all objects that move to the beat
    // How much later notes come on this stage, in milliseconds
    float DataOffsetTime() const { return noteMappingData ? noteMappingData->dataOffsetTime : 0; }

    static constexpr CharacterType places[] = {CharacterType::Boyfriend, CharacterType::Girlfriend,
                                               CharacterType::Opponent};

    // The singers at a place, whichever part the player has taken.
    struct Side {
        Ref<Character>& main;
        Characters& others;
        Ref<Character>& current; // who sang last
    };
    Side At(CharacterType place);

    // ---- other singers
    void SwapCharacter(); // the player takes the opponent's part
    bool IsSwapped() const { return isSwapped; }

    // Replaces the main singer of a place with another character, whose feet are put at the same point. All links to
    // the old singer then lead to the new one. An empty place stays empty, and the character is destroyed.
    void ReplaceSinger(CharacterType place, Character& next);

    void ShowCompanion(); // shows the companion, unless the same character also sings for one of the sides

    // Prepares this stage for a song whose own stage is `own`: takes that stage's singers and events, and what it shows
    // before and after the song. The rest of `own` can be destroyed afterwards.
    void TakeSingersAndEvents(MapData& own);

    // Makes a singer who is already on the stage the main one of a place. Pass the object that has their Character.
    void ChangeCharacterInMap(CharacterType place, Ref<Object>);
    void ChangeMyPlayerInMap(Ref<Object> singer) { ChangeCharacterInMap(CharacterType::Boyfriend, singer); }
    void ChangeOpPlayerInMap(Ref<Object> singer) { ChangeCharacterInMap(CharacterType::Opponent, singer); }
    void ChangeGirlfriendInMap(Ref<Object> singer) { ChangeCharacterInMap(CharacterType::Girlfriend, singer); }

    Signal<> onSingerChanged; // a place has another main singer

    // The player's performance, and the components on the stage that react to it while they are active.
    float accuracy = 0, healthShare = 0; // accuracy in percent; health as a share of its maximum
    std::vector<Ref<GameAccuracyHandler>> listGameAccuracyChangeHandlers;
    std::vector<Ref<GameHealthChangeEventHandler>> listGameHealthChangeHandlers;

protected:
    void Wake() override;
    void Start() override;

private:
    static Characters Singers(const Characters& side, const Ref<Character>& main, const std::string& tag);
    bool HasOwnCompanion() const;

    Ref<Character> currentMyPlayer, currentOpPlayer; // who sang the last note
    bool isSwapped = false;                          // the player has the opponent's part

    FIELDS(MapData, Component, musicInst, musicVoice, noteDatas, voiceData, voiceBpmDeltaBefore, voiceBpmDeltaAfter,
           noteMappingData, myPlayer, opPlayer, girlFriendPlayer, myPlayers, opPlayers, girlFriendPlayers,
           textScoreBonusEffect, listStartAnimation, listEndAnimation, listLoseAnimation, listTick, tapArea,
           perfectArea, shortNote, longNote, tapEffect, timeBarCustom, healthBarCustom, backgroundMusicStart,
           backgroundMusicEnd, videoPlayer, isYoutubeVideoOnly, youtubeUrl, animCustomGameOver, introAsset, food,
           enemyDamage, minHPRemainWhenEnemyDamage, hpReduceWhenPressWrong, maxHealth, isAllowChangeCharacter,
           isShowOpNote, isUseGfSection, voiceBpmMaxTime, mapDataConfig, mapDataConfigV2)
    OPERATIONS(ChangeMyPlayerInMap, ChangeOpPlayerInMap, ChangeGirlfriendInMap)
};

}
