#include "Battle/Skills/Auras/AuraDebuffs.h"

#include <algorithm>

#include "Battle/Feedback/FloatingLabel.h"
#include "Battle/Feedback/SkillPhase.h"
#include "Battle/Feedback/SpriteTints.h"
#include "Battle/Feedback/UnitEffect.h"
#include "Battle/Units/UnitBody.h"
#include "Core/DebugSessionLog.h"
#include "Engine/Base/Json.h"

namespace {

constexpr const char* CurseName = "CurseArmorBreakDebuff";
constexpr const char* FrostName = "FrostFieldDebuff";
constexpr float StaysFor = 0.35f;  // after the last call

constexpr SkillPhase Curse{SkillId::CurseArmorBreak,
                           "status",
                           {.tint = {0.72f, 0.42f, 0.95f, 0.92f}, .order = 91, .mostFrames = 8, .slowdown = 1 / 0.85f}};
constexpr SkillPhase Frost{
    SkillId::FrostField, "status", {.tint = {0.62f, 0.86f, 1.0f, 0.92f}, .order = 91, .slowdown = 1 / 0.6f}};
constexpr float CurseWidth = 1.55f, FrostWidth = 1.25f;
constexpr float AboveHead = 0.28f, HeightWithoutBody = 0.88f;
constexpr int AboveBodyOrder = 12;
constexpr SpriteTints::Tint FrostTint{.towards = {0.55f, 0.78f, 1.0f}, .share = 0.4f};

class Sign : public UnitEffect {
protected:
    void Show(const SkillPhase& phase, float width) {
        if (!phase.LoopOn(Node(), width)) {
            const bool isFrost = phase.skill == SkillId::FrostField;
            AgentDebugLog::Write(isFrost ? "F1" : "C4",
                                 isFrost ? "FrostFieldDebuffEffect.EnsureOn" : "CurseArmorBreakDebuffEffect.EnsureOn",
                                 "status_frames_missing",
                                 JsonWriter().BeginObject().Member("enemy", Unit().Name()).EndObject().Text());
            return;
        }
        int highest = phase.look.order;
        for (const SpriteView* part : UnitBody::VisibleSprites(Unit()))
            highest = std::max(highest, part->SortingOrder());
        Get<SpriteView>()->SetSortingOrder(highest + AboveBodyOrder);
        OnTick(0.0f);
    }
    void OnTick(float) override { KeepAt({0.0f, Top() + AboveHead, -0.04f}); }

    // Above the unit's place: of its name, where it has one.
    virtual float Top() const {
        const auto body = UnitBody::VisibleBounds(&Unit());
        const float head = body ? body->max.y - Unit().Position().y : HeightWithoutBody - AboveHead;
        const auto name = FloatingLabel::NameRoom(Unit());
        return name ? std::max(head, name->max.y - Unit().Position().y) : head;
    }
};

class FrostSign : public Sign {
protected:
    void OnBegin() override {
        Show(Frost, FrostWidth);
        SpriteTints::SetOnBody(Unit(), FrostName, FrostTint);
    }
    void OnEnd() override { SpriteTints::ClearOnBody(Unit(), FrostName); }
};

// Stands above the sign of the frost, if there is one.
class CurseSign : public Sign {
protected:
    void OnBegin() override { Show(Curse, CurseWidth); }
    float Top() const override {
        const SpriteView* sign = AuraDebuffs::FrostSignOf(Unit());
        return sign ? sign->WorldBounds().max.y - Unit().Position().y : Sign::Top();
    }
};

}  // namespace

void AuraDebuffs::ShowCurse(BattleUnit& unit) {
    UnitEffect::Apply<CurseSign>(&unit.Node(), CurseName, StaysFor, UnitEffect::Renew::Replace);
}

void AuraDebuffs::ShowFrost(BattleUnit& unit) {
    UnitEffect::Apply<FrostSign>(&unit.Node(), FrostName, StaysFor, UnitEffect::Renew::Replace);
}

void AuraDebuffs::HideCurse(BattleUnit& unit) { UnitEffect::Remove(&unit.Node(), CurseName); }

void AuraDebuffs::HideFrost(BattleUnit& unit) { UnitEffect::Remove(&unit.Node(), FrostName); }

const SpriteView* AuraDebuffs::FrostSignOf(const SceneNode& unit) {
    const SceneNode* sign = unit.FindChild(FrostName);
    return sign ? sign->Get<SpriteView>() : nullptr;
}
