// A bare scene for letter monsters and word bosses, stepped fifty times a second.
#pragma once

#include <gtest/gtest.h>

#include <string>

#include "Battle/Boss/WordBossBehaviour.h"
#include "Battle/Enemies/LetterMonsterBehaviour.h"
#include "Engine/Base/Files.h"
#include "Engine/Base/Random.h"
#include "Engine/Resources/Resources.h"
#include "Tests/Support/SceneFrame.h"

// Gives every test an empty world, the resources and random numbers that start from the seed its
// subclass chose. A test places monsters with the static helpers and then lets time pass with
// Wait; the world is emptied again afterwards.
class MonsterTest : public testing::Test {
protected:
    explicit MonsterTest(uint32_t seed) : _seed(seed) {}

    void SetUp() override {
        World::Reset();
        Random::Seed(_seed);
        Resources::Start(Folders::Resources());
    }
    void TearDown() override { World::Reset(); }

    // Wait(1) makes 50 frames. It stops at a thousandth and not at zero, so that what rounding
    // leaves over doesn't add a frame.
    static void Wait(double seconds) {
        for (; seconds > 0.001; seconds -= 0.02) SceneFrame();
    }
    template <class Monster = LetterMonsterBehaviour>
    static Monster& MakeLetter(char letter, Vector2 place, int tier = 0) {
        SceneNode& node = SceneNode::Create("Monster");
        node.SetPosition(place);
        auto& monster = node.Add<Monster>();
        // One tier sets both quality and speed, so a test can't vary them apart through this
        // helper.
        monster.Setup({.letter = letter, .vocabLevel = 1, .qualityTier = tier, .moveSpeedQualityTier = tier});
        return monster;
    }
    static WordBossBehaviour& MakeBoss(const std::string& english, PartOfSpeech part, Vector2 place) {
        WordEntry word;
        word.WordId = 7;
        word.English = english;
        word.PartOfSpeechList = {part};
        return WordBossBehaviour::Create(word, 1, place);
    }

private:
    uint32_t _seed;
};
