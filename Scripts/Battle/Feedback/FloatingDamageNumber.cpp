#include "Battle/Feedback/FloatingDamageNumber.h"

#include <algorithm>

#include "Battle/Feedback/DamageFloatMotion.h"
#include "Battle/Feedback/ExecuteSlashVfx.h"
#include "Battle/Feedback/FloatingLabel.h"
#include "Battle/Feedback/FreePlace.h"
#include "Battle/Feedback/LabelsCanvas.h"
#include "Battle/Feedback/TargetThrottle.h"
#include "Battle/Units/BattleUnit.h"
#include "Battle/Units/MonsterAlertSystem.h"
#include "Battle/Units/UnitBody.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/UI/Ui.h"
#include "UI/BattleHudFontProvider.h"
#include "UI/UiPalette.h"

namespace {

using Kind = DamageFloatKind;

constexpr Vector2 LabelSize{360.0f, 96.0f};
constexpr float FontScale = 1.35f;  // of all sizes below
constexpr float CriticalSize = 1.28f;
constexpr float WordSize = 30.0f, StatusSize = 40.0f, ExecuteSize = 42.0f;
constexpr Color CriticalColor{1.0f, 0.22f, 0.1f};
const Color SpellColor = Colors::Brighten(UiPalette::Cta, 0.12f);
const Color HealColor = Colors::Brighten(UiPalette::Success, 0.18f);
constexpr Color StatusColor{0.96f, 0.92f, 1.0f}, StatusOutline{0.18f, 0.08f, 0.32f};

// How far above the body a text begins.
constexpr float DamageLift = 0.1f, MissLift = 0.2f, HealLift = 0.22f, HurtLift = 0.38f, StatusLift = 0.42f;

constexpr float SlashBrake = 26.0f;    // units a second, every second
constexpr float ViewPadWorld = 0.9f;   // kept from the edge of the screen
constexpr float ViewPadShare = 0.35f;  // of half the screen at most

ProcessState<FontPtr> s_font{[] { return BattleHudFontProvider::GetForDamageNumbers(); }};

struct Look {
    std::string text;
    float size;
    Color fill;
    Color outline = UiPalette::P07;
};

class DamageNumber : public Component {
public:
    static constexpr int Order = LabelsCanvas::PlacingOrder;

    // Begins beside a place, or farther out where other texts are in the way.
    static DamageNumber& Launch(Kind kind, Vector3 place, Vector2 aside, const Look& look);
    void Follow(const SceneNode& unit);

    void OnLateFrame() override;

private:
    static DamageNumber& Rent();
    void FindRoom(Vector2 outward);
    void Leave();
    Bounds Room() const;  // the space that it needs until it has risen
    float Staleness() const;
    bool IsHeal() const { return _spec == &DamageFloatMotion::Spec(Kind::Heal); }
    bool CoversBossWord() const;
    bool IsFading() const { return _age >= DamageFloatMotion::FadeStart(*_spec); }
    void Recycle();
    void Move(float delta);
    void Show();

