#include "game/catalogue/chart_rules.h"
#include <cmath>
#include <gtest/gtest.h>

namespace turnsong {

static BoxBaseDataPtr At(float time, float length = 0, const char* tag = "") {
    return std::make_shared<BoxBaseData>(
        BoxBaseData{.mustHitSection = true, .note_tag = tag, .length = length, .start_time = time});
}

static std::string Show(const Notes& notes, bool BoxBaseData::* flag) {
    std::string text;
    for (const BoxBaseDataPtr& note : notes) text += (*note).*flag ? '1' : '0';
    return text;
}

TEST(CombineNotes, KeepsTwoOfAChord) {
    const auto window = [](float) { return 0.25f; };
    Random random;
    std::set<std::string> ofThree, ofFour;
    for (int i = 0; i < 50; ++i) {
        const Notes three{At(1), At(1.1f), At(1.25f), At(2)};
        CombineNotes(three, window, random);
        ofThree.insert(Show(three, &BoxBaseData::isSkip));
        EXPECT_EQ(Show(three, &BoxBaseData::isCombineNote), "1110");
        const Notes four{At(1), At(1), At(1), At(1)};
        CombineNotes(four, window, random);
        ofFour.insert(Show(four, &BoxBaseData::isSkip));
    }
    EXPECT_EQ(ofThree, (std::set<std::string>{"0100", "1000"}));
    EXPECT_EQ(ofFour, (std::set<std::string>{"0101", "0110", "1001", "1010"}));

    const Notes others{At(1), At(1), At(1, 0, "boss"), At(1, 0, "boss")};
    CombineNotes(others, window, random);
    EXPECT_EQ(Show(others, &BoxBaseData::isSkip), "0000") << "two notes of a tag are no chord";
}

TEST(ChooseMainNotes, KeepsTheLongestOfSimultaneousNotes) {
    const Notes notes{At(1, 0.5f), At(1, 2), At(1.05f, 0.1f), At(1, 0, "boss"), At(3, 1), At(3, 1)};
    notes[3]->mustHitSection = false;
    ChooseMainNotes(notes, 0.076f);
    EXPECT_EQ(Show(notes, &BoxBaseData::isMainNote), "010110");
}

// A simple reference implementation that compares every note with every other.
static std::string MainNotesOneByOne(const Notes& notes, float window) {
    std::vector<bool> isMain(notes.size(), true);
    for (std::size_t i = 0; i < notes.size(); ++i) {
        if (!isMain[i]) continue;
        std::vector<std::size_t> together;
        for (std::size_t k = 0; k < notes.size(); ++k)
            if (!notes[k]->isSkip && std::abs(notes[k]->start_time - notes[i]->start_time) <= window)
                together.push_back(k);
        const auto endsLater = [&](std::size_t a, std::size_t b) { return notes[a]->end_time() < notes[b]->end_time(); };
        const auto longest = std::ranges::max_element(together, endsLater);
        for (std::size_t k : together) isMain[k] = k == *longest;
    }
    std::string text;
    for (bool is : isMain) text += is ? '1' : '0';
    return text;
}

TEST(ChooseMainNotes, GivesTheSameResultAsTheReferenceImplementation) {
    Random random;
    for (int round = 0; round < 300; ++round) {
        Notes notes;
        for (int time = 0; notes.size() < 30; time += random.Range(0, 4)) {
            notes.push_back(At(float(time), float(random.Range(0, 6))));
            notes.back()->isSkip = random.Range(0, 4) == 0;
        }
        ChooseMainNotes(notes, 3);
        EXPECT_EQ(Show(notes, &BoxBaseData::isMainNote), MainNotesOneByOne(notes, 3));
    }
}

TEST(SortingOffsets, PutEarlierNotesOnTopIfTheyOverlap) {
    const auto offsets = [](std::vector<float> times) {
        std::vector<BoxBaseData> notes;
        for (float time : times) notes.push_back({.note_id = 1, .start_time = time});
        notes.push_back({.note_id = -1, .start_time = times.back()});
        notes.push_back({.note_id = 2, .start_time = times.back()});
        return SortingOffsets(notes, 6.25f, 1.6f);
    };
    EXPECT_EQ(offsets({1, 1.2f, 1.4f}), (std::vector{2, 1, 0, 0, 0}));
    EXPECT_EQ(offsets({1, 1.3f, 1.6f}), (std::vector{0, 0, 0, 0, 0}));
}

TEST(AssignVoices, GivesVoiceNotesToTheSingerOfTheSongNotesAroundThem) {
    const Notes song{At(1), At(2), At(2.5f), At(5)};
    song[1]->mustHitSection = false;
    const Notes voices{At(0.5f), At(0.9f), At(1.2f), At(1.85f), At(2.2f), At(2.4f), At(3), At(5.25f)};
    AssignVoices(song, voices, 0.2f, 0.45f);
    EXPECT_EQ(Show(voices, &BoxBaseData::isBfVoice), "11100111");
    EXPECT_EQ(Show(voices, &BoxBaseData::isOpVoice), "00011110")
        << "both sides can claim a tone, and an unclaimed one goes to those who sang last";
}

}
