/*
 * Reads the player's skill slots in every frame and turns them into a list of auras with level and
 * radius. It first brings the rings and glows in line with that list, then looks for the enemies
 * that the curse and the frost reach. Whoever is inside gets short effects renewed, and whoever
 * was inside in the last frame but is no longer gets them cleared at once. The stored members are
 * what makes that comparison possible, so they have to be replaced in each run, even by empty
 * lists.
 */
#include "Battle/Skills/Auras/SkillPassiveAuraHost.h"

#include <algorithm>

#include "Battle/Player/PlayerStats.h"
#include "Battle/Skills/Auras/AuraDebuffs.h"
#include "Battle/Skills/Auras/PassiveAuraLooks.h"
#include "Battle/Skills/SkillStrikes.h"
#include "Battle/Units/BattleEnemyRegistry.h"
#include "Battle/Units/MonsterCombatState.h"
#include "Battle/Units/UnitBody.h"
#include "Core/SkillPassiveAuraDefs.h"
#include "Engine/Base/EnumNames.h"
#include "Engine/Graphics/SpriteView.h"
#include "Engine/Physics/Collider.h"

namespace {

using namespace SkillPassiveAuraDefs;

constexpr Vector2 FeetOffset{0.0f, -0.05f};
constexpr float CurseSeconds = 0.2f, FrostSeconds = 0.35f;  // renewed in every frame
constexpr float WidestBody = 9.0f;                          // from a unit's place to its farthest part

// From a place to the nearest part of a body. The frost's sign counts as a part, so that a unit that walks along the
// aura's edge stays inside.
float DistanceToBody(Vector2 from, const BattleUnit& unit) {
    const auto* collider = unit.Get<Collider>();
    // Without a collider the box starts as a single point at the unit's position and grows only by
    // what is visible.
    Bounds body = collider ? collider->WorldBounds() : Bounds::Around(unit.Node().Position(), unit.Node().Position());
    if (const auto seen = UnitBody::VisibleBounds(&unit.Node())) body = body.Including(*seen);
    if (const SpriteView* sign = AuraDebuffs::FrostSignOf(unit.Node())) body = body.Including(sign->WorldBounds());
    // Clamping the point into the box gives the box's nearest point. From (0, 0) to a box from (2,
    // -1) to (4, 1) that is (2, 0), at distance 2; a point inside the box gives 0.
    return Distance(from, Math::Max(body.min, Math::Min(from, body.max)));
}

// Calls hold for every unit inside, and release for every unit that has left since the last frame.
template <class Hold, class Release>
void Renew(const std::vector<Ref<BattleUnit>>& inside, const std::vector<Ref<BattleUnit>>& before, Hold hold,
           Release release) {
    // These references were gathered in the same frame and are used unchecked. Those from the last
    // frame may have lost their unit since, so they are tested before the search.
    for (const Ref<BattleUnit>& unit : inside) hold(*unit);
    for (const Ref<BattleUnit>& unit : before) {
        if (unit && std::ranges::find(inside, unit.Get(), &Ref<BattleUnit>::Get) == inside.end()) release(*unit);
    }
}

}  // namespace

void SkillPassiveAuraHost::OnFrame() {
    if (!_loadout) return;
    const std::vector<Aura> auras = FindAuras();
    ShowAuras(auras);
    Work(auras);
}

std::vector<SkillPassiveAuraHost::Aura> SkillPassiveAuraHost::FindAuras() const {
    const float reach = _stats ? _stats->SkillRangeRadiusMultiplier() : 1.0f;
    std::vector<Aura> auras;
    for (int slot = 0; slot < SkillLoadout::SlotCount; ++slot) {
        const SkillPassiveAuraDefs::Aura* aura = Find(_loadout->GetSkill(slot));
        const int level = _loadout->GetLevel(slot);
        // Slots whose skill has no entry among the passive auras are left out, so active skills
        // get neither look nor effect here.
        if (aura) auras.push_back({aura->id, level, ResolveRadius(*aura, level, reach)});
    }
    return auras;
}

