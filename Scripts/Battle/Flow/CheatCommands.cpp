/*
 * Runs a typed line as a command: Execute splits it into words, finds the first one in the
 * Commands table and hands the rest to that function. The functions share one signature, so the
 * table can hold plain pointers to them. Each acts directly on the run or on services and answers
 * with a text, which may be a usage hint or the reason why nothing happened. Apply returns that
 * text and also floats it above the player if there is one.
 */
#include "Battle/Flow/CheatCommands.h"

#include <fmt/format.h>

#include <algorithm>
#include <unordered_set>
#include <vector>

#include "Audio/GameMusic.h"
#include "Battle/Features/RuneSpringZone.h"
#include "Battle/Feedback/FloatingLabel.h"
#include "Battle/Feedback/LabelsCanvas.h"
#include "Battle/Flow/BattleRun.h"
#include "Battle/Loot/CurrencyPickup.h"
#include "Battle/Loot/MonsterLoot.h"
#include "Battle/Loot/TempRelicPool.h"
#include "Battle/Player/PlayerController.h"
#include "Battle/Player/PlayerInventory.h"
#include "Battle/Summons/AllySummonUnit.h"
#include "Core/GameManager.h"
#include "Core/ItemMeta.h"
#include "Core/VocabEconomyProfile.h"
#include "Data/DataServiceLocator.h"
#include "Data/Words/VocabRegistry.h"
#include "Engine/Base/Numbers.h"
#include "Engine/Base/Text.h"
#include "Engine/Physics/PhysicsBody.h"

