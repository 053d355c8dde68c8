/*
 * Loads the interface fonts and links them through their fallback lists, so that a character
 * missing in one is looked up in the next. Each getter sets up the links again on every call,
 * which costs little when they are in place. The lists belong to the shared fonts, not to a label,
 * so a change reaches all texts that use the font.
 */
#include "UI/BattleHudFontProvider.h"

#include <algorithm>

#include "Engine/Resources/Resources.h"
#include "Engine/Text/Font.h"
#include "Engine/UI/UiText.h"
#include "Engine/UI/WorldText.h"

namespace {

constexpr const char* NotoTtfPath = "Fonts/NotoSansSC-Regular";
constexpr const char* LatinPath = "Fonts & Materials/LiberationSans SDF";
constexpr const char* IpaTtfPath = "Fonts/DejaVuSans";
constexpr const char* DamagePixelTtfPath = "Fonts/vellumkeep-damage";

constexpr float LabelSharpness = 0.45f;
// Point filtering keeps the edges of the pixels hard when the digits are scaled.
constexpr FontOptions DamageOptions = {.pageSize = 1024, .filter = Texture::Filter::Point};

// Drawn in advance, so that the first damage number or transcription on the screen causes no long frame.
constexpr const char* DamageNumberWarmupChars = "0123456789MISS+EXECUTESRIMMUNE";
constexpr const char* IpaWarmupChars =
    "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ"
    "ˈˌːˑ. /-()əɚɝɨʉɪʏʊøœɐɑɒʌæɛɜɞɔɤɯẽĩũỹŋɱɲɳɴβðɸθʃʒɕʑçʝɣχʁħʕʜʢʋɹɻɰɥɫɬɮʎʟɡɢʔʡǃǀǁǂʘʤʧʣʦʰʲʷˠˤ"
    "\u0303\u0308\u030A\u0329\u032F\u032A\u033A\u033B\u031C\u0339\u031E\u031F\u0320\u0334";

// Appends at the end, behind what is there. A missing font, a font as its own fallback and a
// duplicate are all passed over, so it can be called repeatedly.
void AddFallback(const FontPtr& font, const FontPtr& fallback) {
    if (!font || !fallback || font == fallback) return;
    std::vector<FontPtr> fallbacks = font->Fallbacks();
    if (std::ranges::find(fallbacks, fallback) != fallbacks.end()) return;
    fallbacks.push_back(fallback);
    font->SetFallbacks(std::move(fallbacks));
}

// Other code may have changed the fallbacks since: the phonetic font is moved back to the front.
void PutPhoneticFirst(const FontPtr& font) {
    const FontPtr phonetic = Resources::LoadFont(IpaTtfPath);
    if (!font || !phonetic || font == phonetic) return;
    std::vector<FontPtr> fallbacks = font->Fallbacks();
    // The usual case on later calls: nothing is written and nothing is drawn in advance again.
    if (!fallbacks.empty() && fallbacks.front() == phonetic) return;
    // Removed before it is inserted, so it is listed once: {latin, phonetic} becomes {latin}, then
    // {phonetic, latin}.
    std::erase(fallbacks, phonetic);
    fallbacks.insert(fallbacks.begin(), phonetic);
    font->SetFallbacks(std::move(fallbacks));
    phonetic->Prewarm(IpaWarmupChars);
}

FontPtr Latin() {
    const FontPtr latin = Resources::LoadFont(LatinPath);
    return latin ? latin : Font::Default();
}

template <class Label>
void Apply(Label* label) {
    if (!label) return;
    TextStyle style = label->Style();
    // A label without a font gets the phonetic fallback on the default font; its own font field
    // stays empty. In the style only the sharpness changes.
    PutPhoneticFirst(style.font ? style.font : Font::Default());
    style.sharpness = LabelSharpness;
    label->SetStyle(std::move(style));
}

}  // namespace

FontPtr BattleHudFontProvider::Get() {
    const FontPtr latin = Latin();
    const FontPtr chinese = Resources::LoadFont(NotoTtfPath);
    // Latin is appended first and the phonetic font then put before it: an empty list becomes
    // {latin}, then {phonetic, latin}. If the Chinese font can't be loaded, both steps skip it and
    // Latin is returned.
    AddFallback(chinese, latin);
    PutPhoneticFirst(chinese);
    PutPhoneticFirst(latin);
    return chinese ? chinese : latin;
}

FontPtr BattleHudFontProvider::GetLatin() {
    // Called for its effect alone: it puts the phonetic fallback on the Latin font.
    Get();
    return Latin();
}

FontPtr BattleHudFontProvider::GetForDamageNumbers() {
    const FontPtr font = Resources::LoadFont(DamagePixelTtfPath, DamageOptions);
    // Without the pixel font the numbers appear in the Latin one, and the drawing in advance is
    // left out.
    if (!font) return GetLatin();
    font->Prewarm(DamageNumberWarmupChars);
    return font;
}

void BattleHudFontProvider::ApplyTextStyle(UiText* label) { Apply(label); }
void BattleHudFontProvider::ApplyTextStyle(WorldText* label) { Apply(label); }
