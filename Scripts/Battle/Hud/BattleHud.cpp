#include "Battle/Hud/BattleHud.h"

#include "Engine/UI/Canvas.h"
#include "UI/CanvasOrders.h"

void BattleHud::OnEnable() { s_instance = this; }

void BattleHud::OnDisable() {
    if (s_instance == this) s_instance = nullptr;
}

void BattleHud::EnsureCanvas() {
    if (_canvasGo) return;
    _canvasGo = Canvas::Create("BattleCanvas", CanvasOrders::BattleHud).Node();
    CreateVirtualJoystick();
    ApplyResolutionLayoutTuning();
}
