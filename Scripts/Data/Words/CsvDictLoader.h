// Reads a vocabulary book from its CSV file.
#pragma once

#include <string>
#include <string_view>
#include <vector>

struct WordEntry;

namespace CsvDictLoader {

inline constexpr std::string_view ColumnEnglish = "英文单词";  // the only one that must be there
inline constexpr std::string_view ColumnDefinition = "汉语释义";
inline constexpr std::string_view ColumnPhonetic = "音标";
inline constexpr std::string_view ColumnPartOfSpeech = "词性";
inline constexpr std::string_view ColumnPhrase = "短语示例";

// In file order. When the installed book has no words, the shipped one is read and installed anew. A missing or unusable
// file gives no words and says so in the log.
std::vector<WordEntry> LoadVocabCsv(int vocabId, const std::string& csvFileName);
std::vector<WordEntry> ReadBook(int vocabId, const std::string& path);  // this file alone; from any thread

// Quotation marks only protect commas: they vanish, doubled ones too.
std::vector<std::string> ParseCsvLine(std::string_view line);
int IndexOf(const std::vector<std::string>& header, std::string_view name);  // −1 when absent

}  // namespace CsvDictLoader
