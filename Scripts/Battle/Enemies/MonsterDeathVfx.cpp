/*
 * Shows one picture sequence at a boss's place, scaled to the boss's width and fading as it runs.
 * PlayBossDissolve creates the node with the first frame and adds the component; OnFrame then
 * advances the sequence in real time and destroys the node at its end. The loaded frames are
 * shared by all dissolves, and a count of the enabled ones is kept for those who ask.
 */
#include "Battle/Enemies/MonsterDeathVfx.h"

#include <fmt/format.h>

#include <algorithm>
#include <optional>
#include <vector>

#include "Battle/Units/UnitBody.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Graphics/MeshView.h"
#include "Engine/Graphics/Pictures.h"
#include "Engine/Resources/Resources.h"

namespace {

constexpr const char* ResourcePrefix = "Art/VFX/EnemyDeath/vfx_enemy_dissolve_stars_";
constexpr float DissolveWidthRatio = 2.08f;  // × the boss's width
// Takes over for bosses narrower than 1.5 units, since 1.5 × 2.08 = 3.12.
constexpr float MinBossWorldWidth = 3.12f;
constexpr float Depth = -0.05f;
constexpr int SortingOrder = 85;     // behind the chunks
constexpr float FadedShare = 0.65f;  // of the alpha, by the last frame

SceneState<int> s_playing;

// A frame that fails to load is left out and the later ones move up, so the list may be shorter
// than FrameCount. If it is empty, no dissolve is started.
std::vector<SpritePtr> LoadFrames() {
    std::vector<SpritePtr> frames;
    for (int i = 0; i < MonsterDeathVfx::FrameCount; ++i) {
        if (SpritePtr frame = Resources::LoadSprite(fmt::format("{}{:02}", ResourcePrefix, i))) {
            frames.push_back(std::move(frame));
        }
    }
    if (frames.empty()) Log::Warning("[MonsterDeathVfx] 找不到单词BOSS死亡消散帧序列：{}00–06", ResourcePrefix);
    return frames;
}
ProcessState<std::vector<SpritePtr>> s_frames{LoadFrames};

template <class View>
float WidthOf(const SceneNode& node) {
    // Starts without bounds, so that the first view sets them; beginning with an empty box would
    // draw the origin into the width.
    std::optional<Bounds> all;
    for (const View* view : node.GetAllInChildren<View>(true)) {
        if (view->Node().Name() == UnitBody::LetterHaloName) continue;
        all = all ? all->Including(view->WorldBounds()) : view->WorldBounds();
    }
    return all ? all->Size().x : 0.0f;
}

}  // namespace

void MonsterDeathVfx::PlayBossDissolve(Vector2 worldPos, const SceneNode* sizeReference) {
    if (s_frames->empty()) return;
    SceneNode& node = SceneNode::Create("BossDeathDissolveVfx");
    node.SetPosition(Vector3{worldPos, Depth});
    auto& picture = node.Add<SpriteView>();
    picture.SetSprite(s_frames->front());
    picture.SetSortingOrder(SortingOrder);

    float width = 0.0f;
    if (sizeReference) width = WidthOf<SpriteView>(*sizeReference);
    // Meshes are measured only when the sprites gave no width. If neither does, the minimum width
    // applies.
    if (sizeReference && width <= 0.0f) width = WidthOf<MeshView>(*sizeReference);
    Pictures::FitWidth(picture, std::max(width * DissolveWidthRatio, MinBossWorldWidth));
    node.Add<MonsterDeathVfx>();
}

int MonsterDeathVfx::ActiveDissolveCount() { return *s_playing; }
void MonsterDeathVfx::OnEnable() { ++*s_playing; }
void MonsterDeathVfx::OnDisable() { *s_playing = std::max(*s_playing - 1, 0); }

void MonsterDeathVfx::OnFrame() {
    const auto& frames = *s_frames;
    const size_t frame = _player.Once(Clock::RealDelta(), frames.size());
    // Has to leave here, because the end marker is no index into the frames.
    if (frame == FramePlayer::Ended) return Node().Destroy();
    auto* picture = Get<SpriteView>();
    picture->SetSprite(frames[frame]);
    // Measured against the full sequence, not the number of loaded frames. Frame 3 of 0 to 6 gives
    // 0.5 and an alpha of 0.675; frame 6 ends at 0.35, and then the picture vanishes.
    const float progress = static_cast<float>(frame) / static_cast<float>(FrameCount - 1);
    picture->SetColor(Color::White.WithAlpha(1.0f - FadedShare * progress));
}
