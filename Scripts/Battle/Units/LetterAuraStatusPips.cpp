/*
 * Pulse finds or builds a holder node under the unit and moves the end time of one kind of sign
 * ahead, making the sign's node at its first pulse. From then on OnLateFrame does the work: it
 * shows or hides the signs by their end times, lays them out in a row and puts the holder above
 * the visible body. Once no sign lives it destroys the holder, and a later pulse builds a new one.
 */
#include "Battle/Units/LetterAuraStatusPips.h"

#include "Battle/Units/BattleUnit.h"
#include "Battle/Units/UnitBody.h"
#include "Engine/Graphics/SpriteView.h"
#include "Engine/Graphics/Texture.h"
#include "Engine/Resources/Resources.h"

namespace {

constexpr double PulseSeconds = 0.25;
constexpr float PipScale = 0.32f;
constexpr float HeadGapY = 0.18f, HeightWithoutBody = 0.95f;
constexpr float PipSpacingX = 0.22f;
constexpr float HeadZ = -0.03f;
constexpr int SortingOrder = 90;

struct Sign {
    const char* name;
    const char* icon;
    Color tintWithoutIcon;
    float fixedPlaceX;
};
// PipKind indexes this table as well as _pips, so the rows must keep the order of that enum.
constexpr Sign Signs[] = {
    {"PipSlow", "Art/VFX/Status/fx_aura_status_slow", {0.35f, 0.75f, 1.0f, 0.95f}, -PipSpacingX},
    {"PipSpeed", "Art/VFX/Status/fx_aura_status_speed", {0.35f, 1.0f, 0.55f, 0.95f}, 0.0f},
    {"PipHeal", "Art/VFX/Status/fx_aura_status_heal", {1.0f, 0.35f, 0.35f, 0.95f}, PipSpacingX},
    {"PipEmpower", "Art/VFX/Status/fx_aura_status_empower", {1.0f, 0.55f, 0.2f, 0.95f}, 0.0f},
};

// A white square with a dark rim.
const SpritePtr& PlainPip() {
    static const SpritePtr s_pip = [] {
        constexpr int Size = 8;
        const TexturePtr picture = Texture::Create(Size, Size, Texture::Filter::Point);
        picture->Fill({0.0f, 0.0f, 0.0f, 0.85f});
        // One counter walks the inner 6 by 6 pixels: i = 7 gives column 2, row 2. The outermost
        // pixels keep the dark fill.
        for (int i = 0; i < (Size - 2) * (Size - 2); ++i) {
            picture->Set(1 + i % (Size - 2), 1 + i / (Size - 2), Color::White);
        }
        return Sprite::Create(picture, static_cast<float>(Size));
    }();
    return s_pip;
}

}  // namespace

void LetterAuraStatusPips::Pulse(SceneNode* unit, PipKind kind) {
    if (!unit) return;
    SceneNode* holder = unit->FindChild(RootName);
    if (!holder) {
        holder = &SceneNode::Create(RootName, unit);
        const BattleUnit* battleUnit = BattleUnits::Of(unit);
        // The side is asked once, when the holder is made. A node without a BattleUnit gets the
        // closed-up row.
        holder->Add<LetterAuraStatusPips>()._hasFixedPlaces =
            battleUnit && (battleUnit->IsPlayer() || battleUnit->IsPlayerSummon());
    }
    auto* pips = holder->Get<LetterAuraStatusPips>();
    // The end is set anew, not added to: pulses at 1.0 and 1.1 let the sign live until 1.35.
    pips->_pips[kind].until = Clock::Now() + PulseSeconds;
    pips->EnsurePip(kind);
}

void LetterAuraStatusPips::EnsurePip(PipKind kind) {
    Pip& pip = _pips[kind];
    if (pip.node) return;
    const Sign& sign = Signs[kind];
    SceneNode& node = SceneNode::Create(sign.name, &Node());
    node.SetLocalScale(PipScale);
    auto& view = node.Add<SpriteView>();
    const SpritePtr icon = Resources::LoadSprite(sign.icon);
    view.SetSprite(icon ? icon : PlainPip());
    view.SetColor(icon ? Color::White : sign.tintWithoutIcon);
    view.SetSortingOrder(SortingOrder);
    pip.node = node;
}

void LetterAuraStatusPips::OnLateFrame() {
    const SceneNode* unit = Node().Parent();
    bool anyLives = false;
    for (const Pip& pip : _pips) {
        const bool lives = Clock::Now() < pip.until;
        anyLives = anyLives || lives;
        if (pip.node) pip.node->SetActive(lives);
    }
    if (!anyLives || !unit) return Node().Destroy();
    Arrange();
    PlaceAtHead(*unit);
}

void LetterAuraStatusPips::Arrange() {
    int living = 0;
    // Counts what OnLateFrame has just switched on, so the end times must be checked before this
    // runs.
    for (const Pip& pip : _pips) living += pip.node && pip.node->IsActive();
    // Centres the row around the holder: three signs stand at -0.22, 0 and 0.22, a single one at
    // 0.
    float x = -0.5f * PipSpacingX * static_cast<float>(living - 1);
    for (size_t kind = 0; kind < KindCount; ++kind) {
        const Ref<SceneNode>& node = _pips[kind].node;
        if (!node || !node->IsActive()) continue;
        node->SetLocalPosition(Vector2{_hasFixedPlaces ? Signs[kind].fixedPlaceX : x, 0.0f});
        x += PipSpacingX;
    }
}

void LetterAuraStatusPips::PlaceAtHead(const SceneNode& unit) {
    const Vector3 place = unit.Position();
    // The holder is itself a NonBodyOverlay, so its signs don't count as body. Otherwise they
    // would push themselves higher in each frame.
    const auto body = UnitBody::VisibleBounds(&unit);
    Node().SetPosition(body ? Vector3{body->Center().x, body->max.y + HeadGapY, place.z + HeadZ}
                            : place + Vector3{0.0f, HeightWithoutBody, HeadZ});
}
