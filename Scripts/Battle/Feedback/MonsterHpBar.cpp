/*
 * Draws each bar as a stack of stretched sprites and lets one driver component update them all.
 * OnEnable and OnDisable keep the shared list that the driver walks late in the frame. For each
 * bar that is due, the driver decides whether it may be seen and hands that to Tick, which redraws
 * the fill or destroys the bar. Bars that are visible also undo the unit's changes of scale every
 * frame.
 */
#include "Battle/Feedback/MonsterHpBar.h"

#include <algorithm>

#include "Battle/Feedback/FloatingLabel.h"
#include "Battle/Feedback/LabelsCanvas.h"
#include "Battle/Units/UnitBody.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Graphics/SpriteView.h"
#include "UI/HudArt.h"
#include "UI/UiPalette.h"

namespace {

constexpr int TickInterval = 3;  // frames; bosses' bars every frame
constexpr int RankInterval = 15;
constexpr size_t MostVisible = 64;
constexpr float FarthestVisible = 34.0f;  // from the player

constexpr int OrdersAboveBody = 12, LowestBodyOrder = 20;
constexpr float OutlinePad = 0.1f, RimPad = 0.055f;

constexpr float HoldSeconds = 0.25f;
constexpr float DrainPerSecond = 1.6f;
constexpr float NoDifference = 0.002f;

struct Bars {
    std::vector<Ref<MonsterHpBar>> all;
    std::vector<uint32_t> ranked;  // ids of the MostVisible nearest bars in a crowd, sorted
    // Lets the first ranking run at once, even at frame 0.
    int64_t rankedAt = -RankInterval;
    Ref<Component> driver;
};
SceneState<Bars> s_bars;

// Other overlays on the unit are left out, so they can't push the bar upwards. The result is at
// least 20 + 12 = 32.
int OrderAbove(const SceneNode& unit) {
    int highest = LowestBodyOrder;
    for (const SpriteView* view : unit.GetAllInChildren<SpriteView>(true)) {
        if (!UnitBody::IsNonBodyOverlay(view->Node(), unit)) highest = std::max(highest, view->SortingOrder());
    }
    return highest + OrdersAboveBody;
}

}  // namespace

// Updates all bars, so that hundreds of them cost only a distance check every third frame.
class MonsterHpBarDriver : public Component {
public:
    static constexpr int Order = 400;  // after all that moves and poses units

    void OnLateFrame() override {
        std::erase_if(s_bars->all, [](const Ref<MonsterHpBar>& bar) { return !bar; });
        if (!_player) _player = BattleUnits::Player();
        const bool isTick = Clock::FrameCount() % TickInterval == 0;
        if (isTick && s_bars->all.size() > MostVisible) Rank();
        // Tick may destroy a bar, and OnDisable erases it from this list; walking backwards, that
        // shifts only entries that are already done.
        for (size_t i = s_bars->all.size(); i-- > 0;) {
            MonsterHpBar& bar = *s_bars->all[i];
            // Only bars with a ghost use the delta, and they tick every frame, so the time of one
            // frame is right although the others tick every third.
            if (isTick || bar._ghost) bar.Tick(LabelsCanvas::IsShown() && IsNear(bar), Clock::RealDelta());
            if (bar._isVisible) bar.KeepSize();
        }
    }

private:
    float SqrDistanceOf(const MonsterHpBar& bar) const {
        // Without a player all bars count as equally near.
        return _player ? SqrDistance(bar.Node().Position(), _player->Node().Position()) : 0.0f;
    }
    bool IsNear(const MonsterHpBar& bar) const {
        // A bar that has lost its unit passes too: Tick destroys it before anything is shown.
        if (!bar._unit || bar._unit->AlwaysShowsHpBar()) return true;
        if (bar._ghost && bar._unit->IsDead()) return true;  // a dead boss's bar is seen until it has drained
        if (SqrDistanceOf(bar) > FarthestVisible * FarthestVisible || bar._unit->IsInvisible()) return false;
        // Bosses' bars lie in those rooms themselves, so this test would hide them.
        if (!bar._look.isBoss && FloatingLabel::CrossesBossWord(bar.Room())) return false;
        // In a crowd, a bar made after the last ranking isn't in the list and stays hidden until
        // the next one.
        return s_bars->all.size() <= MostVisible || std::ranges::binary_search(s_bars->ranked, bar.Id());
    }
    void Rank() {
        if (Clock::FrameCount() - s_bars->rankedAt < RankInterval) return;
        s_bars->rankedAt = Clock::FrameCount();
        std::vector<std::pair<float, uint32_t>> byDistance;
        for (const Ref<MonsterHpBar>& bar : s_bars->all) byDistance.emplace_back(SqrDistanceOf(*bar), bar->Id());
        // Needs more than MostVisible entries, which the caller has checked. It only parts the
        // nearest 64 from the rest, which is cheaper than a full sort; their ids are sorted
        // afterwards for the binary search in IsNear.
        std::ranges::nth_element(byDistance, byDistance.begin() + MostVisible);
        s_bars->ranked.clear();
        for (size_t i = 0; i < MostVisible; ++i) s_bars->ranked.push_back(byDistance[i].second);
        std::ranges::sort(s_bars->ranked);
    }

