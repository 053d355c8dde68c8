/*
 * Hangs texts on units: names that stay as long as their target, and notices that end after some
 * game seconds. Create chooses size, colour and height, and either passes a notice to PanelNotice
 * or makes a label whose HangingText places itself every frame and destroys its node when its time
 * is over. The lists in s_texts are shared by the scene: through them a new notice pushes older
 * ones away, and the room queries tell other texts which places in the world are taken.
 */
#include "Battle/Feedback/FloatingLabel.h"

#include <algorithm>

#include "Battle/Feedback/LabelsCanvas.h"
#include "Battle/Feedback/MonsterHpBar.h"
#include "Battle/Feedback/PanelNotice.h"
#include "Battle/Units/BattleEnemyRegistry.h"
#include "Battle/Units/UnitBody.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/UI/Ui.h"
#include "UI/UiPalette.h"

namespace {

constexpr Vector2 BossLabelSize{480.0f, 80.0f}, LabelSize{640.0f, 80.0f};
constexpr float BossFontSize = 24.0f, FontSize = 26.0f;
constexpr float SmallestNotice = 20.0f;  // font size: smaller ones can't be read before they are gone
constexpr float OutlineWidth = 1.0f;
constexpr float HeightWithoutBody = 2.2f, AboveBody = 0.35f, AboveBoss = 0.85f;
constexpr float HeightOfScale = 0.78f, AboveUnit = 0.55f;
constexpr Bounds AlmostSeen{{-0.02f, -0.02f}, {1.02f, 1.02f}};  // shares of the screen
constexpr float SmallestMove = 0.5f;                            // canvas units: a text at rest is sharper
constexpr float MakeRoomSpeed = 360.0f;                         // canvas units a second
constexpr float GiveWaySeconds = 0.15f;

// A boss is measured by its visible body: 3 units high gives 4.2, no body 3.05. Others go by their
// scale alone, so scale 1 gives 1.33.
float HeightAbove(const SceneNode& unit, bool isBoss) {
    if (!isBoss) return unit.WorldScale().y * HeightOfScale + AboveUnit;
    const auto body = UnitBody::VisibleBounds(&unit);
    return (body ? body->Size().y + AboveBody : HeightWithoutBody) + AboveBoss;
}

class HangingText : public Component {
public:
    static constexpr int Order = LabelsCanvas::PlacingOrder;

    void Begin(const SceneNode& target, float height, float lifetimeSeconds);
    void OnLateFrame() override;
    // Has to be checked before Room(), which uses the target without a test.
    bool IsPlaced() const { return _target && _text->IsVisible(); }
    bool IsNameOf(const SceneNode& unit) const { return _remaining == 0.0f && _target == &unit; }
    Bounds Room() const;

private:
    void AskOlderOnesForRoom();
    void GiveWay();
    void Place();
    float Side() const { return _isBelow ? -1.0f : 1.0f; }

