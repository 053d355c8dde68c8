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

// From a place to the nearest part of a body. The frost's sign counts as one: who walks along the edge stays cold.
float DistanceToBody(Vector2 from, const BattleUnit& unit) {
    const auto* collider = unit.Get<Collider>();
    Bounds body = collider ? collider->WorldBounds() : Bounds::Around(unit.Node().Position(), unit.Node().Position());
    if (const auto seen = UnitBody::VisibleBounds(&unit.Node())) body = body.Including(*seen);
    if (const SpriteView* sign = AuraDebuffs::FrostSignOf(unit.Node())) body = body.Including(sign->WorldBounds());
    return Distance(from, Math::Max(body.min, Math::Min(from, body.max)));
}

bool Contains(const std::vector<Ref<BattleUnit>>& units, const BattleUnit* unit) {
    return std::ranges::find(units, unit, &Ref<BattleUnit>::Get) != units.end();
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
        const SkillId id = _loadout->GetSkill(slot);
        const int level = _loadout->GetLevel(slot);
        if (IsAreaPassiveAura(id)) auras.push_back({id, level, ResolveAuraRadius(id, level, reach)});
        if (IsFootPassiveAura(id)) auras.push_back({id, level, 0.0f});
    }
    return auras;
}

void SkillPassiveAuraHost::ShowAuras(const std::vector<Aura>& auras) {
    for (const Aura& aura : auras) {
        if (IsAreaPassiveAura(aura.id)) {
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
            if (!isOn(std::string_view(look->Name()).substr(prefix.size()))) look->Destroy();
        }
    }
}

void SkillPassiveAuraHost::Work(const std::vector<Aura>& auras) {
    const auto radiusOf = [&](SkillId id) {
        const auto aura = std::ranges::find(auras, id, &Aura::id);
        return aura != auras.end() ? aura->radius : -1.0f;
    };
    const auto levelOf = [&](SkillId id) { return std::ranges::find(auras, id, &Aura::id)->level; };
    const float curseRadius = radiusOf(SkillId::CurseArmorBreak), frostRadius = radiusOf(SkillId::FrostField);
    const float widest = std::max(curseRadius, frostRadius);

    const Members before = std::exchange(_members, {});
    const Vector2 center = Node().ToWorld(FeetOffset);
    if (widest > 0.0f) {
        BattleEnemyRegistry::ForEach([&](BattleUnit& unit) {
            if (!unit.IsMonsterOrBoss() || unit.IsDead() || unit.IsCharmAlly()) return;
            if (Distance(center, unit.Node().Position()) > widest + WidestBody) return;
            const float distance = DistanceToBody(center, unit);
            if (distance <= curseRadius) _members.curse.emplace_back(unit);
            if (distance <= frostRadius) _members.frost.emplace_back(unit);
        });
    }

    for (const Ref<BattleUnit>& unit : _members.curse) {
        SkillStrikes::StatusOf(*unit).ApplyDamageVulnerability(
            ResolveCurseVulnPercent(levelOf(SkillId::CurseArmorBreak)), CurseSeconds);
        AuraDebuffs::ShowCurse(*unit);
    }
    for (const Ref<BattleUnit>& unit : before.curse) {
        if (!unit || Contains(_members.curse, unit.Get())) continue;
        SkillStrikes::StatusOf(*unit).ClearDamageVulnerability();
        AuraDebuffs::HideCurse(*unit);
    }
    for (const Ref<BattleUnit>& unit : _members.frost) {
        SkillStrikes::StatusOf(*unit).ApplyFrostSlow(ResolveFrostSlowPercent(levelOf(SkillId::FrostField)),
                                                     FrostSeconds);
        AuraDebuffs::ShowFrost(*unit);
    }
    for (const Ref<BattleUnit>& unit : before.frost) {
        if (!unit || Contains(_members.frost, unit.Get())) continue;
        SkillStrikes::StatusOf(*unit).ClearFrostSlow();
        AuraDebuffs::HideFrost(*unit);
    }
}