void SkillPassiveAuraHost::ShowAuras(const std::vector<Aura>& auras) {
    for (const Aura& aura : auras) {
        // A radius above zero marks an aura with an area. The others have nothing to draw on the
        // ground and get a glow instead.
        if (aura.radius > 0.0f) {
            SkillAuraRingVfx::Ensure(Node(), aura.id, aura.radius);
        } else {
            SkillFootPassiveGlowVfx::Ensure(Node(), aura.id);
        }
    }
    const auto isOn = [&](std::string_view skill) {
        return std::ranges::any_of(auras, [=](const Aura& aura) { return EnumNames::Of(aura.id) == skill; });
    };
    for (const std::string_view prefix : {SkillAuraRingVfx::NamePrefix, SkillFootPassiveGlowVfx::NamePrefix}) {
        for (SceneNode* look : Node().ChildrenByPrefix(prefix)) {
            // What follows the prefix is the skill's name: "AuraRing_FrostField" leaves
            // "FrostField". If no slot holds that skill any more, its look is destroyed.
            if (!isOn(std::string_view(look->Name()).substr(prefix.size()))) look->Destroy();
        }
    }
}

void SkillPassiveAuraHost::Work(const std::vector<Aura>& auras) {
    const auto find = [&](SkillId id) {
        const auto aura = std::ranges::find(auras, id, &Aura::id);
        // The radius has to be negative. With 0, a unit whose body covers the centre has distance
        // 0 and would count as inside an aura that is not equipped, whenever the other one is.
        return aura != auras.end() ? *aura : Aura{id, 1, -1.0f};  // reaches nobody
    };
    const Aura curse = find(SkillId::CurseArmorBreak), frost = find(SkillId::FrostField);
    // The new members are found first, then stored, and the old ones are handed back for the
    // comparison. When an aura leaves its slot, its new list is empty, so all its former members
    // are released in this frame.
    const Members before = std::exchange(_members, FindMembers(curse.radius, frost.radius));
    Renew(
        _members.curse, before.curse,
        [&](BattleUnit& unit) {
            SkillStrikes::StatusOf(unit).ApplyDamageVulnerability(ResolveCurseVulnPercent(curse.level), CurseSeconds);
            AuraDebuffs::ShowCurse(unit);
        },
        [](BattleUnit& unit) {
            SkillStrikes::StatusOf(unit).ClearDamageVulnerability();
            AuraDebuffs::HideCurse(unit);
        });
    Renew(
        _members.frost, before.frost,
        [&](BattleUnit& unit) {
            SkillStrikes::StatusOf(unit).ApplyFrostSlow(ResolveFrostSlowPercent(frost.level), FrostSeconds);
            AuraDebuffs::ShowFrost(unit);
        },
        [](BattleUnit& unit) {
            SkillStrikes::StatusOf(unit).ClearFrostSlow();
            AuraDebuffs::HideFrost(unit);
        });
}

SkillPassiveAuraHost::Members SkillPassiveAuraHost::FindMembers(float curseRadius, float frostRadius) const {
    Members members;
    const float widest = std::max(curseRadius, frostRadius);
    if (widest <= 0.0f) return members;
    const Vector2 center = Node().ToWorld(FeetOffset);
    BattleEnemyRegistry::ForEach([&](BattleUnit& unit) {
        // A unit that dies or is charmed inside an aura drops out of the list here, and is then
        // released like one that walked away.
        if (!unit.IsMonsterOrBoss() || unit.IsDead() || unit.IsCharmAlly()) return;
        // A cheap test before any bounds are gathered. With a widest aura of 3, units whose
        // position is more than 12 away are skipped, so no body may extend farther than WidestBody
        // from its position.
        if (Distance(center, unit.Node().Position()) > widest + WidestBody) return;
        const float distance = DistanceToBody(center, unit);
        if (distance <= curseRadius) members.curse.emplace_back(unit);
        if (distance <= frostRadius) members.frost.emplace_back(unit);
    });
    return members;
}
