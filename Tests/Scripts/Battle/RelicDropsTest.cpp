/*
 * Checks which words monsters and altars drop as relics, and how a relic on the ground offers
 * itself to the player. A small word book is saved for each test and a live run is set up on it,
 * because drops come from the current book. The pool sorts words by length, the drops place them
 * in the scene, and a relic in reach announces itself through a notice. The fixture answers that
 * notice in place of the user interface, and the tests then close the prompt or collect the relic.
 */
#include <gmock/gmock.h>

#include "Battle/Loot/RelicGroundHint.h"
#include "Battle/Loot/RelicPickup.h"
#include "Battle/Loot/TempRelicDrops.h"
#include "Battle/Loot/TempRelicPool.h"
#include "Battle/Player/PlayerHealth.h"
#include "Battle/Player/RelicBag.h"
#include "Battle/Player/RelicEquipment.h"
#include "Battle/Units/BattleNotices.h"
#include "Core/GameManager.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Base/Random.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Physics/PhysicsBody.h"
#include "Tests/Scripts/Data/SaveFolder.h"
#include "Tests/Support/SceneFrame.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

class RelicDropsTest : public SaveFolder {
protected:
    void SetUp() override {
        SaveFolder::SetUp();
        // Five of these eight should reach the pool: the second cat differs only in case, door is
        // excluded whatever its case, and the last word doesn't appear either.
        PutBook(1, {"cat", "Cat", "DOOR", "planet", "be", "weather", "adventurous", "éé"});
        Start();
        // A fixed seed makes the random choices the same in each run.
        Random::Seed(3);
        Game().CurrentVocabId = 1;
        Game().IsRunLive = true;
        drops = &SceneNode::Create("Director").Add<TempRelicDrops>();
    }
    void TearDown() override {
        // The notices outlive the fixture and their listeners use it, so they are removed before
        // it goes.
        BattleNotices::RelicReached.Remove(_showing);
        BattleNotices::GuideBusyAsked.Remove(_asked);
        SaveFolder::TearDown();
    }

    static GameManager& Game() { return GameManager::Instance(); }
    static std::vector<int> Lengths(const std::vector<TempRelicPoolEntry>& entries) {
        std::vector<int> lengths;
        for (const TempRelicPoolEntry& entry : entries) lengths.push_back(entry.LetterCount);
        return lengths;
    }
    static std::vector<std::string> OnTheGround() {
        std::vector<std::string> words;
        for (const RelicPickup* relic : Scene::FindAll<RelicPickup>()) words.push_back(relic->Item().English);
        return words;
    }

    SceneNode& MakePlayer() {
        SceneNode& player = SceneNode::Create("Player");
        player.SetTag("Player");
        // Far from the origin, where most tests put their relics, so nothing is offered before the
        // first visit.
        player.SetPosition(Vector2{20.0f, 0.0f});
        player.Add<PhysicsBody>();
        player.Add<BoxCollider>();
        player.Add<PlayerHealth>();
        player.Add<RelicEquipment>().ApplyStarterFromGameManager();
        // Does what the card on screen would do: confirms that it opened, and notes the word and
        // the relic. The card is always the latest one offered.
        _showing = BattleNotices::RelicReached.Add([this](RelicPickup& relic) {
            relic.NotifyPromptOpened();
            offered.push_back(relic.Item().English);
            card = relic;
        });
        _asked = BattleNotices::GuideBusyAsked.Add([this](bool& isBusy) { isBusy = guideIsBusy; });
        return player;
    }
    // Jumps to the place and runs a few frames so that the relics notice. The player stays there,
    // so a second visit to the same place is no new arrival.
    static void Visit(SceneNode& player, Vector2 place) {
        player.SetPosition(place);
        for (int i = 0; i < 4; ++i) SceneFrame();
    }

    TempRelicDrops* drops = nullptr;
    std::vector<std::string> offered;
    Ref<RelicPickup> card;
    bool guideIsBusy = false;

private:
    Subscription _showing, _asked;
};

// --- Which words drop ---

TEST_F(RelicDropsTest, BetterMonstersDropLongerWords) {
    const TempRelicPool pool = TempRelicPool::OfBook(1);
    EXPECT_THAT(Lengths(pool.Entries()), ElementsAre(3, 6, 2, 7, 11)) << "each once, without the excluded 'door'";
    // Short words up to 3 letters go to tier 0, 6 and 7 letters to tier 1, and 11 to tier 2 and
    // above. A negative tier takes the whole pool.
    EXPECT_THAT(Lengths(pool.ForMonsterTier(0)), ElementsAre(3, 2));
    EXPECT_THAT(Lengths(pool.ForMonsterTier(1)), ElementsAre(6, 7));
    EXPECT_THAT(Lengths(pool.ForMonsterTier(2)), ElementsAre(11));
    EXPECT_THAT(Lengths(pool.ForMonsterTier(5)), ElementsAre(11));
    EXPECT_EQ(pool.ForMonsterTier(-1).size(), 5u);
    EXPECT_THAT(TempRelicPool::OfBook(0).ForMonsterTier(0), IsEmpty());

    // Without a fitting length the nearest ones drop.
    const std::vector<WordEntry> words = {{.WordId = 0, .English = "market"}, {.WordId = 1, .English = "chocolate"}};
    const TempRelicPool few(1, words);
    EXPECT_THAT(Lengths(few.ForMonsterTier(0)), ElementsAre(6));
    EXPECT_THAT(Lengths(few.ForMonsterTier(3)), ElementsAre(9));
    // Two words can't fill three groups of length. A group without its own word must not repeat
    // one already picked.
    EXPECT_THAT(Lengths(few.PickOneOfEachLength()), ElementsAre(6, 9)) << "no word twice";
}