    Neighbour<UiText> _text{*this};
    Ref<const SceneNode> _target;
    Ref<const BattleUnit> _unit;             // the target's unit, if any
    float _height = 0.0f;                    // world units above the target
    float _remaining = 0.0f;                 // game seconds; 0 = a name, for the target's life
    float _lift = 0.0f, _wantedLift = 0.0f;  // canvas units, to clear newer notices
    bool _isBelow = false;                   // the unit, instead of above it
};
struct Texts {
    std::vector<Ref<HangingText>> names, notices;  // the oldest first
    std::vector<Bounds> bossWords;
    int64_t bossWordsOf = -1;  // the frame in which bossWords was filled
};
SceneState<Texts> s_texts;

void HangingText::Begin(const SceneNode& target, float height, float lifetimeSeconds) {
    _target = target;
    _unit = BattleUnits::Of(&target);
    _height = height;
    _remaining = lifetimeSeconds;
    if (_remaining > 0.0f) {
        AskOlderOnesForRoom();
    } else {
        // Ended texts leave the lists only when a new one joins, so every reader must test each
        // Ref.
        std::erase_if(s_texts->names, [](const Ref<HangingText>& name) { return !name; });
        s_texts->names.emplace_back(*this);
    }
    // Placed at once, so that the text doesn't first appear at the canvas position it was created
    // with.
    Place();
}

// Two notices never lie over each other: older ones of the same unit move away from it.
void HangingText::AskOlderOnesForRoom() {
    auto& notices = s_texts->notices;
    std::erase_if(notices, [](const Ref<HangingText>& notice) { return !notice; });
    float top = _text->RenderedSize().y;
    // From the newest to the oldest, each clears the one before it: with texts 30 high the last
    // notice goes to 30 and the one before it to 60.
    for (size_t i = notices.size(); i-- > 0;) {
        HangingText& older = *notices[i];
        if (!(older._target == _target)) continue;
        // A lift only grows, so an older notice doesn't sink back when a newer one ends.
        older._wantedLift = std::max(older._wantedLift, top);
        top = older._wantedLift + older._text->RenderedSize().y;
    }
    // Joins after the loop, or it would push itself away.
    notices.push_back(*this);
}

void HangingText::OnLateFrame() {
    // A dead boss lies there until its ceremony is over; its name goes at once.
    const bool isDeadUnitsName = _remaining == 0.0f && _unit && _unit->IsDead();
    if (!_target || isDeadUnitsName) return Node().Destroy();
    // A notice is destroyed in the very frame its time reaches 0, so it doesn't live on as a name,
    // which 0 stands for.
    if (_remaining > 0.0f && (_remaining -= Clock::Delta()) <= 0.0f) return Node().Destroy();
    // Real time, unlike the lifetime: notices still move apart while the game clock stands.
    _lift = Math::MoveTowards(_lift, _wantedLift, MakeRoomSpeed * Clock::RealDelta());
    if (!LabelsCanvas::IsShown()) return;
    Place();
    // Boss names are left out because BossWordRooms contains them: each would overlap itself and
    // fade away.
    if (_remaining == 0.0f && !(_unit && _unit->IsBoss())) GiveWay();
}

// A monster's name fades out while it overlaps a boss's word.
void HangingText::GiveWay() {
    const Color color = _text->GetColor();
    // A name that isn't placed heads back to full opacity, without asking for the room of a
    // missing target.
    const float wanted = IsPlaced() && FloatingLabel::CrossesBossWord(Room()) ? 0.0f : 1.0f;
    const float alpha = Math::MoveTowards(color.a, wanted, Clock::RealDelta() / GiveWaySeconds);
    if (alpha != color.a) _text->SetColor(color.WithAlpha(alpha));
}

// In world units, whereas _lift is in canvas units and has to be converted.
Bounds HangingText::Room() const {
    const Vector2 half = LabelsCanvas::ToWorldSize(_text->RenderedSize()) * 0.5f;
    const float lift = LabelsCanvas::ToWorldSize({0.0f, _lift}).y;
    const Vector2 center = _target->DrawnPosition() + Vector3{0.0f, Side() * (_height + lift), 0.0f};
    return {center - half, center + half};
}

void HangingText::Place() {
    // The banner reaches down to the player's head. Once below, a notice stays there: nobody reads a text that jumps.
    if (_remaining > 0.0f && LabelsCanvas::Banner()) _isBelow = true;
    const Camera* camera = Camera::Main();
    const Vector3 place = _target->DrawnPosition() + Vector3{0.0f, Side() * _height, 0.0f};
    const bool isHidden = _unit && _unit->IsInvisible();
    // Judged by the place without the lift, so making room can't push a notice out of sight.
    _text->SetVisible(camera && !isHidden && AlmostSeen.Contains(camera->WorldToViewport(place)));
    if (!_text->IsVisible()) return;
    const Vector2 onCanvas = LabelsCanvas::PlaceOf(place) + Vector2{0.0f, Side() * _lift};
    UiRect& rect = _text->Rect();
    // Compares with the position last set, not with the last frame, so slow drifting adds up until
    // it counts.
    if (Distance(onCanvas, rect.AnchoredPosition()) > SmallestMove) rect.SetAnchoredPosition(onCanvas);
}

}  // namespace

