#include "engine/store/files.h"
#include "workshop/art/drawing.h"
#include "workshop/art/files.h"
#include <gtest/gtest.h>

namespace art {
namespace {

const Palette PALETTE{{"ink", {"#000000", "#000000"}}, {"red", {"#ff0000", "#880000"}}};

const std::string ARM = R"(
picture 200,200
part body at 100,100
    red bare box 80,20 40,80
part arm in body at 100,50
    red bare limb 10,10 100,50 150,50
part hand on arm at 150,50
    ink bare poly 150,40 160,50 150,60
part lamp under hand at 150,50
    ink bare poly 150,60 155,70 145,70
)";

// The point at which the last shape of the last pose begins, as in the SVG.
std::string LastPlace(const std::string& text) {
    const Drawing drawing = ReadDrawings(text, "test", PALETTE).at(0);
    const std::string svg = DrawPose(drawing, drawing.poses.back(), PALETTE).svg;
    const std::size_t begin = svg.rfind("d=\"M") + 4;
    return svg.substr(begin, svg.find('C', begin) - begin);
}

struct PoseCase {
    std::string pose, lamp;
};

TEST(Drawing, PartsFollowTheirParentsAndHangingOnesStayUpright) {
    const PoseCase cases[] = {
        {"", "150.0 60.0"},
        {"body move 10,-5", "160.0 55.0"},
        {"body size 1,0.5", "150.0 85.0"},
        {"body turn 90", "150.0 160.0"},
        {"arm reach 100,100", "100.0 110.0"},
        {"arm reach 100,100\n body move 0,-20", "100.0 90.0"},
        {"lamp turn 90", "140.0 50.0"},
    };
    for (const PoseCase& one : cases) {
        SCOPED_TRACE(one.pose);
        EXPECT_EQ(LastPlace(ARM + "pose test\n" + one.pose), one.lamp);
    }
}

TEST(Drawing, APartOnALimbTurnsWithIt) {
    EXPECT_EQ(LastPlace(ARM + "pose test\n arm reach 100,100\n lamp hide"), "110.0 100.0");
}

TEST(Drawing, PosesCanBeDerivedFromOthers) {
    const std::string poses = "sketch low\n lamp move 0,20\n pose high\n lamp move 0,-20\n";
    EXPECT_EQ(LastPlace(ARM + poses + "pose test from low"), "150.0 80.0");
    EXPECT_EQ(LastPlace(ARM + poses + "pose test from low towards high 0.25"), "150.0 70.0");
    EXPECT_EQ(LastPlace(ARM + poses + "pose test from low\n view 100,50 50,50"), "50.0 30.0");
}

TEST(Drawing, LettersAreStrokesOrFilledAreas) {
    for (const std::string kind : {"", "area "}) {
        const std::string text =
            "letter A 10 " + kind + "0,0! 10,0! 5,9!\npicture 99,99\n red flat bare word 50,50 100 A";
        const Drawing drawing = ReadDrawings(text, "test", PALETTE).at(0);
        const std::string svg = DrawPose(drawing, drawing.poses[0], PALETTE).svg;
        EXPECT_EQ(svg.find("fill=\"#ff0000\"") != svg.npos, !kind.empty());
        EXPECT_EQ(svg.find("stroke=\"#ff0000\"") != svg.npos, kind.empty());
    }
}

TEST(Drawing, ComplainsWhenAPictureIsCutOffButNotWhenItIsACrop) {
    for (const std::string kind : {"picture", "crop"}) {
        const Drawing drawing = ReadDrawings(kind + " 50,50\n red box 10,10 38,20", "test", PALETTE).at(0);
        EXPECT_EQ(DrawPose(drawing, drawing.poses[0], PALETTE).complaint.empty(), kind == "crop");
    }
}

TEST(Drawing, ErrorsBeginWithTheirPlace) {
    const std::string wrong[] = {
        "blue 1,1 2,2",       "red 1,1",          "red 1,x 2,2",          "part a in b",
        "copy b 1,1",         "red $moon",        "pose a\n nose turn 3", "pose a\n body as thin",
        "pose a from nobody", "red word 1,1 9 A", "pose a\n body spin 3"};
    for (const std::string& line : wrong) {
        SCOPED_TRACE(line);
        try {
            ReadDrawings("picture 9,9\npart body\n" + line, "nose.draw", PALETTE);
            ADD_FAILURE() << "is read";
        } catch (const std::runtime_error& error) {
            EXPECT_EQ(std::string(error.what()).rfind("nose.draw:", 0), 0) << error.what();
        }
    }
}

TEST(Palette, HasTwoColoursForEachName) {
    EXPECT_EQ(ReadPalette("ink #2a1a3e #000000", "palette").at("ink").light, "#2a1a3e");
    for (const char* wrong : {"ink #2a1a3e", "ink 2a1a3e #000000", "ink #2a1a3e black", "red #ff0000 #880000"})
        EXPECT_THROW(ReadPalette(wrong, "palette"), std::runtime_error) << wrong;
}

TEST(Drawing, LineNumbersInErrorsIgnoreIncludedFiles) {
    const engine::TemporaryFolder folder;
    const std::string file = folder / "face.draw";
    Write(folder / "nose.pattern", "let nose oval 5,5 2\nlet chin 1,1\n");
    EXPECT_EQ(ReadDrawings("from nose.pattern\npicture 9,9\nred $nose", file, PALETTE).size(), 1u);
    try {
        ReadDrawings("from nose.pattern\npicture 9,9\nred $ear", file, PALETTE);
        ADD_FAILURE() << "is read";
    } catch (const std::runtime_error& error) {
        EXPECT_EQ(error.what(), file + ":3: nothing is called $ear");
    }
}

TEST(Drawing, RefusesFilesThatIncludeThemselves) {
    const engine::TemporaryFolder folder;
    const std::string file = folder / "face.draw";
    Write(folder / "nose.pattern", "let nose oval 5,5 2\nfrom ./face.draw\n");
    for (const std::string other : {"face.draw", "nose.pattern"}) {
        Write(file, "from " + other);
        EXPECT_THROW(ReadDrawings("from " + other, file, PALETTE), std::runtime_error) << other;
    }
}

}
}