    const DamageFloatSpec* _spec = nullptr;
    Neighbour<UiText> _text{*this};
    Vector3 _position;  // in the world
    Vector2 _velocity;
    float _slashVelocity = 0.0f;
    float _age = 0.0f;  // seconds of real time
    Color _fill;
    Ref<const SceneNode> _followed;
    Vector3 _followedAt;
    Vector2 _size;        // at its largest, in world units
    float _shown = 1.0f;  // opacity; lower while it covers a boss's word
};

struct Shared {
    std::vector<Ref<DamageNumber>> live;
    std::vector<Ref<DamageNumber>> idle;
    std::unordered_map<uint32_t, int> nextZones;  // of the fan, by target
    TargetThrottle resists;
};
SceneState<Shared> s_shared;
constexpr size_t MostIdle = 32;

constexpr Vector2 FilledShare{1.0f, 0.45f};  // of a line: digits don't fill its height
constexpr float HeroRim = 0.3f;              // units of the hero's edge that a number may cover
constexpr float LeavingFrom = 0.4f;          // a number that makes room skips this share of its fading
constexpr float BossWordAge = -1.0f;         // below every number's: numbers cover each other before they cover a word
constexpr float OverBossWord = 1.0f / 3.0f;  // opacity of a number that covers a boss's word
constexpr float DimmingSeconds = 0.05f;

// --- Places ---

// Above the drawn body, which moves more smoothly than the node's own position.
Vector3 Above(const SceneNode& unit, float lift) {
    return UnitBody::FloaterPosition(&unit, lift) + (unit.DrawnPosition() - unit.Position());
}

// Where the middle of a text may lie, so that all of it is seen.
Bounds ViewFor(Vector2 size) {
    const Camera* camera = Camera::Main();
    const Bounds view = camera->VisibleBounds();
    const Vector2 half = view.Size() * 0.5f;
    const float pad = std::min(ViewPadWorld, ViewPadShare * std::min(half.x, half.y));
    return view.GrownBy(-Math::Max({pad, pad}, Math::Min(size * 0.5f, half)));
}

Vector3 Inside(const Bounds& view, Vector3 position) {
    return {Math::Clamp(position.x, view.min.x, view.max.x), Math::Clamp(position.y, view.min.y, view.max.y),
            position.z};
}

// Successive texts of one target take the fan's directions in turn.
Vector2 NextFanDirection(const SceneNode& target) {
    int& next = s_shared->nextZones[target.Id()];
    const int zone = next;
    next = (zone + 1) % DamageFloatFan::ZoneCount;
    return DamageFloatFan::ZoneDirection(zone);
}

// --- One text, from launch to end ---

DamageNumber& DamageNumber::Rent() {
    auto& idle = s_shared->idle;
    while (!idle.empty()) {
        const Ref<DamageNumber> number = idle.back();
        idle.pop_back();
        if (!number) continue;
        number->Node().SetActive(true);
        number->Node().MoveToLast();  // over the older ones
        return *number;
    }
    UiText& text =
        Ui::Label("FloatingDamage", LabelsCanvas::Get(), Ui::Place::At({0.5f, 0.5f}, LabelSize), "", {.tags = false});
    return text.Node().Add<DamageNumber>();
}

DamageNumber& DamageNumber::Launch(Kind kind, Vector3 place, Vector2 aside, const Look& look) {
    DamageNumber& number = Rent();
    const DamageFloatSpec& spec = DamageFloatMotion::Spec(kind);
    number._spec = &spec;
    const Vector2 outward = aside.NormalizedOr({0.0f, 1.0f});
    // Damage flies apart like a fan; heals and misses only begin there.
    const bool isDamage = kind == Kind::Normal || kind == Kind::Crit;
    number._velocity = isDamage ? outward * spec.Velocity.y : spec.Velocity;
    number._slashVelocity = spec.SlashVelX;
    number._age = 0.0f;
    number._fill = look.fill;
    number._followed = nullptr;

    TextStyle style = number._text->Style();
    style.font = *s_font;
    style.size = look.size * FontScale;
    style.wrap = false;
    style.characterSpacing = spec.SpacingEnd;
    style.outlineWidth = spec.OutlineWidth;
    style.outlineColor = look.outline;
    number._text->SetStyle(std::move(style));
    number._text->SetText(look.text);
    number._size = LabelsCanvas::ToWorldSize(number._text->RenderedSize()) * spec.PeakScale;
    number._size.x += spec.SlashVelX * spec.SlashVelX / SlashBrake;  // room for its slide, on both sides
    number._position = Inside(ViewFor(number._size), place + aside);
    s_shared->live.push_back(number);
    number.FindRoom(outward);
    number._shown = number.CoversBossWord() ? OverBossWord : 1.0f;
    number.Show();
    return number;
}

void DamageNumber::FindRoom(Vector2 outward) {
    static std::vector<FreePlace::Taken> s_taken;
    static std::vector<DamageNumber*> s_neighbours;
    s_taken.clear();
    s_neighbours.clear();
    const Bounds reach = Room().GrownBy({FreePlace::FarthestWay, FreePlace::FarthestWay});
    for (const Ref<DamageNumber>& other : s_shared->live) {
        if (!other || other == this || other->IsFading() || !other->Room().Overlaps(reach)) continue;
        s_taken.push_back({other->Room(), other->Staleness()});
        s_neighbours.push_back(other.Get());
    }
    // Numbers keep off the hero, so that players see themselves in a crowd.
    const BattleUnit* player = BattleUnits::Player();
    const auto hero = player ? UnitBody::VisibleBounds(&player->Node()) : std::nullopt;
    if (hero) s_taken.push_back({hero->GrownBy({-HeroRim, -HeroRim})});
    for (const Bounds& notice : FloatingLabel::NoticeRooms()) s_taken.push_back({notice});
    for (const Bounds& word : FloatingLabel::BossWordRooms()) s_taken.push_back({word, BossWordAge});
    _position = _position + FreePlace::Find(Room(), outward, ViewFor(_size), s_taken);
    for (DamageNumber* other : s_neighbours) {
        if (!other->Room().Overlaps(Room())) continue;
        if (IsHeal() && !other->IsHeal()) return Recycle();  // a heal gives way to damage
        other->Leave();
    }
}

// The higher it is, the sooner another text may cover this one: large numbers stay longer, and heals go first.
float DamageNumber::Staleness() const { return (IsHeal() ? _spec->Life : 0.0f) + _age / _spec->PeakScale; }

Bounds DamageNumber::Room() const {
    const Vector2 rest = _position + _velocity * std::max(_spec->RiseDuration - _age, 0.0f);
    return Bounds::Around(_position, rest).GrownBy(_size * FilledShare * 0.5f);
}

bool DamageNumber::CoversBossWord() const {
    const Vector2 half = _size * FilledShare * 0.5f, middle = _position;
    return FloatingLabel::CrossesBossWord({middle - half, middle + half});
}

void DamageNumber::Leave() {
    if (_age == 0.0f) return Recycle();  // nobody has seen it
    _age = std::max(_age, Math::Lerp(DamageFloatMotion::FadeStart(*_spec), _spec->Life, LeavingFrom));
}

void DamageNumber::Follow(const SceneNode& unit) {
    _followed = unit;
    _followedAt = Inside(ViewFor({}), Above(unit, 0.0f));
}

void DamageNumber::OnLateFrame() {
    if (!LabelsCanvas::IsShown() || !Camera::Main()) return;
    const float delta = Clock::RealDelta();
    _age += delta;
    if (_age >= _spec->Life) return Recycle();
    Move(delta);
    _shown = Math::MoveTowards(_shown, CoversBossWord() ? OverBossWord : 1.0f, delta / DimmingSeconds);
    Show();
}

void DamageNumber::Move(float delta) {
    _position.x += _slashVelocity * delta;
    _slashVelocity = Math::MoveTowards(_slashVelocity, 0.0f, SlashBrake * delta);
    _position = _position + _velocity * (DamageFloatMotion::VelocityMul(_age, *_spec) * delta);
    if (!_followed) return;
    const Vector3 at = Inside(ViewFor({}), Above(*_followed, 0.0f));
    _position = _position + (at - _followedAt);
    _followedAt = at;
}

void DamageNumber::Show() {
    _text->Rect().SetAnchoredPosition(LabelsCanvas::PlaceOf(_position));
    Node().SetLocalScale(DamageFloatMotion::ScaleAt(_age, *_spec));
    _text->SetCharacterSpacing(DamageFloatMotion::SpacingAt(_age, *_spec));
    _text->SetColor(_fill.WithAlpha(DamageFloatMotion::ComputeAlpha(_age, *_spec) * _shown));
}

void DamageNumber::Recycle() {
    std::erase_if(s_shared->live, [this](const Ref<DamageNumber>& one) { return !one || one == this; });
    auto& idle = s_shared->idle;
    if (idle.size() >= MostIdle) return Node().Destroy();
    Node().SetActive(false);
    idle.push_back(*this);
}

// --- Sizes and status texts ---

// The larger the amount, the larger its digits.
float SizeOfDamage(int amount) { return amount <= 20 ? 32.0f : amount <= 50 ? 36.0f : amount <= 100 ? 40.0f : 46.0f; }
float SizeOfHurt(int amount) { return amount <= 20 ? 32.0f : amount <= 50 ? 36.0f : 40.0f; }
float SizeOfHeal(int amount) { return amount <= 40 ? 32.0f : amount <= 100 ? 36.0f : 40.0f; }

bool CanShow(const SceneNode* target) { return target && Camera::Main(); }

void LaunchStatus(const SceneNode& target, const char* text) {
    DamageNumber::Launch(Kind::Status, Above(target, StatusLift), {}, {text, StatusSize, StatusColor, StatusOutline})
        .Follow(target);
}

}  // namespace