namespace {

// Includes the full-width space, which Chinese input methods type.
constexpr const char* WhiteSpace = " \t\u3000";
constexpr const char* NoPlayer = "角色未初始化";
constexpr float FeedbackSeconds = 2.6f, FeedbackSize = 18.0f;

constexpr int GivenExp = 5000, GivenMoney = 10000, GivenItems = 20;
constexpr float ChestRadius = 15.0f, ChestSpacing = 2.8f;
constexpr int ChestCount = 20;

using Words = std::vector<std::string>;  // what follows the command

// "50", "+50" and "+ 50" are the same amount.
std::string AmountIn(const Words& words) {
    // Splitting turns "+ 50" into two words, so a lone plus sign is skipped. With nothing after it
    // the result is empty, which the callers answer with their usage text.
    const size_t at = !words.empty() && words[0] == "+" ? 1 : 0;
    return at < words.size() ? words[at] : "";
}

// --- The fight ---

std::string Stop(BattleRun& run, const Words&) {
    if (!run.spawner) return "";
    // The spawner's own state decides the direction. Switching back on just resumes spawning; what
    // was cleared does not return.
    if (!run.spawner->IsSpawningEnabled()) {
        run.spawner->SetMonsterSpawningEnabled(true);
        return "已恢复字母怪刷新";
    }
    // Spawning stops before the clearing, so that no new monsters join those being removed.
    run.spawner->SetMonsterSpawningEnabled(false);
    run.spawner->ClearAllSpawnedMonsters();
    if (run.boss) {
        run.boss->Node().Destroy();
        // The HUD and the music follow the boss separately, so both are told that it is gone.
        run.hud->SetCurrentBoss(nullptr);
        if (GameMusic* music = GameMusic::Instance()) music->ExitBossEncounter();
    }
    for (const AllySummonUnit* ally : Scene::FindAll<AllySummonUnit>()) ally->Node().Destroy();
    return "已停止刷怪并清除怪物（再输入 stop 可恢复刷新）";
}

std::string ToggleBars(BattleRun&, const Words&) {
    if (!Scene::FindNode(LabelsCanvas::Name)) return "未找到 LabelsCanvas";
    LabelsCanvas::SetShown(!LabelsCanvas::IsShown());
    return LabelsCanvas::IsShown() ? "已显示血条/标签层" : "已隐藏血条/标签层";
}

// --- The player ---

std::string ToggleFlying(BattleRun& run, const Words&) {
    if (!run.player) return NoPlayer;
    auto* controller = run.OfPlayer<PlayerController>();
    if (!controller) return "移动系统不可用";
    controller->SetFlyCheat(!controller->IsFlyCheatEnabled());
    // Reads the state back from the controller, so the answer reports what is in force after the
    // switch.
    return controller->IsFlyCheatEnabled() ? "飞行已开启：无视地形，移速+200%" : "飞行已关闭";
}

std::string GoToSpring(BattleRun& run, const Words&) {
    auto* body = run.OfPlayer<PhysicsBody>();
    if (!body) return NoPlayer;
    const auto springs = Scene::FindAll<RuneSpringZone>();
    const auto distance = [&](const RuneSpringZone* spring) {
        // Squared distances order the springs just as real ones would, without a square root.
        return SqrDistance(Vector2(spring->Node().Position()), body->Position());
    };
    // With no springs in the scene this yields the end iterator, which must be tested before it is
    // dereferenced.
    const auto nearest = std::ranges::min_element(springs, {}, distance);
    if (nearest == springs.end()) return "未找到回血符文泉";
    body->Teleport((*nearest)->Node().Position());
    return "已传送到回血符文泉";
}

// --- What a run brings ---

std::string GiveExp(BattleRun& run, const Words&) {
    int& exp = run.Game().RunExp;
    // Saturates, so that repeated use near the largest int stops there and doesn't overflow.
    exp = Math::AddSaturated(exp, GivenExp);  // RunLevelUps turns it into levels
    return "+5000经验";
}

std::string GiveItems(BattleRun& run, const Words&) {
    if (!run.player) return NoPlayer;
    auto* inventory = run.OfPlayer<PlayerInventory>();
    if (!inventory) return "背包系统不可用";
    for (const ItemType type : ItemMeta::AllButGold()) inventory->AddCount(type, GivenItems);
    return "已添加全部物品各20个";
}

std::string PlaceChests(BattleRun& run, const Words&) {
    if (!run.player) return NoPlayer;
    if (!run.map) return "地图未初始化";
    // May place fewer than asked where free ground is short; the answer then gives the real
    // number.
    const int placed = run.map->SpawnTreasureChestsAround(run.PlayerPosition(), ChestRadius, ChestCount, ChestSpacing);
    if (placed < ChestCount) return fmt::format("已生成{}个宝箱（附近空地不足）", placed);
    return "已在周围生成20个宝箱";
}

std::string GiveMoney(BattleRun& run, const Words&) {
    int& gold = run.Game().RunGold;
    gold = Math::AddSaturated(gold, GivenMoney);
    // Gold is added to the run's counter here, whereas diamonds go through CurrencyPickup.
    CurrencyPickup::PayDiamonds(GivenMoney);
    return "+10000金币 +10000钻石";
}

std::string GiveDiamonds(BattleRun&, const Words& words) {
    // An unreadable amount becomes 0, so it ends in the same usage text as zero or a negative
    // number.
    const int amount = Numbers::ParseInt(AmountIn(words)).value_or(0);
    if (amount <= 0) return "用法: diamond 数量";
    CurrencyPickup::PayDiamonds(amount);
    return fmt::format("+{}钻石", amount);
}

std::string ScaleRelicDrops(BattleRun& run, const Words& words) {
    const float mul = Numbers::ParseFloat(AmountIn(words)).value_or(0.0f);
    if (mul <= 0.0f) return "用法: droprate 倍数";
    MonsterLoot::SetTempRelicDropCheatMul(mul);
    const auto percent = [&](int tier) {
        // The product is capped at 1 before it becomes a percentage: a chance of 0.4 with a
        // multiplier of 3 shows 100, not 120.
        return Numbers::UpTo(std::min(1.0f, mul * VocabEconomyProfile::GetTempRelicDropChance(tier)) * 100.0f, 1);
    };
    return fmt::format("法宝掉率×{}（灰≈{}% 金≈{}% · 当局词库池{}词）", Numbers::UpTo(mul, 2), percent(0), percent(3),
                       TempRelicPool::OfBook(run.Game().CurrentVocabId).Entries().size());
}

// --- Mastered words ---

// Masters words from the beginning of a book, until a percentage of it is mastered.
std::string MasterWords(BattleRun& run, const Words& words) {
    // Yields nothing both for a missing word and for one that isn't a number, so one test covers
    // both.
    const auto number = [&](size_t i) { return i < words.size() ? Numbers::ParseInt(words[i]) : std::nullopt; };
    if (!number(0) || !number(1)) return "用法: unlock 词库等级 百分率";
    const int vocabId = *number(0), percent = Math::Clamp(*number(1), 0, 100);
    const VocabMeta* book = VocabRegistry::GetMeta(vocabId);
    if (!book) return fmt::format("无效词库等级: {}", vocabId);
    if (!VocabRegistry::IsPlayable(vocabId)) return book->Name + "尚未开放";
    DictService* dict = DataServiceLocator::Dict();
    IDataService* data = DataServiceLocator::Data();
    // Besides reporting an empty book, this keeps the count above zero for the division at the
    // end.
    if (!dict || !data || dict->GetVocabEntries(vocabId).empty()) return book->Name + "词表为空";

    const std::vector<WordEntry>& entries = dict->GetVocabEntries(vocabId);
    std::unordered_set<int> masteredIds;
    for (const auto* record : data->QueryVocabProgress(vocabId, VocabProgressStatus::Mastered)) {
        masteredIds.insert(record->WordId);
    }
    // Collected in the order of the book, so that cutting the list later keeps its earliest
    // unmastered words.
    std::vector<int> others;
    for (const WordEntry& word : entries) {
        if (!masteredIds.contains(word.WordId)) others.push_back(word.WordId);
    }
    // Rounds up: 33 percent of 250 words is 82.5, and (8250 + 99) / 100 gives 83. At 100 percent
    // the target is exactly the count.
    const size_t count = entries.size(), target = (count * static_cast<size_t>(percent) + 99) / 100;
    // The comparison guards the unsigned subtraction. With 100 words mastered and a target of 83,
    // added is 0, so mastery is not taken away.
    const size_t mastered = count - others.size(), added = target > mastered ? target - mastered : 0;
    if (added > 0) {
        // Can only shorten the list, because the target is at most the count and so added is at
        // most the number of unmastered words.
        others.resize(added);
        data->SetVocabProgressStatusBatch(vocabId, others, VocabProgressStatus::Mastered);
    }
    // The spawner is refreshed just when the changed book is the one being played.
    if (run.spawner && vocabId == run.Game().CurrentVocabId) run.spawner->RefreshUnlockProgress(vocabId);

    const size_t now = mastered + added;
    const std::string share = Numbers::Fixed(100.0f * static_cast<float>(now) / static_cast<float>(count), 0);
    return added > 0 ? fmt::format("{}掌握→{}/{}（{}%）+{}", book->Name, now, count, share, added)
                     : fmt::format("{}已掌握 {}/{}（{}%），无需提升", book->Name, now, count, share);
}

constexpr struct {
    std::string_view name;
    std::string (*run)(BattleRun& run, const Words& words);
} Commands[] = {
    {"stop", Stop},          {"levelup", GiveExp},          {"item", GiveItems},
    {"fly", ToggleFlying},   {"hpup", GoToSpring},          {"bars", ToggleBars},
    {"box", PlaceChests},    {"money", GiveMoney},          {"diamond", GiveDiamonds},
    {"unlock", MasterWords}, {"droprate", ScaleRelicDrops},
};

std::string Execute(BattleRun& run, std::string_view line) {
    Words words = Text::SplitClean(line, WhiteSpace);
    if (words.empty()) return "请输入秘籍";
    // Copied before the erase, which shifts the remaining words forward and leaves just the
    // arguments.
    const std::string name = words.front();
    words.erase(words.begin());
    for (const auto& command : Commands) {
        // Upper and lower case are equal, so "STOP" finds "stop".
        if (Text::EqualsIgnoringCase(command.name, name)) return command.run(run, words);
    }
    return "无效的秘籍";
}

}  // namespace

std::string CheatCommands::Apply(BattleRun& run, std::string_view line) {
    const std::string feedback = Execute(run, line);
    // Tested after the command has run. An empty answer, as from stop without a spawner, shows no
    // label.
    if (run.player && !feedback.empty()) {
        FloatingLabel::Create(run.player.Get(), feedback,
                              {.lifetimeSeconds = FeedbackSeconds, .fontSize = FeedbackSize});
    }
    return feedback;
}
