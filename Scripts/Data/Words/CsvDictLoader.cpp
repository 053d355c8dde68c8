/*
 * Turns each line of a book into a word by looking up its columns in the header, so their order in
 * the file is free. LoadVocabCsv tries the installed copy first and the shipped one when that
 * yields no words. The position of a line decides the word's id, which saved records refer to, so
 * skipped lines must keep their numbers.
 */
#include "Data/Words/CsvDictLoader.h"

#include "Data/Words/DictRuntimeBootstrap.h"
#include "Data/Words/WordEntry.h"
#include "Data/Words/WordIdentity.h"
#include "Engine/Base/Files.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/Text.h"

namespace {

using Cells = std::vector<std::string>;

// Empty for a missing column or a row that is too short.
std::string CellAt(const Cells& cells, int column) {
    return column >= 0 && column < static_cast<int>(cells.size()) ? Text::Trim(cells[static_cast<size_t>(column)]) : "";
}

}  // namespace

std::vector<std::string> CsvDictLoader::ParseCsvLine(std::string_view line) {
    // Starts with one cell, so an empty line gives one empty cell and a final comma adds an empty
    // last one.
    Cells cells(1);
    bool quoted = false;
    for (const char character : line) {
        if (character == '"') {
            // The line a,"b,c" gives the two cells a and b,c. An open quotation ends with the
            // line, as each line is parsed alone.
            quoted = !quoted;
        } else if (character == ',' && !quoted) {
            cells.emplace_back();
        } else {
            cells.back().push_back(character);
        }
    }
    return cells;
}

int CsvDictLoader::IndexOf(const std::vector<std::string>& header, std::string_view name) {
    for (size_t i = 0; i < header.size(); ++i) {
        // When a name occurs twice, the first column wins.
        if (Text::EqualsIgnoringCase(Text::Trim(header[i]), name)) return static_cast<int>(i);
    }
    return -1;
}

std::vector<WordEntry> CsvDictLoader::ReadBook(int vocabId, const std::string& path) {
    const auto lines = Files::ReadLines(path);
    if (!lines) {
        Log::Warning("[CsvDictLoader] File not found: {}", path);
        return {};
    }
    // A header alone holds no words.
    if (lines->size() <= 1) return {};

    const Cells header = ParseCsvLine(lines->front());
    const int english = IndexOf(header, ColumnEnglish);
    const int definition = IndexOf(header, ColumnDefinition);
    const int phonetic = IndexOf(header, ColumnPhonetic);
    const int partOfSpeech = IndexOf(header, ColumnPartOfSpeech);
    const int phrase = IndexOf(header, ColumnPhrase);
    // Other columns may be missing: their index of -1 makes CellAt return empty text.
    if (english < 0) {
        Log::Error("[CsvDictLoader] Missing column: {}", ColumnEnglish);
        return {};
    }

    std::vector<WordEntry> words;
    words.reserve(lines->size() - 1);
    for (size_t row = 1; row < lines->size(); ++row) {
        const Cells cells = ParseCsvLine((*lines)[row]);
        WordEntry word;
        word.English = CellAt(cells, english);
        if (word.English.empty()) continue;  // the next word's id counts this row all the same
        word.Identity = WordIdentity::Normalize(word.English);
        word.WordId = static_cast<int>(row) - 1;
        word.VocabId = vocabId;
        word.Definition = CellAt(cells, definition);
        word.Phonetic = CellAt(cells, phonetic);
        word.PartOfSpeechRaw = CellAt(cells, partOfSpeech);
        word.PhraseExample = CellAt(cells, phrase);
        word.PartOfSpeechList = PartOfSpeechParser::Parse(word.PartOfSpeechRaw);
        words.push_back(std::move(word));
    }
    return words;
}

std::vector<WordEntry> CsvDictLoader::LoadVocabCsv(int vocabId, const std::string& csvFileName) {
    std::vector<WordEntry> words =
        ReadBook(vocabId, Files::Join(DictRuntimeBootstrap::ResolvedDictRoot(), csvFileName));
    if (!words.empty()) return words;
    words = ReadBook(vocabId, Files::Join(Folders::StreamingAssets(), "dict/" + csvFileName));
    // Only a shipped file that yielded words replaces the installed one. The words are already
    // read, so a failed copy doesn't affect this call.
    if (!words.empty()) DictRuntimeBootstrap::InstallBook(csvFileName);
    return words;
}
