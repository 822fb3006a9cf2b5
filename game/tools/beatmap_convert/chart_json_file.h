#pragma once
#include "game/catalogue/note.h"
#include <filesystem>

// Writes an imported chart as JSON: a song with sections, each with its notes. An empty section in front is the
// lead-in. If the chart can't be written, this throws, and an existing file stays as it was.
namespace turnsong::ChartJsonFile {

void Save(const ImportedChart&, const std::filesystem::path& file);
std::string ToText(const ImportedChart&);

}
