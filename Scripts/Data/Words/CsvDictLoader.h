// Reads a vocabulary book from its CSV file.
#pragma once

#include <string>
#include <string_view>
#include <vector>

struct WordEntry;

namespace CsvDictLoader {

inline constexpr std::string_view ColumnEnglish = "英文单词";  // the only column that a book must have
inline constexpr std::string_view ColumnDefinition = "汉语释义";
inline constexpr std::string_view ColumnPhonetic = "音标";
inline constexpr std::string_view ColumnPartOfSpeech = "词性";
inline constexpr std::string_view ColumnPhrase = "短语示例";

// The book's words in file order. When the installed file has none, the shipped file is installed again and read.
// Without any usable file the result is empty, and the log says so.
std::vector<WordEntry> LoadVocabCsv(int vocabId, const std::string& csvFileName);
std::vector<WordEntry> ReadBook(int vocabId, const std::string& path);  // this file alone; from any thread

// Quotation marks keep commas in a field. They are left out, doubled ones as well.
std::vector<std::string> ParseCsvLine(std::string_view line);
int IndexOf(const std::vector<std::string>& header, std::string_view name);  // −1 when absent

}  // namespace CsvDictLoader
