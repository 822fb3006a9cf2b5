#include "engine/base/text.h"
#include "workshop/art/drawing.h"
#include "workshop/art/files.h"
#include <algorithm>
#include <charconv>
#include <sstream>
#include <stdexcept>

namespace art {

namespace {

namespace fs = std::filesystem;
using Words = std::vector<std::string>;

Words Split(const std::string& line) {
    std::istringstream stream(line.substr(0, line.find('#')));
    Words words;
    for (std::string word; stream >> word;) words.push_back(word);
    return words;
}

[[noreturn]] void Fail(const std::string& what) { throw std::runtime_error(what); }

float Number(std::string_view text) {
    float number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) Fail("\"" + std::string(text) + "\" is no number");
    return number;
}

// Reads "120,40", or "120" for two equal numbers.
Point Pair(std::string_view text) {
    const std::size_t comma = text.find(',');
    if (comma == text.npos) return {Number(text), Number(text)};
    return {Number(text.substr(0, comma)), Number(text.substr(comma + 1))};
}

Knot ReadKnot(std::string_view text) {
    const bool isCorner = text.ends_with('!');
    if (isCorner) text.remove_suffix(1);
    return {Pair(text), isCorner};
}

class Reader {
public:
    Reader(std::string file, const Palette& palette) : file(std::move(file)), palette(palette) {}

    std::vector<Drawing> Read(const std::string& text) {
        ReadLines(text, file);
        for (Drawing& drawing : drawings) {
            if (drawing.poses.empty()) drawing.poses.emplace_back();
        }
        return std::move(drawings);
    }

private:
    // The line "from FILE" includes that file.
    void ReadLines(const std::string& text, const fs::path& path) {
        open.push_back(path);
        std::istringstream lines(text);
        int number = 0;
        for (std::string line; std::getline(lines, line);) {
            ++number;
            try {
                if (line.starts_with("from ")) ReadOther((path.parent_path() / line.substr(5)).lexically_normal());
                else ReadLine(Split(line));
            } catch (const std::exception& error) {
                Fail(path.string() + ":" + std::to_string(number) + ": " + error.what());
            }
        }
        open.pop_back();
    }

    void ReadOther(const fs::path& path) {
        if (!fs::exists(path)) Fail("there is no file " + path.string());
        if (std::ranges::count(open, path)) Fail(path.string() + " can't take over its own lines");
        ReadLines(ReadText(path), path);
    }

    std::string Take() {
        if (at == words.size()) Fail("the line ends too early");
        return words[at++];
    }
    bool Takes(std::string_view word) {
        if (at == words.size() || words[at] != word) return false;
        ++at;
        return true;
    }
    bool IsAtEnd() const { return at == words.size(); }

    void ReadLine(Words given) {
        words.clear();
        for (std::string& word : given) {
            if (!word.starts_with('$')) words.push_back(std::move(word));
            else if (const auto known = names.find(word.substr(1)); known == names.end())
                Fail("nothing is called " + word);
            else words.insert(words.end(), known->second.begin(), known->second.end());
        }
        at = 0;
        if (IsAtEnd()) return;
        if (Takes("let")) {
            const std::string name = Take();
            names[name] = {words.begin() + 2, words.end()};
            return;
        }
        if (Takes("weight")) line = Number(Take());
        else if (Takes("scale")) {
            scale = Number(Take());
            if (scale <= 0) Fail("nothing can be seen at that scale");
        } else if (Takes("bones")) hasBones = true;
        else if (Takes("letter")) {
            Letter& letter = letters[Take()[0]];
            letter.width = Number(Take());
            letter.isArea = Takes("area");
            letter.curve = TakeKnots();
        } else if (Takes("picture")) BeginDrawing(false);
        else if (Takes("crop")) BeginDrawing(true);
        else if (drawings.empty()) Fail("a picture must begin first");
        else if (Takes("part")) BeginPart(false);
        else if (Takes("stamp")) BeginPart(true);
        else if (Takes("as")) drawings.back().parts.back().looks.push_back({Take(), {}});
        else if (Takes("pose")) BeginPose(false);
        else if (Takes("sketch")) BeginPose(true);
        else if (!drawings.back().poses.empty()) ReadChange();
        else if (Takes("copy")) CopyPart();
        else ReadShape();
        if (!IsAtEnd()) Fail("\"" + words[at] + "\" is not understood here");
    }

    void BeginDrawing(bool isCrop) {
        Drawing drawing;
        drawing.isCrop = isCrop;
        drawing.hasBones = hasBones;
        if (words.size() == 3) drawing.name = Take();
        drawing.size = Pair(Take());
        drawing.scale = scale;
        drawing.line = line;
        drawing.parts.emplace_back().looks.emplace_back();
        drawings.push_back(std::move(drawing));
    }

