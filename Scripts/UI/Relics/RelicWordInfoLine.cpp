#include "UI/Relics/RelicWordInfoLine.h"

#include "Data/Words/WordEntry.h"
#include "Engine/Base/Text.h"
#include "UI/PhoneticTextHelper.h"

std::string RelicWordInfoLine::Bracket(std::string_view text) {
    return Text::IsBlank(text) ? "【-】" : "【" + Text::Trim(text) + "】";
}

std::string RelicWordInfoLine::ComposeHead(const WordEntry* entry) {
    if (!entry) return "【-】【释义未找到】【-】";
    return Bracket(PhoneticTextHelper::ToDisplaySafe(entry->Phonetic)) + Bracket(entry->Definition) +
           Bracket(entry->PartOfSpeechRaw);
}

std::string RelicWordInfoLine::ComposeExample(const WordEntry* entry) {
    if (!entry || Text::IsBlank(entry->PhraseExample)) return "【例句: 暂无】";
    return "【例句: " + Text::Trim(entry->PhraseExample) + "】";
}

std::string RelicWordInfoLine::Compose(const WordEntry* entry) {
    return ComposeHead(entry) + "\n" + ComposeExample(entry);
}

std::string RelicWordInfoLine::ComposePreviewWord(const WordEntry* entry) {
    static const WordEntry s_unknown;
    const WordEntry& word = entry ? *entry : s_unknown;
    return (word.English.empty() ? "?" : word.English) + "  " +
           Bracket(PhoneticTextHelper::ToDisplaySafe(word.Phonetic)) + Bracket(word.PartOfSpeechRaw) + "\n" +
           Bracket(word.Definition) + "  " + ComposeExample(entry);
}
