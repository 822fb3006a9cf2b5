#include "game/catalogue/level_data.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/store/resources.h"
#include "game/catalogue/chart_reader.h"
#include "game/catalogue/level_controller.h"
#include "game/core/debug_log.h"
#include "game/core/download_folders.h"
#include "game/core/game_config.h"
#include "game/core/player_switches.h"
#include <algorithm>

namespace turnsong {

REGISTER(LevelData)

namespace {

struct ChartFile {
    std::string text, name;
};

// Looks for the chart on the stage, then among the downloaded files, then in the game. If there is none, returns the
// tutorial's chart.
ChartFile FindChart(const std::string& chartName, const std::vector<std::shared_ptr<TextAsset>>& noteDatas) {
    const LevelController& session = *LevelController::ins;
    if (!noteDatas.empty()) {
        const int difficulty = std::clamp(int(session.gameDifficultMode), 0, int(noteDatas.size()) - 1);
        if (const auto& chart = noteDatas[difficulty]) return {chart->text, chart->name};
    }
    if (IsPlainName(chartName)) {
        const std::string fetched = Format("{}/{}.json", DownloadFolders::PICTURES, chartName);
        if (auto text = The<Files>().Read(fetched)) return {*text, fetched};
        const bool isCharacterTest = session.gameMode == GameMode::CharacterTest;
        const std::string path = (isCharacterTest ? "LevelCharacterTest/" : "Level/") + chartName;
        if (auto chart = The<Resources>().Find<TextAsset>(path)) return {chart->text, chart->name};
    }
    LogError("Khong tim thay Level {} (no such chart: the lesson's is sung)", chartName);
    if (auto chart = The<Resources>().Find<TextAsset>("Level/tutorial")) return {chart->text, chart->name};
    return {"", chartName};
}

int AverageMidi(const Notes& notes, bool (*isOfSide)(const BoxBaseData&)) {
    std::int64_t sum = 0, count = 0;
    for (const BoxBaseDataPtr& note : notes) {
        if (!isOfSide(*note)) continue;
        sum += note->midi;
        ++count;
    }
    return count ? int(sum / count) : 0;
}

}

bool LevelData::Init(const std::string& chartName, const std::vector<std::shared_ptr<TextAsset>>& noteDatas,
                     std::shared_ptr<NoteMappingData> mapping) {
    DebugLog::Log("Load file name {}", chartName);
    noteMapping = std::move(mapping);
    const ChartFile file = FindChart(chartName, noteDatas);
    return Load(file.text, file.name);
}

bool LevelData::Init(const TextAsset& chart) {
    DebugLog::Log("Load file name {}", chart.name);
    return Load(chart.text, chart.name);
}

bool LevelData::Load(const std::string& text, const std::string& name) {
    Take({});
    try {
        if (text.find("sectionNotes") != text.npos) LoadV2(text);
        else LoadV1(text);
        return true;
    } catch (const ChartError& error) {
        LogError("Wrong format of level data: {}: {}", name, error.what());
        return false;
    }
}

void LevelData::LoadV1(const std::string& text) {
    Take(ReadShortKeyChart(text, GameConfig::DEFAULT_BOX_SPEED));
    ProcessData();
}

void LevelData::LoadV2(const std::string& text) {
    DebugLog::Log("Loading data v2...");
    Take(ReadSectionChart(text, GameConfig::DEFAULT_BOX_SPEED));
    ProcessData();
}

void LevelData::Take(Chart chart) {
    bpm = chart.bpm;
    offsetSpeed = chart.offsetSpeed;
    minLength = chart.minLength;
    numNote = chart.numNote;
    level = std::move(chart.level);
    listBPMChanged = std::move(chart.tempoChanges);
    boxesOriginal = std::move(chart.notes);
    nextNoteIndex = 0;

    if (noteMapping) {
        for (BoxBaseData& note : boxesOriginal) {
            const bool isForOthers =
                note.mustHitSection ? noteMapping->isConvertBfToOpId4_7 : noteMapping->isConvertOpToBfId4_7;
            if (isForOthers && note.note_id >= 4 && note.note_id <= 7) note.mustHitSection = !note.mustHitSection;
        }
    }
    boxes.clear();
    boxes.reserve(boxesOriginal.size());
    for (const BoxBaseData& note : boxesOriginal) boxes.push_back(std::make_shared<BoxBaseData>(note));
}

void LevelData::ProcessData() {
    if (noteMapping) {
        for (std::size_t i = 0; i < boxes.size(); ++i) {
            const BoxBaseData& read = boxesOriginal[i];
            BoxBaseData& note = *boxes[i];
            const auto rule = noteMapping->FindMappingItem(read.note_id, read.note_tag, read.mustHitSection);
            if (!rule || note.isGenerate) continue;
            note.note_id = read.note_id; // start from the original, so that repeated calls don't add up
            note.mustHitSection = read.mustHitSection;
            rule->ApplyTo(note);
        }
    }
    const Ref<LevelController> session = LevelController::ins;
    if (session && session->gameDifficultMode <= DifficultMode::normal && PlayerSwitches::IsCombineNote()) {
        Notes playerNotes;
        for (const BoxBaseDataPtr& note : boxes)
            if (!note->isGenerate && note->mustHitSection != session->isSwapCharacter) playerNotes.push_back(note);
        const auto windowAt = [this](float time) { return 60 / BpmByTime(time) * GameConfig::NUM_BEAT_COMBINE_NOTE; };
        CombineNotes(playerNotes, windowAt, The<Random>());
    }
    SetupNoteMainOrSub();
}

void LevelData::SetupNoteMainOrSub() {
    const Ref<LevelController> session = LevelController::ins;
    if (GameConfig::MULTI_NOTE_HIT_FADE_EFFECT_ENABLE == 0 || !session || session->IsIgnnoreSubCharacterInMap()) return;
    if (PlayerSwitches::MultiNoteHitEffectEnable())
        return ChooseMainNotes(boxes, GameConfig::MIN_TIME_SHOW_MULTI_NOTE_HIT_FADE_EFFECT);
    for (const BoxBaseDataPtr& note : boxes) note->isMainNote = true;
}

void LevelData::CalculateOffsetSortingOrderForEachNote(float speed) {
    const std::vector<int> offsets = SortingOffsets(boxesOriginal, speed, GameConfig::DEFAULT_BOX_SIZE);
    for (std::size_t i = 0; i < offsets.size(); ++i)
        boxesOriginal[i].offsetSortingOrder = boxes[i]->offsetSortingOrder = offsets[i];
}

float LevelData::BpmByTime(float time) const {
    const auto span = std::ranges::lower_bound(listBPMChanged, time, {}, &BPMInfo::endTime);
    if (span == listBPMChanged.end() || span->startTime > time) return float(bpm);
    const float length = span->endTime - span->startTime;
    if (length <= 0) return float(span->toBpm);
    return float(span->fromBpm) + (time - span->startTime) * float(span->toBpm - span->fromBpm) / length;
}

float LevelData::CalculateAvarageTimeBetweenTwoNote() const {
    double sum = 0;
    int count = 0;
    for (std::size_t i = 1; i < boxesOriginal.size(); ++i) {
        if (boxesOriginal[i - 1].note_id == -1 || boxesOriginal[i].note_id == -1) continue;
        sum += boxesOriginal[i].start_time - boxesOriginal[i - 1].start_time;
        ++count;
    }
    return sum > 0 ? float(sum / count) : TimePerBeat();
}

Notes LevelData::GetNextNote(float time) {
    Notes due;
    for (; nextNoteIndex < boxes.size() && boxes[nextNoteIndex]->start_time <= time; ++nextNoteIndex)
        if (!boxes[nextNoteIndex]->isGenerate) due.push_back(boxes[nextNoteIndex]);
    return due;
}

void LevelData::CaculateMidi() {
    averageBfMidi = AverageMidi(boxes, [](const BoxBaseData& note) { return note.mustHitSection; });
    averageOpMidi = AverageMidi(boxes, [](const BoxBaseData& note) { return !note.mustHitSection; });
    for (const BoxBaseDataPtr& note : boxes) note->note_id = note->midi % 4;
}

void LevelData::PrepareVoiceData(const LevelData& song, float beatsBefore, float beatsAfter, bool isSwapped) {
    const auto count = std::ranges::count_if(boxes, [](const BoxBaseDataPtr& note) { return note->mustHitSection; });
    if (count == 0 || count == std::ssize(boxes)) {
        AssignVoices(song.boxes, boxes, beatsBefore * song.TimePerBeat(), beatsAfter * song.TimePerBeat());
    } else {
        for (const BoxBaseDataPtr& note : boxes) {
            note->isBfVoice = note->mustHitSection;
            note->isOpVoice = !note->mustHitSection;
        }
    }
    averageBfMidi = AverageMidi(boxes, [](const BoxBaseData& note) { return note.isBfVoice; });
    averageOpMidi = AverageMidi(boxes, [](const BoxBaseData& note) { return note.isOpVoice; });
    if (isSwapped) std::swap(averageBfMidi, averageOpMidi);
}

}