    void BeginPart(bool isStamp) {
        Part part;
        part.isStamp = isStamp;
        part.name = Take();
        part.looks.emplace_back();
        if (const bool isStiff = Takes("on"), isHung = Takes("under"); isStiff || isHung || Takes("in")) {
            part.attachment = isStiff  ? engine::Attachment::Rigid
                              : isHung ? engine::Attachment::Upright
                                       : engine::Attachment::Flexible;
            part.parent = Take();
            if (!drawings.back().Find(part.parent)) Fail("there is no part " + part.parent + " before it");
        }
        if (Takes("at")) part.pivot = Pair(Take());
        drawings.back().parts.push_back(std::move(part));
    }

    // Adds the shapes of another part, moved and scaled.
    void CopyPart() {
        const std::string name = Take();
        const Part* part = drawings.back().Find(name);
        if (!part || part == &drawings.back().parts.back()) Fail("there is no part " + name + " before this one");
        const Point place = Pair(Take()), size = IsAtEnd() ? Point{1, 1} : Pair(Take());
        for (Shape shape : part->looks[0].shapes) {
            MoveAll(shape.curve, [&](Point p) {
                p = p - part->pivot;
                return place + Point{p.x * size.x, p.y * size.y};
            });
            drawings.back().parts.back().looks.back().shapes.push_back(std::move(shape));
        }
    }

    void BeginPose(bool isSketch) {
        Pose pose;
        const std::string name = Take();
        if (Takes("from")) pose = TakePose();
        if (Takes("towards")) {
            const Pose& other = TakePose();
            pose = Between(pose, other, Number(Take()));
        }
        pose.name = name;
        pose.isSketch = isSketch;
        drawings.back().poses.push_back(std::move(pose));
    }

    const Pose& TakePose() {
        const std::string name = Take();
        const auto& poses = drawings.back().poses;
        const auto found = std::ranges::find(poses, name, &Pose::name);
        if (found == poses.end()) Fail("there is no pose " + name + " before it");
        return *found;
    }

    void ReadChange() {
        if (Takes("view")) {
            Pose& pose = drawings.back().poses.back();
            pose.viewFrom = Pair(Take());
            pose.viewSize = Pair(Take());
            if (!IsAtEnd()) pose.line = Number(Take());
            return;
        }
        const std::string name = Take();
        const Part* part = drawings.back().Find(name);
        if (!part) Fail("there is no part " + name);
        Change& change = drawings.back().poses.back().changes[name];
        while (!IsAtEnd()) {
            if (Takes("move")) change.move = Pair(Take());
            else if (Takes("size")) change.size = Pair(Take());
            else if (Takes("turn")) change.turn = Number(Take());
            else if (Takes("bend")) change.bend = Number(Take());
            else if (Takes("hide")) change.isHidden = true;
            else if (Takes("show")) change.isHidden = false;
            else if (Takes("as")) {
                change.look = Take();
                if (std::ranges::find(part->looks, change.look, &Part::Look::name) == part->looks.end())
                    Fail(name + " has no look " + change.look);
            } else if (Takes("reach")) {
                change.limbPoints.clear();
                while (!IsAtEnd() && words[at].find(',') != std::string::npos)
                    change.limbPoints.push_back(Pair(Take()));
            } else Fail("\"" + words[at] + "\" is nothing that a part can do");
        }
    }

    void ReadShape() {
        Shape shape;
        shape.colour = TakeColour();
        for (;;) {
            if (Takes("flat")) shape.isFlat = true;
            else if (Takes("bare")) shape.isBare = true;
            else if (Takes("glow")) shape.isGlow = shape.isBare = true;
            else if (Takes("to")) shape.fadesTo = TakeColour();
            else if (Takes("clear")) shape.opacity = Number(Take());
            else if (Takes("rim")) {
                shape.rim = TakeColour();
                shape.rimWidth = Number(Take());
            } else if (Takes("wide")) shape.width = Number(Take());
            else break;
        }
        std::vector<Shape> shapes;
        if (Takes("word")) shapes = Write(shape);
        else {
            ReadCurve(shape);
            shapes.push_back(std::move(shape));
        }
        while (Takes("*")) { // "* 4 60,0": four such shapes, each 60 pixels further right
            const int times = int(Number(Take()));
            const Point step = Pair(Take());
            const std::size_t count = shapes.size();
            for (int i = 1; i < times; ++i) {
                for (std::size_t s = 0; s < count; ++s) {
                    Shape copy = shapes[s];
                    MoveAll(copy.curve, [&](Point p) { return p + step * float(i); });
                    shapes.push_back(std::move(copy));
                }
            }
        }
        auto& all = drawings.back().parts.back().looks.back().shapes;
        std::ranges::move(shapes, std::back_inserter(all));
    }