// Returns null without a target. The node can also be that of a panel notice instead of a label on
// the unit.
SceneNode* FloatingLabel::Create(const SceneNode* target, const std::string& text, const Look& look) {
    if (!target) return nullptr;
    const Color color = look.color.value_or(look.isBoss ? UiPalette::Warning : UiPalette::White);
    const bool isNotice = look.lifetimeSeconds > 0.0f;
    // Behind a panel nobody would see it.
    if (isNotice && look.isOverPanels && PanelNotice::IsWanted()) {
        // With the seconds that are left the notice is created anew on its unit. Text and look are
        // copied, since the caller's own may be gone by then; if the unit is gone, Create does
        // nothing.
        return &PanelNotice::Show(text, color, look.lifetimeSeconds, [unit = Ref(target), text, look](float left) {
            Look rest = look;
            rest.lifetimeSeconds = left;
            Create(unit.Get(), text, rest);
        });
    }
    const float usualSize = look.isBoss ? BossFontSize : FontSize, smallest = isNotice ? SmallestNotice : 0.0f;
    // The lower limit holds only for a size that is asked for: 14 becomes 20 in a notice but stays
    // 14 in a name.
    const float size = look.fontSize > 0.0f ? std::max(look.fontSize, smallest) : usualSize;
    UiText& label = Ui::Label("FloatingLabel", LabelsCanvas::Get(),
                              Ui::Place::At({0.5f, 0.5f}, look.isBoss ? BossLabelSize : LabelSize), text,
                              {.size = size, .color = color, .wrap = false});
    label.SetOutline(OutlineWidth, UiPalette::P07);
    // An offset of 0 or less means that the height is worked out from the unit.
    label.Node().Add<HangingText>().Begin(
        *target, look.worldOffsetY > 0.0f ? look.worldOffsetY : HeightAbove(*target, look.isBoss),
        look.lifetimeSeconds);
    return &label.Node();
}

std::vector<Bounds> FloatingLabel::NoticeRooms() {
    std::vector<Bounds> rooms;
    for (const Ref<HangingText>& notice : s_texts->notices) {
        if (notice && notice->IsPlaced()) rooms.push_back(notice->Room());
    }
    return rooms;
}

// Empty if the unit has no name or the name isn't visible now.
std::optional<Bounds> FloatingLabel::NameRoom(const SceneNode& unit) {
    for (const Ref<HangingText>& name : s_texts->names) {
        if (name && name->IsNameOf(unit) && name->IsPlaced()) return name->Room();
    }
    return {};
}

// The list is refilled by the first call in a later frame, so callers shouldn't keep the
// reference.
const std::vector<Bounds>& FloatingLabel::BossWordRooms() {
    // Found once a frame, because hundreds of numbers ask for it.
    if (std::exchange(s_texts->bossWordsOf, Clock::FrameCount()) == Clock::FrameCount()) return s_texts->bossWords;
    s_texts->bossWords.clear();
    for (const Ref<BattleUnit>& boss : BattleEnemyRegistry::Bosses()) {
        // A dead boss no longer claims any room, even while its body still lies there.
        if (!boss || boss->IsDead()) continue;
        if (const auto word = UnitBody::VisibleBounds(&boss->Node())) {
            // Body and health bar become one box, including the gap between them.
            s_texts->bossWords.push_back(word->Including(BossHpBarLayout::RoomOver(boss->Node(), word->Size().x)));
        }
        // Stands outside the test above: a name claims its room even when no body is visible.
        if (const auto meaning = NameRoom(boss->Node())) s_texts->bossWords.push_back(*meaning);
    }
    return s_texts->bossWords;
}

bool FloatingLabel::CrossesBossWord(const Bounds& room) {
    return std::ranges::any_of(BossWordRooms(), [&](const Bounds& word) { return word.Overlaps(room); });
}
