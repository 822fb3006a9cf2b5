#pragma once
#include "engine/video/video.h"
#include "game/gameplay/effects/intro_data.h"
#include "game/gameplay/music/music_player.h"
#include "game/gameplay/stage/character.h"
#include "game/gameplay/stage/food.h"
#include "game/gameplay/stage/game_value_change_event_handler.h"
#include "game/gameplay/stage/map_data_config.h"

namespace turnsong {

// The stage of a song: who sings, what plays before and after it, and the rules that hold on it.
//
// Sides are roles, not places: `myPlayer` is whose notes the player hits. It stands on the player's side of the stage, or
// on the other one when the player has taken the opponent's part.
class MapData : public Component, public StageMusic {
public:
    using Characters = std::vector<Ref<Character>>;

    // ---- set in the template
    Ref<Character> myPlayer, opPlayer, girlFriendPlayer;       // any may be missing
    Characters myPlayers, opPlayers, girlFriendPlayers;        // further singers of a side, by the notes' tags
    TemplateWith<"TextScoreBonusEffect"> textScoreBonusEffect; // of judgements
    std::vector<Ref<Object>> listStartAnimation, listEndAnimation, listLoseAnimation;
    std::vector<Ref<Object>> listTick;     // props that move to the beat
    std::shared_ptr<Template> tapArea;     // the look of receptors, notes and touches
    std::shared_ptr<Template> perfectArea; // of a second row of receptors; none: like the first
    TemplateWith<"BoxBase"> shortNote, longNote;
    TemplateWith<"TouchEffect"> tapEffect;
    TemplateWith<"MusicTimeBar"> timeBarCustom; // instead of the HUD's own
    TemplateWith<"HealthBar"> healthBarCustom;  // the same
    std::shared_ptr<Sound> backgroundMusicStart, backgroundMusicEnd;
    Ref<VideoPlayer> videoPlayer; // runs with the song
    Ref<Animator> animCustomGameOver;
    Ref<IntroData> introAsset;  // a count-down of its own
    std::shared_ptr<Food> food; // won with a song of this stage at the dinner table; none: one like its singer
    float enemyDamage = 0;      // whenever the opponent hits a note
    int minHPRemainWhenEnemyDamage = 0;
    int hpReduceWhenPressWrong = 1; // -1: the usual
    int maxHealth = 0;              // 0: the usual
    bool isAllowChangeCharacter = true;
    bool isShowOpNote = true;
    bool isUseGfSection = false; // the companion sings its sections itself
    float voiceBpmMaxTime = 2;   // beats after which a tone of a singer's own voice ends
    MapDataConfig mapDataConfig;
    MapDataConfigV2 mapDataConfigV2;

    // ---- who sings
    // The notes of a tag: those of the side that answer it and are on the stage, else its main one.
    Characters GetMyPlayer(const std::string& tag) const { return Singers(myPlayers, myPlayer, tag); }
    Characters GetOpPlayer(const std::string& tag) const { return Singers(opPlayers, opPlayer, tag); }
    Characters GetGirlFriendPlayer(const std::string& tag) const {
        return Singers(girlFriendPlayers, girlFriendPlayer, tag);
    }
    Characters GetSingers(const BoxBaseData&, bool isOpponent) const;
    bool IsOfCompanion(const BoxBaseData&) const; // a note of its own sections, if it is there to sing them
    // Who sings a note, or their ghosts when it is struck together with a longer one. Remembers who sang last.
    Characters GetPlayers(const BoxBaseData&, bool isOpponent);

    Character* CurrentMyPlayer() const { return currentMyPlayer ? currentMyPlayer.Get() : myPlayer.Get(); }
    Character* CurrentOpPlayer() const { return currentOpPlayer ? currentOpPlayer.Get() : opPlayer.Get(); }
    std::vector<Object*> Dancers() const; // all that move to the beat
    // Milliseconds that the chart comes late on this stage
    float DataOffsetTime() const { return noteMappingData ? noteMappingData->dataOffsetTime : 0; }

    static constexpr CharacterType places[] = {CharacterType::Boyfriend, CharacterType::Girlfriend,
                                               CharacterType::Opponent};

    // Who stands at a place, whichever part the player has taken.
    struct Side {
        Ref<Character>& main;
        Characters& others;
        Ref<Character>& current; // who sang last
    };
    Side At(CharacterType place);

    // ---- other singers
    void SwapCharacter(); // the player takes the opponent's part
    bool IsSwapped() const { return isSwapped; }

    // A character takes the place of the main one there, its feet where the other had them, and is told all that the stage
    // had to tell that one. An empty place stays empty, and the character goes.
    void TakeCharacter(CharacterType place, Character& next);

    void ShowCompanion(); // unless the same one sings a side

    // Another song is sung here, with its own singers, words and events. What is left of its stage can go.
    void TakeSong(MapData& own);

    // The object carries a singer who is on the stage already, and is the main one of the place from now on.
    void ChangeCharacterInMap(CharacterType place, Ref<Object>);
    void ChangeMyPlayerInMap(Ref<Object> singer) { ChangeCharacterInMap(CharacterType::Boyfriend, singer); }
    void ChangeOpPlayerInMap(Ref<Object> singer) { ChangeCharacterInMap(CharacterType::Opponent, singer); }
    void ChangeGirlfriendInMap(Ref<Object> singer) { ChangeCharacterInMap(CharacterType::Girlfriend, singer); }

    Signal<> onSingerChanged; // another one is the main one of a place

    // How the player is doing, and what on the stage listens to it; those that are switched off hear nothing.
    float accuracy = 0, healthShare = 0; // in percent; of the most
    std::vector<Ref<GameAccuracyHandler>> listGameAccuracyChangeHandlers;
    std::vector<Ref<GameHealthChangeEventHandler>> listGameHealthChangeHandlers;

protected:
    void Wake() override;
    void Start() override;

private:
    static Characters Singers(const Characters& side, const Ref<Character>& main, const std::string& tag);

    Ref<Character> currentMyPlayer, currentOpPlayer; // who sang the last note
    bool isSwapped = false;                          // the player has the opponent's part

    FIELDS(MapData, Component, musicInst, musicVoice, noteDatas, voiceData, voiceBpmDeltaBefore, voiceBpmDeltaAfter,
           noteMappingData, myPlayer, opPlayer, girlFriendPlayer, myPlayers, opPlayers, girlFriendPlayers,
           textScoreBonusEffect, listStartAnimation, listEndAnimation, listLoseAnimation, listTick, tapArea,
           perfectArea, shortNote, longNote, tapEffect, timeBarCustom, healthBarCustom, backgroundMusicStart,
           backgroundMusicEnd, videoPlayer, animCustomGameOver, introAsset, food, enemyDamage,
           minHPRemainWhenEnemyDamage, hpReduceWhenPressWrong, maxHealth, isAllowChangeCharacter, isShowOpNote,
           isUseGfSection, voiceBpmMaxTime, mapDataConfig, mapDataConfigV2)
    OPERATIONS(ChangeMyPlayerInMap, ChangeOpPlayerInMap, ChangeGirlfriendInMap)
};

}
