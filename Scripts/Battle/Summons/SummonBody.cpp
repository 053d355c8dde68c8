/*
 * Draws a summoned ally and animates it from picture sheets that are loaded once for a skill and
 * then shared by later bodies. Face and PlayAttack only store state: the facing, whether it moves,
 * whether it strikes. OnFrame turns that state into a picture, and a running attack comes before
 * walking. Create sets the look before anything is drawn, because the choice of row and the muzzle
 * both read it.
 */
#include "Battle/Summons/SummonBody.h"

#include <array>
#include <map>

#include <fmt/format.h>

#include "Battle/Feedback/EightWays.h"
#include "Battle/Feedback/SkillVfxArt.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Graphics/Pictures.h"
#include "UI/UiPalette.h"

namespace {

constexpr int SortingOrder = 46, FramesPerRow = 5;

// The rows of a sheet, each up to its first missing picture.
using Sheet = std::vector<std::vector<SpritePtr>>;
struct Sheets {
    Sheet move, attack;
    SpritePtr single;
};
ProcessState<std::map<SkillId, Sheets>> s_sheets;

// The sheet has one row for each direction even if no picture loads, so an index from RowIndex
// stays in range and a missing row is just empty. A gap ends its row: if frame 3 is missing, the
// row keeps two pictures and frames 4 and 5 aren't tried.
Sheet LoadSheet(const SummonBody::Look& look, const char* phase) {
    Sheet sheet(static_cast<size_t>(look.directions));
    for (int row = 1; row <= look.directions; ++row) {
        for (int frame = 1; frame <= FramesPerRow; ++frame) {
            SpritePtr picture = SkillVfxArt::LoadSprite(
                fmt::format("fx_skill_{}_{}_{:02}_{:02}", SkillVfxArt::SkillSlug(look.skill), phase, row, frame));
            if (!picture) break;
            sheet[static_cast<size_t>(row - 1)].push_back(std::move(picture));
        }
    }
    return sheet;
}

// The skill alone is the key, so looks that share a skill must have the same number of directions.
// References into a std::map stay valid when other skills are added, which lets callers hold on to
// the result.
const Sheets& SheetsOf(const SummonBody::Look& look) {
    const auto known = s_sheets->find(look.skill);
    if (known != s_sheets->end()) return known->second;
    const bool isPet = look.skill == SkillId::SummonPet;
    return (*s_sheets)[look.skill] = {
               .move = LoadSheet(look, "move"),
               .attack = LoadSheet(look, "attack"),
               .single = isPet ? SkillVfxArt::LoadSummonPetUnit() : SkillVfxArt::LoadSummonMinionUnit()};
}

// With four rows, 0 is south, 1 east, 2 north and 3 west. A tie goes to the sides: (0.7, 0.7)
// gives 1, while (-0.3, 0.9) gives 2.
size_t RowIndex(int directions, Vector2 facing) {
    if (directions == 8) return static_cast<size_t>(EightWays::Of(facing));
    if (std::abs(facing.x) >= std::abs(facing.y)) return facing.x >= 0.0f ? 1 : 3;
    return facing.y >= 0.0f ? 2 : 0;
}

}  // namespace

SummonBody& SummonBody::Create(SceneNode& unit, const char* name, const Look& look) {
    SceneNode& node = SceneNode::Create(name, &unit);
    auto& body = node.Add<SummonBody>();
    // Only the address is kept, so the look must outlive the body.
    body._look = &look;
    body._steps = FramePlayer(1.0f / look.secondsPerStep);
    body._attack = FramePlayer(1.0f / look.secondsPerAttackFrame);
    const Sheets& sheets = SheetsOf(look);
    const Frames& first = sheets.move[RowIndex(look.directions, body._facing)];
    const SpritePtr picture = first.empty() ? sheets.single : first.front();
    if (!picture) {
        Pictures::FlatQuad(node, 0.35f, 0.35f, UiPalette::Success).SetSortingOrder(SortingOrder);
        return body;
    }
    auto& view = node.Add<SpriteView>();
    view.SetSprite(picture);
    view.SetSortingOrder(SortingOrder);
    // Fitted once, to the first picture; later frames are put into the same view without a new
    // fit.
    Pictures::FitWidth(view, look.width);
    body._view = view;
    return body;
}

const SummonBody::Frames& SummonBody::Row(bool attack) const {
    const Sheets& sheets = SheetsOf(*_look);
    return (attack ? sheets.attack : sheets.move)[RowIndex(_look->directions, _facing)];
}

void SummonBody::Face(Vector2 direction, bool isMoving) {
    _isMoving = isMoving;
    // During an attack the facing stays on the strike, even if the ally walks elsewhere. A
    // direction of almost no length keeps the old facing.
    if (!_isAttacking) _facing = direction.NormalizedOr(_facing, 0.001f);
}

void SummonBody::PlayAttack(Vector2 direction) {
    _facing = direction.NormalizedOr(_facing, 0.001f);
    _isAttacking = true;
    _attack.Restart();
}

Vector2 SummonBody::Muzzle() const { return Vector2(Node().Position()) + _facing * _look->muzzle; }

void SummonBody::SetVisible(bool visible) {
    if (_view) _view->SetVisible(visible);
}

void SummonBody::OnFrame() {
    if (!_view) return;
    if (_isAttacking) {
        const Frames& row = Row(true);
        // The attack is timed for five frames however many pictures the row has. With three
        // pictures, frames 3 and 4 both show the last one. The test for an empty row must come
        // first, since size() - 1 would wrap around at zero. When the attack has ended, the code
        // goes on to the walking row in the same frame.
        const size_t frame = _attack.Once(Clock::Delta(), FramesPerRow);
        _isAttacking = frame != FramePlayer::Ended;
        if (_isAttacking) return row.empty() ? ShowSingle() : _view->SetSprite(row[std::min(frame, row.size() - 1)]);
    }
    const Frames& row = Row(false);
    if (row.empty()) return ShowSingle();
    // Standing restarts the steps and advances them by no time, which holds the first picture of
    // the row.
    if (!_isMoving) _steps.Restart();
    _view->SetSprite(row[_steps.Loop(_isMoving ? Clock::Delta() : 0.0f, row.size())]);
}

void SummonBody::ShowSingle() {
    if (const SpritePtr& single = SheetsOf(*_look).single) _view->SetSprite(single);
    _view->SetFlip(_facing.x < 0.0f, false);
}