void FloatingDamageNumber::Show(const SceneNode* target, float amount, DamageType damageType, bool isCritical) {
    if (!CanShow(target)) return;
    const Vector2 direction = NextFanDirection(*target);
    const int shown = DamageFloatMotion::DisplayAmount(amount);
    if (shown == 0) return;

    const Color ordinary = damageType == DamageType::Spell ? SpellColor : UiPalette::White;
    const float radius = isCritical ? DamageFloatFan::CritRadius : DamageFloatFan::Radius;
    DamageNumber::Launch(isCritical ? Kind::Crit : Kind::Normal, Above(*target, DamageLift), direction * radius,
                         {.text = std::to_string(shown),
                          .size = SizeOfDamage(shown) * (isCritical ? CriticalSize : 1.0f),
                          .fill = isCritical ? CriticalColor : ordinary});
}

void FloatingDamageNumber::ShowMiss(const SceneNode* target) {
    if (!CanShow(target)) return;
    const Vector2 aside = NextFanDirection(*target) * DamageFloatFan::Radius;
    DamageNumber::Launch(Kind::Miss, Above(*target, MissLift), aside, {"MISS", WordSize, UiPalette::P24});
}

void FloatingDamageNumber::ShowPlayerDamage(const SceneNode* target, float amount, DamageType damageType) {
    const int shown = DamageFloatMotion::DisplayAmount(amount);
    if (!CanShow(target) || shown == 0) return;
    const Color fill = damageType == DamageType::Spell ? UiPalette::Arcane : UiPalette::Danger;
    DamageNumber::Launch(Kind::PlayerHurt, Above(*target, HurtLift), {},
                         {std::to_string(shown), SizeOfHurt(shown), fill});
}