    Ref<BattleUnit> _player;
};

MonsterHpBar& MonsterHpBar::Create(BattleUnit& unit, const Look& look) {
    // Read before the layers exist, so they can't raise it. From 32 on, a boss gets Outline 32,
    // Rim 33, Bg 34, Ghost 35 and Fill 36; other units get Bg 32 and Fill 33.
    int order = OrderAbove(unit.Node());
    SceneNode& node = SceneNode::Create("MonsterHpBar", &unit.Node());
    node.SetLocalPosition(Vector2{0.0f, look.offsetY});
    auto& bar = node.Add<MonsterHpBar>();
    bar._unit = unit;
    bar._look = look;
    bar._restScale = unit.Node().WorldScale();

    const Vector2 size{look.width, look.height};
    if (look.isBoss) {
        bar.AddLayer("Outline", size + Vector2{2.0f * OutlinePad, 2.0f * OutlinePad}, UiPalette::BorderStrong, order++);
        bar.AddLayer("Rim", size + Vector2{2.0f * RimPad, 2.0f * RimPad}, UiPalette::Warning, order++);
    }
    bar.AddLayer("Bg", size, UiPalette::P07.WithAlpha(0.92f), order++);
    if (look.isBoss) bar._ghost = &bar.AddLayer("Ghost", size, UiPalette::Warning, order++);
    bar._fill = &bar.AddLayer("Fill", size, look.fill.value_or(UiPalette::Success), order);

    if (!s_bars->driver) s_bars->driver = SceneNode::Create("MonsterHpBarSpriteDriver").Add<MonsterHpBarDriver>();
    return bar;
}

SpriteView& MonsterHpBar::AddLayer(const char* name, Vector2 size, Color color, int order) {
    SceneNode& node = SceneNode::Create(name, &Node());
    node.SetLocalScale(size);
    auto& view = node.Add<SpriteView>();
    view.SetSprite(BattleBarSprites::White());
    view.SetColor(color);
    view.SetSortingOrder(order);
    return view;
}

void MonsterHpBar::OnEnable() { s_bars->all.emplace_back(*this); }

void MonsterHpBar::OnDisable() {
    std::erase_if(s_bars->all, [this](const Ref<MonsterHpBar>& bar) { return !bar || bar == this; });
}