    // Reads a word and draws its letters. Every other letter stands a little lower and is tilted the other way.
    std::vector<Shape> Write(Shape stroke) {
        const Point middle = Pair(Take());
        const float scale = Number(Take()) / 100; // letters are drawn 100 high
        const std::string text = Take();
        float width = 0;
        for (const char c : text) width += LetterOf(c).width * scale;
        std::vector<Shape> shapes;
        float x = middle.x - width / 2;
        for (std::size_t i = 0; i < text.size(); ++i) {
            const Letter& letter = LetterOf(text[i]);
            const float way = text.size() == 1 ? 0 : i % 2 ? 1 : -1;
            stroke.kind = letter.isArea ? Kind::Area : Kind::Line;
            stroke.curve = letter.curve;
            const Point place{x + letter.width * scale / 2, middle.y + 4 * way * scale};
            MoveAll(stroke.curve,
                    [&](Point p) { return place + Turned((p - Point{letter.width / 2, 50}) * scale, 4 * way); });
            shapes.push_back(stroke);
            x += letter.width * scale;
        }
        return shapes;
    }

    struct Letter {
        float width = 0;
        bool isArea = false; // `curve` is the outline of a filled letter, not its strokes
        Curve curve;
    };
    const Letter& LetterOf(char c) const {
        const auto found = letters.find(c);
        if (found == letters.end()) Fail(std::string("there is no letter ") + c);
        return found->second;
    }

    void ReadCurve(Shape& shape) {
        if (Takes("ring")) shape.kind = Kind::Ring;
        if (Takes("oval")) {
            const Point middle = Pair(Take()), radius = Pair(Take());
            shape.curve = Oval(middle, radius, HasNumber() ? Number(Take()) : 0);
        } else if (Takes("box")) {
            const Point from = Pair(Take()), size = Pair(Take());
            shape.curve = Box(from, size, HasNumber() ? Number(Take()) : 0);
        } else if (Takes("mirror")) {
            const float axis = Number(Take());
            shape.curve = Mirrored(TakeKnots(), axis);
        } else if (Takes("line")) {
            shape.kind = Kind::Line;
            shape.curve = TakeKnots();
        } else if (const bool isSleeve = Takes("sleeve"); isSleeve || Takes("limb")) {
            shape.kind = Kind::Limb;
            shape.isCut = isSleeve;
            const Point widths = Pair(Take());
            shape.from = widths.x;
            shape.to = widths.y;
            shape.curve = TakeKnots();
        } else {
            const bool isAngular = Takes("poly");
            shape.curve = TakeKnots();
            if (isAngular)
                for (Knot& knot : shape.curve) knot.isCorner = true;
        }
        if (shape.curve.size() < 2) Fail("a shape needs more places");
    }

    bool HasNumber() const { return !IsAtEnd() && words[at] != "*"; }

    Curve TakeKnots() {
        Curve curve;
        while (HasNumber()) {
            const bool isBegin = Takes("/");
            curve.push_back(ReadKnot(Take()));
            curve.back().isBegin = isBegin;
        }
        return curve;
    }

    std::string TakeColour() {
        const std::string colour = Take();
        if (!palette.contains(colour)) Fail("there is no colour " + colour);
        return colour;
    }

    const std::string file;
    const Palette& palette;
    std::vector<fs::path> open; // the files being read; each one includes the next
    std::vector<Drawing> drawings;
    std::map<std::string, Words> names;
    std::map<char, Letter> letters;
    float scale = 1, line = 6;
    bool hasBones = false;
    Words words;
    std::size_t at = 0;
};

}

Palette ReadPalette(const std::string& text, const std::string& file) {
    Palette palette;
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        if (line.starts_with("#")) continue;
        std::istringstream stream(line);
        std::string name, light, shade;
        if (!(stream >> name)) continue;
        if (!(stream >> light >> shade) || !engine::ReadColor(light) || !engine::ReadColor(shade))
            throw std::runtime_error(file + ": " + name + " needs a light and a shade like #ffd04b");
        palette[name] = {light, shade};
    }
    if (!palette.contains("ink")) throw std::runtime_error(file + ": there is no ink for lines");
    return palette;
}

std::vector<Drawing> ReadDrawings(const std::string& text, const std::string& file, const Palette& palette) {
    return Reader(file, palette).Read(text);
}

}
