// A thin bar over a unit's head that shows its hit points. It hangs on the unit and goes with it. In a crowd only the
// nearest ones are seen, and none while the canvas of labels is hidden.
#pragma once

#include <optional>

#include "Battle/Units/BattleUnit.h"
#include "Battle/Units/NonBodyOverlay.h"

class SpriteView;

class MonsterHpBar : public NonBodyOverlay {
public:
    struct Look {
        float width = 0.72f, height = 0.07f;  // in the unit's own size
        float offsetY = 0.45f;
        std::optional<Color> fill;  // green unless given
        bool isBoss = false;        // framed, and what was lost drains away after a moment
    };
    static MonsterHpBar& Create(BattleUnit& unit, const Look& look);

    void OnEnable() override;
    void OnDisable() override;

private:
    friend class MonsterHpBarDriver;

    SpriteView& AddLayer(const char* name, Vector2 size, Color color, int order);
    void Tick(bool mayBeSeen, float realDelta);
    void Drain(float hp, float realDelta);
    void SetVisible(bool visible);
    void Fill(SpriteView& layer, float level) const;
    void KeepSize();
    Bounds Room() const;  // in the world

    Ref<BattleUnit> _unit;
    Look _look;
    SpriteView* _fill = nullptr;
    SpriteView* _ghost = nullptr;    // what was lost lately; bosses only
    Vector2 _restScale{1.0f, 1.0f};  // the unit's at the start: later it only squashes or swells
    float _shownHp = 1.0f, _ghostHp = 1.0f;
    float _holdRemain = 0.0f;  // real seconds until the ghost drains
    bool _isVisible = true;
};

namespace BossHpBarLayout {

inline constexpr float Height = 0.2f, OffsetY = 1.72f;
float WidthForWordWidth(float wordWidth);
Bounds RoomOver(const SceneNode& boss, float wordWidth);  // in the world, frame included

}  // namespace BossHpBarLayout
