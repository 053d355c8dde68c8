// The base of tests of weapons: a hero whose words give nothing but their form, and time that passes.
#pragma once

#include <gmock/gmock.h>

#include <optional>

#include "Core/BattleGameplayPause.h"
#include "Core/GameManager.h"
#include "Engine/Base/Random.h"
#include "Tests/Support/ArmedHero.h"
#include "Tests/Support/SceneFrame.h"
#include "Tests/Support/TestUnit.h"

class WeaponTest : public testing::Test {
protected:
    void SetUp() override {
        World::Reset();
        GameManager::Instance().ResetRunState();
        Random::Seed(5);
        hero.emplace();
    }
    void TearDown() override {
        hero.reset();
        World::Reset();
        BattleGameplayPause::ClearAll();
    }

    // Equips the words, but only their weapon forms count: the stats that they add are taken away again.
    void ArmPlainly(const std::vector<std::string>& words) {
        hero->Arm(words);
        TotalsOf(*hero->stats) = plain;
    }
    static void Wait(double seconds, double frame = 1.0 / 60.0) {
        for (; seconds > 0.0001; seconds -= frame) SceneFrame(frame);
    }

    std::optional<ArmedHero> hero;
    PlayerTotals plain = [] {
        PlayerTotals totals;
        totals.TotalAtk = 32.0f;
        totals.TotalAttackSpeed = 1.27f;
        totals.TotalCritDmg = 1.0f;
        totals.TotalAttackRange = PlayerStats::BaseAttackRange;
        totals.TotalMaxHp = 100.0f;
        totals.TotalMaxMana = 100.0f;
        return totals;
    }();
};