TEST_F(RelicDropsTest, AnAltarDropsOneOfEachLengthAroundItself) {
    EXPECT_TRUE(drops->TrySpawnAltarRewards({10.0f, 10.0f}));
    EXPECT_THAT(OnTheGround(),
                UnorderedElementsAre(testing::AnyOf("cat", "be"), testing::AnyOf("planet", "weather"), "adventurous"));
    for (const RelicPickup* relic : Scene::FindAll<RelicPickup>()) {
        // The relics lie on a circle around the altar, not on top of it.
        EXPECT_NEAR(Distance(relic->Node().Position(), Vector2{10.0f, 10.0f}), 2.4f, 0.001f);
        // The rolled quality is also remembered by word for the run and must match what lies on
        // the ground.
        EXPECT_EQ(Game().RelicQualityByWordId[relic->Item().WordId], relic->Item().QualityTier);
    }
}

TEST_F(RelicDropsTest, NothingDropsOutsideOfARun) {
    Game().IsRunLive = false;
    EXPECT_FALSE(drops->TrySpawnForMonster({}, 0));
    EXPECT_FALSE(drops->TrySpawnAltarRewards({}));
    EXPECT_FALSE(drops->SpawnWord(99, 0, {})) << "no such word";
    EXPECT_THAT(OnTheGround(), IsEmpty());
    Game().IsRunLive = true;
    EXPECT_TRUE(drops->TrySpawnForMonster({}, 1));
    EXPECT_THAT(OnTheGround(), ElementsAre(testing::AnyOf("planet", "weather")));
}

// --- Picking them up ---

TEST_F(RelicDropsTest, ARelicOffersItselfOncePerVisit) {
    SceneNode& player = MakePlayer();
    ASSERT_TRUE(drops->SpawnWord(0, 0, {}));
    // While the guide is busy the relic holds back, but the visit isn't used up: it offers itself
    // as soon as the guide is done, without the player leaving.
    guideIsBusy = true;
    Visit(player, {});
    EXPECT_THAT(offered, IsEmpty());
    guideIsBusy = false;
    Visit(player, {});
    EXPECT_THAT(offered, ElementsAre("cat"));
    card->NotifyPromptClosed();
    // A step of 0.1 stays within reach, so the closed card doesn't open again. Only leaving and
    // returning brings the second offer.
    Visit(player, {0.1f, 0.0f});
    EXPECT_EQ(offered.size(), 1u);
    Visit(player, {20.0f, 0.0f});
    Visit(player, {});
    EXPECT_EQ(offered.size(), 2u);

    card->CollectToBag();
    EXPECT_EQ(player.Get<RelicBag>()->Relics().size(), 1u);
    EXPECT_THAT(OnTheGround(), IsEmpty());
}

TEST_F(RelicDropsTest, TwoRelicsInOnePlaceAreOfferedInTurn) {
    SceneNode& player = MakePlayer();
    ASSERT_TRUE(drops->SpawnWord(0, 0, {}));
    // Only 0.2 apart, so the player reaches both at once and still gets a single offer.
    ASSERT_TRUE(drops->SpawnWord(4, 0, {0.2f, 0.0f}));
    Visit(player, {});
    EXPECT_EQ(offered.size(), 1u);
    // Equipping the first relic frees the turn for the second, although the player hasn't moved.
    EXPECT_TRUE(card->TryCollectToEquip());
    Visit(player, {});
    EXPECT_EQ(offered.size(), 2u);
}

TEST_F(RelicDropsTest, ARelicThatDoesntFitStaysAndIsOfferedAgain) {
    SceneNode& player = MakePlayer();
    ASSERT_TRUE(drops->SpawnWord(5, 0, {}));
    Visit(player, {});
    const auto& equipment = *player.Get<RelicEquipment>();
    // The hint says how much is missing, here 1 capacity. The failed attempt below leaves the
    // relic on the ground for another visit.
    EXPECT_EQ(RelicGroundPickupRules::FormatEquipDisabledHint(equipment, card->Item()), "差 1 容量可装配");
    EXPECT_FALSE(card->TryCollectToEquip());
    Visit(player, {20.0f, 0.0f});
    Visit(player, {});
    EXPECT_EQ(offered.size(), 2u);

    // This longer word gets no hint, so it could be equipped: length alone doesn't decide what
    // fits.
    const RunRelicItem bringsCells = RunRelicItem::Create(-1, "adventurous", 1, false, 0);
    EXPECT_EQ(RelicGroundPickupRules::FormatEquipDisabledHint(equipment, bringsCells), "");
}

TEST(RelicGroundHint, LightsUpAgainAndAgain) {
    // The light returns every 1.05 s. The first pulse is dark until 0.4 s, brightest at 0.54 s and
    // down to half at 0.67 s.
    for (const float start : {0.4f, 1.45f, 2.5f}) {
        EXPECT_LT(RelicGroundHint::PulseAlpha(start - 0.01f), 0.001f);
        EXPECT_NEAR(RelicGroundHint::PulseAlpha(start + 0.14f), 1.0f, 0.01f);
        EXPECT_NEAR(RelicGroundHint::PulseAlpha(start + 0.27f), 0.5f, 0.01f);
    }
}

}  // namespace
