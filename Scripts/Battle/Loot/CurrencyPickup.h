// A heap of gold or diamonds on the ground. Gold is the run's; diamonds are saved as soon as they arrive.
#pragma once

#include "Battle/Loot/LootVacuumMotion.h"

class CurrencyPickup : public LootVacuumMotion {
public:
    static void SpawnGold(int amount, Vector2 position, std::optional<Vector2> scatterFrom = {});
    static void SpawnDiamond(int amount, Vector2 position, std::optional<Vector2> scatterFrom = {});
    static void PayDiamonds(int amount);  // into the run and the save

private:
    void Grant() override;
};
