/*
 * Supplies interface sprites and skill icons from the resources, with different answers to a
 * missing picture. BuildCatalog fills each slot with a loaded sprite or else a fallback, either
 * painted by HudArt or shared with another slot. CreateSkillIcon tries several file names and
 * returns null when none loads, so its callers must cope with having no icon.
 */
#include "UI/UiArt.h"

#include <set>
#include <string>

#include "Core/SkillId.h"
#include "Engine/Base/EnumNames.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Base/Text.h"
#include "Engine/Resources/Resources.h"
#include "UI/HudArt.h"
#include "UI/UiPalette.h"

namespace {

UiArtCatalog BuildCatalog() {
    using namespace UiPalette;
    UiArtCatalog art;
    // Returns true when the picture was missing and the fallback was used. The fallback is a
    // callable, so nothing is painted for a slot whose picture loads.
    const auto fill = [](SpritePtr& slot, const char* tile, auto fallback) {
        slot = Resources::LoadSprite(std::string("Art/UI/") + tile);
        const bool painted = !slot;
        if (painted) slot = fallback();
        return painted;
    };
    // Holds a reference to the other slot and copies it only when the fallback runs. That slot
    // must therefore be filled earlier: buttonSkill takes over whatever buttonPrimary has by then,
    // be it a picture or a painted box.
    const auto same = [](const SpritePtr& sprite) { return [&sprite] { return sprite; }; };
    const auto box = [](Color color) { return [color] { return HudArt::GetLightOutlineBox(color, 2, 2); }; };
    const auto track = [] { return HudArt::GetBarTrackSharp({}, true); };

    // The result for this piece alone decides whether the warning below is logged; those of the
    // other calls are not used.
    const bool painted = fill(art.verticalBarTrack, "vertical_bar_track", track);
    fill(art.hpFillStrip, "hp_fill_strip", [] { return HudArt::GetBarFill(Danger); });
    fill(art.hpFillStripAlt, "hp_fill_strip_alt", same(art.hpFillStrip));
    fill(art.mpFillStrip, "mp_fill_strip", [] { return HudArt::GetBarFill(CtaPressed); });
    fill(art.expBarTrack, "exp_bar_track", track);
    fill(art.expBarFill, "exp_bar_fill", HudArt::GetSolid);
    fill(art.panelPrimarySliced, "panel_primary", [] { return HudArt::GetOutlineBox(SurfaceDeep, {}, 2, 2); });
    fill(art.panelSecondarySliced, "panel_secondary", box(SurfacePanel));
    fill(art.panelDarkFlat, "panel_dark", HudArt::GetSolid);
    fill(art.buttonNeutral, "button_neutral", box(P11));
    fill(art.buttonPrimary, "button_primary", box(SuccessPressed));
    fill(art.buttonSkill, "button_skill", same(art.buttonPrimary));
    fill(art.buttonDanger, "button_danger", box(DangerPressed));
    fill(art.buttonMuted, "button_muted", box(P24));
    fill(art.slotFrame, "slot_frame", box(P07));
    fill(art.taskCardHeader, "task_card_header", same(art.panelPrimarySliced));
    fill(art.chipCurrency, "chip_currency", same(art.buttonNeutral));
    fill(art.joystickRing, "joystick_ring", same(art.buttonMuted));
    fill(art.joystickKnob, "joystick_knob", same(art.buttonNeutral));
    fill(art.spellingCellEmpty, "spelling_cell_empty", same(art.panelDarkFlat));
    fill(art.spellingCellLetter, "spelling_cell_letter", same(art.buttonNeutral));
    if (painted) Log::Warning("[UiArt] 未找到可用 UI 精灵，已自动回退到程序化 HudArt。");
    return art;
}

}  // namespace

const UiArtCatalog& UiArt::Current() {
    static ProcessState<UiArtCatalog> s_catalog{BuildCatalog};
    return *s_catalog;
}

SpritePtr GameSkillIconSprite::CreateSkillIcon(SkillId id) {
    const std::string name(EnumNames::Of(id));
    // Up to four paths are tried, and the first that loads wins. A skill named Abc would be sought
    // as Abc_64 and abc_64, then as skill_Abc_64 and skill_abc_64.
    for (const char* prefix : {"Art/Skills/", "Art/Skills/skill_"}) {
        for (const std::string& spelling : {name, Text::Lower(name)}) {
            if (SpritePtr icon = Resources::LoadSprite(prefix + spelling + "_64")) return icon;
        }
    }
    static ProcessState<std::set<SkillId>> s_reported;
    // The insertion succeeds only the first time for an id, which keeps repeated requests from
    // filling the log.
    if (s_reported->insert(id).second) {
        Log::Warning("[GameSkillIconSprite] 未找到技能图标资源：Art/Skills/* ({})", name);
    }
    return nullptr;
}
