/*
 * Builds the bracketed dictionary texts for a relic's word, first as plain strings, then with rich
 * text tags. Bracket turns blank fields into a dash, the Compose functions join brackets, and
 * Unbroken and Headword escape their input before they add tags. Pass plain text to those two:
 * tags already in it would be escaped as well.
 */
#include "UI/Relics/RelicWordInfoLine.h"

#include <fmt/format.h>

#include "Data/Words/WordEntry.h"
#include "Engine/Base/Text.h"
#include "UI/Kit.h"
#include "UI/PhoneticTextHelper.h"
#include "UI/RelicTierColors.h"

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

std::string RelicWordInfoLine::Unbroken(std::string_view brackets) {
    // Escaping comes first, or it would spoil the tags added here. Each bracket pair gets a
    // no-break span of its own, so two adjoining pairs can still be parted at a line end.
    return Text::Replace(Text::Replace(Kit::Escape(brackets), "【", "<nobr>【"), "】", "】</nobr>");
}

std::string RelicWordInfoLine::Unbroken(std::string_view brackets, int tier) {
    return fmt::format("<color={}>{}</color>", RelicTierColors::ToRichTextHex(tier), Unbroken(brackets));
}

std::string RelicWordInfoLine::Headword(std::string_view english) {
    return fmt::format("<size=140%><b>{}</b></size>", Kit::Escape(english));
}

std::string RelicWordInfoLine::Headword(std::string_view english, int tier) {
    return fmt::format("<color=#{}>{}</color>", Colors::ToHex(Colors::Brighten(RelicTierColors::GetColor(tier), 0.45f)),
                       Headword(english));
}

std::string RelicWordInfoLine::ComposePreviewWord(const WordEntry* entry) {
    // Stands in for a missing entry, so that the fields below need no null checks. ComposeExample
    // still receives the original pointer, since it handles null itself.
    static const WordEntry s_unknown;
    const WordEntry& word = entry ? *entry : s_unknown;
    const auto weaker = [](const std::string& text) { return "<color=#B5C2D6>" + Unbroken(text) + "</color>"; };
    return Headword(word.English.empty() ? "?" : word.English) + "  " +
           weaker(Bracket(PhoneticTextHelper::ToDisplaySafe(word.Phonetic)) + Bracket(word.PartOfSpeechRaw)) + "\n" +
           Unbroken(Bracket(word.Definition)) + "  " + weaker(ComposeExample(entry));
}
