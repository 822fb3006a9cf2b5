#pragma once
#include "game/catalogue/note.h"
#include <filesystem>

// Writes an imported chart in the section format, after an empty section that leads in. A chart that can't be
// written throws, and what stood in the file stays.
namespace turnsong::ChartJsonFile {

void Save(const ImportedChart&, const std::filesystem::path& file);
std::string ToText(const ImportedChart&);

}
