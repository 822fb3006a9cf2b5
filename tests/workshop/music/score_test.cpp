#include "workshop/music/score.h"

#include <gmock/gmock.h>

namespace music {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// The notes of a part as "beat+length:pitch".
std::vector<std::string> Notes(const std::string& score, const std::string& part) {
    std::vector<std::string> notes;
    const Piece piece = ReadScore(score, "test").at(0);
    for (const Note& note : piece.Find(part)->notes) {
        std::ostringstream text;
        text << note.start << "+" << note.length << ":" << note.pitch;
        notes.push_back(text.str());
    }
    return notes;
}

TEST(Score, TheWordsOfABarShareItsTimeEvenly) {
    const std::string score = "song x\nkey D major\nplayer | f . [a, a'] - | - . | % | c= |\n";
    EXPECT_THAT(Notes(score, "player"), ElementsAre("0+1:66", "2+0.5:57", "2.5+3.5:81", "12+4:60"));
}

TEST(Score, AccompanimentFollowsTheChordsAndRepeats) {
    const std::string score = "song x\nmeter 2\n"
                              "section a\nchords | C | G7/B |\nupright | 1 8 |\norgan | . x |\nplayer | e . |\n"
                              "section b like a\nchords | Am |\norder a b";
    EXPECT_THAT(Notes(score, "upright"), ElementsAre("0+1:36", "1+1:48", "2+1:35", "3+1:55", "4+1:33", "5+1:45"));
    EXPECT_THAT(Notes(score, "organ"), ElementsAre("1+1:60", "1+1:64", "1+1:67",           // c e g
                                                   "3+1:67", "3+1:59", "3+1:62", "3+1:65", // g b d f
                                                   "5+1:57", "5+1:60", "5+1:64"));         // a c e
    EXPECT_THAT(Notes(score, "player"), ElementsAre("0+1:64", "4+1:64"));
}

TEST(Score, SyllablesBelongToTheTonesOfTheRowAbove) {
    const Piece song = ReadScore("song x\nplayer | c . d e |\nplayer | f g |\nwords la da\n", "test").at(0);
    std::vector<std::string> words;
    for (const Note& note : song.Find("player")->notes) words.push_back(note.word);
    EXPECT_THAT(words, ElementsAre("", "", "", "la", "da"));
}

TEST(Score, SwingDelaysTheSecondHalfOfABeat) {
    const Piece song = ReadScore("song x\ntempo 60\nswing 0.6\nplayer | c |\n", "test").at(0);
    EXPECT_DOUBLE_EQ(song.Seconds(3), 3);
    EXPECT_DOUBLE_EQ(song.Seconds(3.5), 3.6);
    EXPECT_DOUBLE_EQ(song.Seconds(3.75), 3.8);
}

TEST(Score, MistakesAreReportedWithTheirLine) {
    const std::pair<const char*, const char*> cases[] = {
        {"title Nothing", "test:1: a score begins"},
        {"song ../x", "test:1: an id has"},
        {"song x\nplayer | c [d e |", "test:2: a bracket"},
        {"song x\nplayer | c d] e |", "test:2: a bracket"},
        {"song x\nplayer | c |\nwords bram", "test:3: nobody here can sing"},
        {"song x\ngroove sway\ntump x...", "test:3: there is no drum called tump"},
        {"song x\nplayer | c |\nplayer | h |\nplayer | d |\n\n", "test:3: a tone is named"},
        {"song x\ndrums | boom |\nplayer | d |\nsong y", "test:2: there is no groove called boom"},
        {"song x\nchords | H |\norgan | x |", "test:2: a chord begins"},
        {"song x\ntitle Nothing", "there is nothing to play in x"},
        {"song x\nswing 57", "test:2: nobody can play that"},
        {"song x\nkazoo | c |", "test:2: there is no instrument called kazoo"},
        {"song x\norgan | |", "test:2: there is nothing between"},
        {"song x\ntempo fast", "test:2: a number is missing"},
        {"song x\nsection a\nplayer | c |\norder a b", "test:4: there is no section called b"},
        {"song x\norgan | x |", "need a line of chords"},
    };
    for (const auto& [score, message] : cases) {
        try {
            ReadScore(score, "test");
            ADD_FAILURE() << score;
        } catch (const std::runtime_error& error) {
            EXPECT_THAT(error.what(), HasSubstr(message));
        }
    }
}

} // namespace
} // namespace music