void FloatingDamageNumber::ShowHeal(const SceneNode* target, float amount) {
    if (!CanShow(target)) return;
    const Vector2 aside = NextFanDirection(*target) * DamageFloatFan::Radius;
    const int shown = Math::RoundToInt(amount);
    if (shown <= 0) return;
    DamageNumber::Launch(Kind::Heal, Above(*target, HealLift), aside,
                         {"+" + std::to_string(shown), SizeOfHeal(shown), HealColor});
}

void FloatingDamageNumber::ShowSpellImmune(const SceneNode* target) {
    if (CanShow(target)) LaunchStatus(*target, "IMMUNE");
}

void FloatingDamageNumber::ShowSpellResist(const SceneNode* target) {
    if (!CanShow(target) || !s_shared->resists.Pass(*target, SpellDefenseRules::BossResistFloatMinInterval)) return;
    LaunchStatus(*target, "SR");
}

void FloatingDamageNumber::ShowExecute(const SceneNode* target) {
    if (!CanShow(target)) return;
    ExecuteSlashVfx::PlayOn(*target);
    DamageNumber::Launch(Kind::Execute, UnitBody::Center(target), {}, {"EXECUTE", ExecuteSize, UiPalette::ElementFire});
}

void FloatingDamageNumber::Prewarm() {
    LabelsCanvas::Get();
    *s_font;
}