void MonsterHpBar::Tick(bool mayBeSeen, float realDelta) {
    if (!_unit) return Node().Destroy();
    SetVisible(mayBeSeen);
    if (!mayBeSeen) return;

    const float hp = Math::Clamp01(_unit->HpNormalized());
    // Has to run before _shownHp is updated, because Drain recognises a hit by comparing with the
    // old value.
    if (_ghost) Drain(hp, realDelta);
    // Tiny changes aren't redrawn, but an empty bar is: from 0.0015 to 0 the difference is below
    // NoDifference, and the second condition still clears the rest.
    if (std::abs(hp - _shownHp) >= NoDifference || (hp <= 0.0f && _shownHp > 0.0f)) {
        _shownHp = hp;
        Fill(*_fill, hp);
    }
    // A boss's bar outlives the last hit until the ghost has drained: from full, about 0.25 + 1 /
    // 1.6 = 0.875 seconds.
    if (hp <= 0.0f && (!_ghost || _ghostHp <= NoDifference)) Node().Destroy();
}

// After every hit the lost part stays for a moment before it drains.
void MonsterHpBar::Drain(float hp, float realDelta) {
    // Each further hit restarts the hold, so the ghost stands still during a quick series and then
    // drains in one go.
    if (hp < _shownHp - NoDifference) _holdRemain = HoldSeconds;
    // Also the way healing goes: a ghost that the hit points have overtaken jumps up to them.
    if (_ghostHp <= hp + NoDifference) {
        _ghostHp = hp;
        _holdRemain = 0.0f;
    } else if (_holdRemain > 0.0f) {
        _holdRemain -= realDelta;
    } else {
        _ghostHp = std::max(hp, _ghostHp - DrainPerSecond * realDelta);
    }
    Fill(*_ghost, _ghostHp);
    _ghost->SetVisible(_ghostHp > hp + NoDifference);  // or it would shine through the fill of a half-transparent boss
}

// Empties towards its left end.
void MonsterHpBar::Fill(SpriteView& layer, float level) const {
    const float width = level * _look.width;
    layer.Node().SetLocalScale(Vector2{width, _look.height});
    // The sprite is centred, so it moves left by half of what is missing. At level 0.25 and width
    // 0.72 it is 0.18 wide at -0.27, and its left edge stays at -0.36.
    layer.Node().SetLocalPosition(Vector2{(width - _look.width) / 2.0f, 0.0f});
}

void MonsterHpBar::SetVisible(bool visible) {
    if (std::exchange(_isVisible, visible) == visible) return;
    for (const SceneNode* layer : Node().Children()) layer->Get<SpriteView>()->SetVisible(visible);
}

Bounds MonsterHpBar::Room() const {
    // Uses the scale from the start, as KeepSize cancels later changes.
    const Vector2 middle = Node().Position(), half = Vector2{_look.width, _look.height} * _restScale * 0.5f;
    return {middle - half, middle + half};
}

void MonsterHpBar::KeepSize() {
    const Vector2 now = _unit ? _unit->Node().WorldScale() : _restScale;
    // A unit that swells from 1 to 1.25 gives 0.8, so the bar keeps its size; one mirrored to -1
    // gives -1, so the bar still empties to the left. Near zero the ratio is 1, to avoid dividing
    // by it.
    const auto ratio = [](float rest, float current) { return std::abs(current) < 0.0001f ? 1.0f : rest / current; };
    Node().SetLocalScale(Vector2{ratio(_restScale.x, now.x), ratio(_restScale.y, now.y)});
}

// Words 2 wide give the minimum of 2.55; words 3 wide give 3.28.
float BossHpBarLayout::WidthForWordWidth(float wordWidth) { return std::max(2.55f, wordWidth + 0.28f); }

Bounds BossHpBarLayout::RoomOver(const SceneNode& boss, float wordWidth) {
    const Vector2 middle = boss.DrawnPosition() + Vector3{0.0f, OffsetY, 0.0f};
    // The pad is the one Create puts around the outline: a bar of 2.55 by 0.2 takes up 2.75 by
    // 0.4.
    const Vector2 half = Vector2{WidthForWordWidth(wordWidth), Height} * 0.5f + Vector2{OutlinePad, OutlinePad};
    return {middle - half, middle + half};
}
