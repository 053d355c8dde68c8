/*
 * Shows a looping picture over an enemy for as long as an area aura keeps calling for it, and
 * removes it on request. Both signs share a base that chooses the drawing order once and then
 * follows the top of the body or name in each tick. The curse's sign asks for the frost's sign and
 * stands on that one if it exists, while the frost never asks for the curse, so the two cannot
 * chase each other upwards. Fixed node names tie applying, removing and finding a sign together.
 */
#include "Battle/Skills/Auras/AuraDebuffs.h"

#include <algorithm>

#include <fmt/format.h>

#include "Battle/Feedback/FloatingLabel.h"
#include "Battle/Feedback/SkillPhase.h"
#include "Battle/Feedback/SpriteTints.h"
#include "Battle/Feedback/UnitEffect.h"
#include "Battle/Units/UnitBody.h"
#include "Core/DebugSessionLog.h"
#include "Engine/Base/Json.h"
#include "Engine/Base/Numbers.h"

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

// Writes a change of the curse into the session's log.
void NoteCurse(const char* family, const char* location, const char* what, const SceneNode& enemy,
               const std::string& more = "") {
    // The name passes through the writer to become a quoted JSON string. The text in more is
    // pasted in as it is, so it has to start with a comma and hold finished members.
    JsonWriter name;
    name.String(enemy.Name());
    AgentDebugLog::Note(family, location, what,
                        fmt::format(R"({{"enemy":{}{},"runId":"post-fix2"}})", name.Text(), more));
}

class Sign : public UnitEffect {
protected:
    // None without pictures.
    const PictureLoop* Show(const SkillPhase& phase, float width) {
        const PictureLoop* loop = phase.LoopOn(Node(), width);
        if (!loop) return nullptr;
        // Starts at the phase's own order and rises to the highest visible sprite. With 91 and
        // body parts up to 200 the sign gets 212; with lower parts it gets 103. This is done once,
        // so later changes in the body's order are not followed.
        int highest = phase.look.order;
        for (const SpriteView* part : UnitBody::VisibleSprites(Unit()))
            highest = std::max(highest, part->SortingOrder());
        Get<SpriteView>()->SetSortingOrder(highest + AboveBodyOrder);
        // Puts the sign in its place at once instead of at the next tick.
        OnTick(0.0f);
        return loop;
    }
    void OnTick(float) override { KeepAt({0.0f, Height(), -0.04f}); }
    float Height() const { return Top() + AboveHead; }

    // The height of the body above the unit's position, or that of its name, which lies higher.
    virtual float Top() const {
        const auto body = UnitBody::VisibleBounds(&Unit());
        // Height adds AboveHead again, so a unit without visible bounds gets its sign at exactly
        // 0.88.
        const float head = body ? body->max.y - Unit().Position().y : HeightWithoutBody - AboveHead;
        const auto name = FloatingLabel::NameRoom(Unit());
        return name ? std::max(head, name->max.y - Unit().Position().y) : head;
    }
};

class FrostSign : public Sign {
protected:
    void OnBegin() override {
        // Missing pictures are only logged. The body is tinted all the same, and OnEnd clears that
        // tint under the same key.
        if (!Show(Frost, FrostWidth)) {
            AgentDebugLog::Note("F1", "FrostFieldDebuffEffect.EnsureOn", "status_frames_missing",
                                JsonWriter().BeginObject().Member("enemy", Unit().Name()).EndObject().Text());
        }
        SpriteTints::SetOnBody(Unit(), FrostName, FrostTint);
    }
    void OnEnd() override { SpriteTints::ClearOnBody(Unit(), FrostName); }
};

// Stands above the sign of the frost, if there is one.
class CurseSign : public Sign {
protected:
    void OnBegin() override {
        const PictureLoop* loop = Show(Curse, CurseWidth);
        NoteCurse(
            "C4", "CurseArmorBreakDebuffEffect.EnsureOn", loop ? "status_created" : "status_frames_missing", Unit(),
            loop ? fmt::format(R"(,"frameCount":{},"headY":{})", loop->FrameCount(), Numbers::Fixed(Height(), 2)) : "");
        NoteCurse("C1", "SkillPassiveAuraHost.ApplyCurseDebuff", "curse_enter", Unit(),
                  fmt::format(R"(,"statusOk":{})", loop != nullptr));
    }
    float Top() const override {
        // The frost's sign replaces body and name as the thing to stand on. If its upper edge is
        // 2.0 above the unit, the curse's sign is kept at 2.28.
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

void AuraDebuffs::HideCurse(BattleUnit& unit) {
    UnitEffect::Remove(&unit.Node(), CurseName);
    NoteCurse("C2", "SkillPassiveAuraHost.RemoveCurseDebuff", "curse_exit", unit.Node());
}

void AuraDebuffs::HideFrost(BattleUnit& unit) { UnitEffect::Remove(&unit.Node(), FrostName); }

const SpriteView* AuraDebuffs::FrostSignOf(const SceneNode& unit) {
    // Gives null both when the unit has no such child and when the child has no sprite.
    const SceneNode* sign = unit.FindChild(FrostName);
    return sign ? sign->Get<SpriteView>() : nullptr;
}
