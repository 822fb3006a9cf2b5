#include "game/catalogue/event_data_reader.h"
#include "engine/base/text.h"
#include "game/catalogue/song_json.h"

namespace turnsong::EventDataReader {
using namespace SongJson;

static std::string ReadText(const Json& value) {
    if (value.is_string()) return value.get<std::string>();
    if (value.is_number()) return ShowNumber(value.get<double>());
    if (value.is_boolean()) return value.get<bool>() ? "True" : "False";
    return "";
}

static const Json& SongIn(const Json& file) {
    ExpectObject(file, "the file");
    const Json& song = Find(file, "song");
    if (!song.is_null()) ExpectObject(song, "the song");
    return song;
}

void ReadSections(std::string_view text, bool isTaggedLikeGroups, std::vector<NoteEventData>& events) {
    const Json file = Parse(text);
    for (const Json& section : ListIn(Find(SongIn(file), "notes"), "the sections")) {
        ExpectObject(section, "a section");
        const bool isPlayers = ReadBool(Find(section, "mustHitSection"));
        for (const Json& entry : ListIn(Find(section, "sectionNotes"), "a section's notes")) {
            const Json::array_t& values = ListIn(entry, "a note");
            const auto at = [&](std::size_t i) { return ReadText(At(values, i)); };
            const std::string tag = isTaggedLikeGroups ? at(2) + "-" + at(3) + "-" + at(4) : Replace(at(2), "\"", "");
            events.emplace_back(ReadInt(At(values, 1)), tag, at(2), at(3), at(4), at(5), isPlayers,
                                ReadSeconds(At(values, 0), 1000));
        }
    }
}

void ReadGroups(std::string_view text, std::vector<NoteEventData>& events) {
    const Json file = Parse(text);
    for (const Json& entry : ListIn(Find(SongIn(file), "events"), "the groups of events")) {
        const Json::array_t& group = ListIn(entry, "a group of events");
        for (const Json& event : ListIn(At(group, 1), "the events of a group")) {
            const Json::array_t& values = ListIn(event, "an event");
            const auto at = [&](std::size_t i) { return ReadText(At(values, i)); };
            events.emplace_back(-1, at(0) + "-" + at(1) + "-" + at(2), at(0), at(1), at(2), at(3), true,
                                ReadSeconds(At(group, 0), 1000));
        }
    }
}

}
