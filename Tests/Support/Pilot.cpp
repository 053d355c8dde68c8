/*
 * Plays a run on its own, by keys, pointer and taps as a player would. Every tenth of a second
 * Play decides once and lets the game go on: while the clock runs it looks for an enemy, walks,
 * drinks and casts; while it stands still it answers the window that is open. After each step it
 * updates a diary, from which the reports are made, and it stops when the run is over or something
 * looks wrong. The battle has to be there before a pilot is made, since the hero and the map are
 * looked up once.
 */
#include "Tests/Support/Pilot.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

#include "Battle/Boss/WordBossBehaviour.h"
#include "Battle/Player/PlayerInventory.h"
#include "Battle/Player/RelicBag.h"
#include "Battle/Player/RelicEquipment.h"
#include "Battle/Skills/SkillController.h"
#include "Battle/Spelling/SpellingChallengeOverlay.h"
#include "Battle/Units/BattleEnemyRegistry.h"
#include "Battle/Units/BattlePlayerSideThreatQueries.h"
#include "Battle/Units/MonsterCombatState.h"
#include "Battle/Units/WalkSlide.h"
#include "Core/BattleGameplayPause.h"
#include "Core/GameEvents.h"
#include "Core/GameManager.h"
#include "Core/ItemType.h"
#include "Core/SkillCatalog.h"
#include "Data/DataServiceLocator.h"
#include "Data/Words/WordEntry.h"
#include "Engine/App/Screen.h"
#include "Engine/Base/Random.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/Physics/Collider.h"
#include "Engine/UI/UiText.h"

namespace {

constexpr double Moment = 0.1;          // seconds between two decisions
constexpr double AttentionLasts = 1.0;  // or its lack
constexpr double LongestPause = 30.0, LongestStuck = 20.0;
constexpr double BetweenLooks = 2.0;  // at the way to the boss

constexpr float Sight = 16.0f;
constexpr float Leeway = 1.0f, TooNear = 4.0f;
constexpr float OffersWithin = 8.0f;  // the buttons that hover over places
// A shooter 15 units away counts as 6 and so comes before a melee monster at 7.
constexpr float ShooterFirst = 0.4f;  // a shooter counts as being at this share of its distance
constexpr float HurtShare = 0.5f;
constexpr double BetweenPotions = 4.0;  // they heal little by little
constexpr double WayLasts = 0.7;
constexpr double SeeksFor = 4.0;  // an enemy that has gone out of sight
constexpr float WaypointReached = 0.5f;

constexpr double StuckAfter = 1.0;
constexpr double TriesOneWayFor = 0.35;
constexpr double IdleAfter = 4.0;
constexpr float IdlersWithin = 7.0f;

// Windows that nobody has to answer.
constexpr uint32_t Closable = BattleGameplayPause::CharacterPanel | BattleGameplayPause::Backpack |
                              BattleGameplayPause::Shop | BattleGameplayPause::RelicDetail |
                              BattleGameplayPause::QuitConfirm;

// A skill's slot is its index here, as a quick bar slot is in the list below.
constexpr std::array SkillKeys = {Key::V, Key::B, Key::N, Key::M};
constexpr std::array QuickKeys = {Key::Digit1, Key::Digit2, Key::Digit3, Key::Digit4};

bool IsHealing(ItemType item) { return item == ItemType::SmallHpPotion || item == ItemType::LargeHpPotion; }
bool IsStrengthening(ItemType item) {
    return item == ItemType::AttackPotion || item == ItemType::AttackSpeedPotion || item == ItemType::DefensivePotion;
}

// The distance from an enemy, in units, at which the weapon works best.
float GoodDistance(RelicDeliveryForm weapon) {
    switch (weapon) {
        case RelicDeliveryForm::Slash:
        case RelicDeliveryForm::OrbitShield: return 2.0f;
        case RelicDeliveryForm::BlackHole:
        case RelicDeliveryForm::Mine: return 6.0f;
        case RelicDeliveryForm::Boomerang: return 11.0f;
        default: return 13.0f;
    }
}

Vector2 PlaceOf(const BattleUnit& unit) { return unit.Node().Position(); }

std::string TextIn(const SceneNode& node) {
    const auto* text = node.GetInChildren<UiText>();
    return text ? text->Text() : "";
}

// Setting bit 0x20 makes the letter small, so 'C' and 'c' both give the key two after A.
Key LetterKey(char letter) { return static_cast<Key>(static_cast<int>(Key::A) + (letter | 0x20) - 'a'); }

// The word in the open challenge as far as it can be read, with dots for what is missing: "a.p.e".
std::string ReadCells() {
    // Stays empty when no challenge is open. Spell takes a cell's index for that of its letter, so
    // every cell has to add exactly one character.
    std::string seen;
    const SceneNode* row = GameDriver::FindElement("LettersRow");
    if (!row) return seen;
    for (const SceneNode* cell : row->Children()) seen += cell->Name() == "Blank" ? "." : TextIn(*cell);
    return seen;
}

bool Fits(std::string_view word, std::string_view cells) {
    // Lengths have to agree too: "a.p.e" fits "apple" but not "ape".
    return std::ranges::equal(word, cells, [](char letter, char cell) { return cell == '.' || letter == cell; });
}

// The book's word that has this meaning and fits the cells.
const WordEntry* Remember(const std::string& meaning, const std::string& cells) {
    const auto& book = DataServiceLocator::Dict()->GetVocabEntries(GameManager::Instance().CurrentVocabId);
    const auto word = std::ranges::find_if(book, [&](const WordEntry& entry) {
        // The text on the screen may go on after the definition, so its beginning is enough. An
        // empty definition would match every text, hence the first test.
        return !entry.Definition.empty() && meaning.starts_with(entry.Definition) && Fits(entry.English, cells);
    });
    return word == book.end() ? nullptr : &*word;
}

}  // namespace

// Its listeners point to this pilot, so it has to stay where it is until the destructor takes them
// off.
Pilot::Pilot(GameDriver& game, Talents talents)
    : _game(game), _talents(talents), _hero(BattleUnits::Player()), _map(BattleMapCache::Current()) {
    _game.TakeWorstFrame();  // that of the load screen
    _onKill = GameEvents::OnLetterMonsterKilled.Add([this](const LetterMonsterKill&) { ++_diary.kills; });
    _onBoss = GameEvents::OnBossKilled.Add([this](int) { ++_diary.bosses; });
    _onEnd = GameEvents::OnRunEnded.Add([this](bool victory) { _diary.victory = victory; });
}

Pilot::~Pilot() {
    GameEvents::OnLetterMonsterKilled.Remove(_onKill);
    GameEvents::OnBossKilled.Remove(_onBoss);
    GameEvents::OnRunEnded.Remove(_onEnd);
}

// Can be called again to go on with the same run: after 100 seconds, another 60 make the diary say
// 160.
void Pilot::Play(double seconds, const std::function<void()>& onMoment) {
    const double began = Clock::Now(), before = _diary.played;
    // Starts anew with each call, or the time a test spends between two calls would count as a
    // pause.
    _wentOnAt = Clock::RealNow();
    // Any result ends the loop, a defeat as well: this asks whether there is a result, not which.
    while (_hero && _map && !_diary.victory && _diary.trouble.empty() && Clock::Now() < began + seconds) {
        const double now = Clock::Now();
        // At a scale of 0 game time stands still, which is when windows want an answer.
        if (Clock::Scale() > 0.0f) Act();
        else AnswerWindow();
        _game.Run(Moment);

        if (Clock::Now() > now) _wentOnAt = Clock::RealNow();
        // In real seconds, because the game's clock can't measure its own standstill.
        _diary.longestPause = std::max(_diary.longestPause, Clock::RealNow() - _wentOnAt);
        _diary.played = before + Clock::Now() - began;
        if (_hero) _diary.lowestHp = std::min(_diary.lowestHp, _hero->HpNormalized());
        NoticeTrouble();
        if (onMoment) onMoment();
    }
    // Lets go of the arrow keys, or the hero would walk on after the pilot has stopped.
    Steer({});
}

RunReport Pilot::Report() const {
    const GameManager& run = GameManager::Instance();
    const auto count = [](const std::vector<int>& ids) { return static_cast<int>(ids.size()); };
    // After the last of 5 tasks the index may be 5 itself; the cap below then reports task 5 and
    // not 6.
    const int tasks = count(run.RunTaskWordIds);
    // There are three cases: no result yet, won and lost. Only the first leaves both of these
    // false.
    const bool hasWon = _diary.victory.value_or(false), hasLost = _diary.victory && !hasWon;
    const auto* worn = _hero ? _hero->Get<RelicEquipment>() : nullptr;
    const auto* bag = _hero ? _hero->Get<RelicBag>() : nullptr;
    // A defeat with the hero still alive means that time ran out; otherwise the last assailant is
    // named as the end.
    return {.book = run.CurrentVocabId,
            .seconds = _diary.played,
            .task = std::min(run.CurrentTaskIndex + 1, tasks),
            .tasks = tasks,
            .victory = hasWon,
            .end = hasWon    ? "won"
                   : hasLost ? (_hero && !_hero->IsDead() ? RunReport::TimeIsUp : _assailants.Last())
                             : "goes on",
            .level = run.PlayerLevel,
            .seen = static_cast<int>(_diary.words.size()),
            .mastered = count(run.BossCompletedWordIds),
            .misspelled = count(run.RunWrongWordIds),
            .gold = run.RunGold,
            .diamonds = run.RunDiamonds,
            .relics = static_cast<int>((worn ? worn->Englishes().size() : 0) + (bag ? bag->Relics().size() : 0)),
            .worstFrame = _game.TakeWorstFrame(),
            .memory = RunReport::MemoryNow()};
}

std::string Pilot::Details() const {
    std::string text = fmt::format(
        "{} kills, {} bosses, {} casts, {} potions, {} of {} spelled, lowest hp {:.0f} %, stuck {:.1f} s, "
        "longest pause {:.1f} s",
        _diary.kills, _diary.bosses, _diary.casts, _diary.potions, _diary.spelled, _diary.spelled + _diary.misspelled,
        _diary.lowestHp * 100.0f, _diary.stuck, _diary.longestPause);
    for (const std::string& idler : _diary.idlers) text += "\n  idle: " + idler;
    return text;
}

// --- What covers the fight ---

void Pilot::AnswerWindow() {
    // Stops walking first, so no arrow key is still held when the window closes. After that at
    // most one window is dealt with, and the next moment looks afresh.
    Steer({});
    if (_learner.FollowTip()) return;
    if (SpellingChallengeOverlay::IsBlockingGameHotkeys()) {
        // Spell presses nothing when it doesn't know the word, so giving up is still open.
        if (!Spell()) _game.Tap("放弃挑战");
    } else if (SpendWhatItHas()) {
        return;
    } else if (GameDriver::FindElement("RelicPickupBagBtn")) {
        _game.Tap("RelicPickupEquipBtn");
        _game.Tap("RelicPickupBagBtn");                     // when it doesn't fit
    } else if (BattleGameplayPause::HasReason(Closable)) {  // first, for it may cover the choice
        // Reached only when SpendWhatItHas found nothing more to do, so points are spent and goods
        // bought before the window closes.
        _game.Press(Key::Escape);
    } else if (const SceneNode* offer = Scene::FindNodeContaining("SkillOfferCard_")) {
        _game.Tap(std::string(offer->Name()));
    }
}

// False when it doesn't know the word.
bool Pilot::Spell() {
    // Read once before typing. The loops below compare with this state to find the gaps and to see
    // when the row has changed.
    const std::string cells = ReadCells();
    const WordEntry* word = Remember(GameDriver::TextOf("Definition"), cells);
    if (!word) return false;
    // Decided once for the whole word, so it is typed either correctly or with a 'q' in each gap.
    const bool knows = Random::Chance(_talents.spells);
    // Counts as seen even if it is then misspelled.
    _diary.words.insert(word->WordId);
    ++(knows ? _diary.spelled : _diary.misspelled);
    for (size_t i = 0; i < cells.size(); ++i) {
        // Only gaps get a key: for "a.p.e" and "apple" these are P and L.
        if (cells[i] == '.') _game.Press(LetterKey(knows ? word->English[i] : 'q'));
    }
    _game.Press(Key::Return);
    // The result stands for a while, and takes no more letters.
    for (int i = 0; i < 30 && GameDriver::FindElement("LettersRow") && ReadCells() == cells; ++i) _game.Step(0.1);
    // Also true after a wrong answer, because the challenge was answered and must not be given up
    // as well.
    return true;
}

// False when nothing is left to do in the window that is open.
bool Pilot::SpendWhatItHas() {
    using enum BattleGameplayPause::Reason;
    // The first of these windows that is open decides alone; the others wait until it is closed.
    if (BattleGameplayPause::HasReason(CharacterPanel)) return _purse.SpendPoints();
    if (BattleGameplayPause::HasReason(Backpack)) return _purse.Tidy();
    return BattleGameplayPause::HasReason(Shop) && _purse.Shop();
}

// --- The fight ---

void Pilot::Act() {
    NoticeIdlers();
    // Drawn once a second and not at each moment, so a careless pilot is careless for a while
    // instead of flickering between both.
    if (Clock::Now() >= _alertUntil) {
        _alertUntil = Clock::Now() + AttentionLasts;
        _isAlert = Random::Chance(_talents.dodges);
    }
    const BattleUnit* enemy = NearestInSight();
    // Opens the window only while no enemy is in sight. Spending follows in AnswerWindow, once the
    // clock stands still.
    if (!enemy && Purse::Points() > 0) return _game.Press(Key::C);
    if (!enemy && _purse.WantsToTidy()) return _game.Press(Key::I);
    _feet.Look();
    const Vector2 way = Way(enemy);
    // Only an alert pilot lets its feet change the way to dodge; otherwise it goes straight on.
    Steer(_isAlert ? _feet.Step(way) : way);
    // Last, because a key press takes a frame, after which the enemy may be gone.
    if (!Drink(enemy) && enemy) Cast(*enemy);
}

Vector2 Pilot::Way(const BattleUnit* enemy) {
    if (!enemy) {
        // Walks on to where it saw the enemy, which may be hidden again after one step aside: turning round each time
        // would lead nowhere.
        const bool seeks = Clock::Now() < _seeksUntil && Distance(_lastSeen, PlaceOf(*_hero)) > 1.0f;
        return seeks ? WayTo(_lastSeen) : WayWhenCalm();
    }
    // With a sword, whose good distance is 2, it closes in beyond 3 units, backs off below 1 and
    // circles in between. The leeway keeps it from swinging to and fro around one exact distance.
    const float distance = Distance(PlaceOf(*enemy), PlaceOf(*_hero));
    const float good = GoodDistance(MainWeapon());
    if (distance > good + Leeway) {
        // Noted only while closing in, for that is when a corner can hide the enemy and the search
        // above takes over.
        _lastSeen = PlaceOf(*enemy);
        _seeksUntil = Clock::Now() + SeeksFor;
        return WayTo(_lastSeen);
    }
    // Without attention it stands still within reach of its weapon and leaves the rest to that.
    if (!_isAlert) return {};
    return distance < good - Leeway ? WayFrom(*enemy) : WayAround(*enemy);
}

Vector2 Pilot::WayWhenCalm() {
    // Errands come before the boss, so the pilot collects what it can before it seeks the fight.
    if (const SceneNode* errand = _errands.Next()) {
        const float distance = Distance(errand->Position(), PlaceOf(*_hero));
        // An errand may be settled from a distance by its button; then there is no need to walk
        // the rest.
        if (distance < OffersWithin && _errands.Use()) return {};
        // Stops 1.2 units short, since walking to the exact point would make the hero tremble
        // around it.
        return distance > 1.2f ? WayTo(errand->Position()) : Vector2{};
    }
    const auto& bosses = BattleEnemyRegistry::Bosses();
    const auto boss = std::ranges::find_if(bosses, [](const Ref<BattleUnit>& unit) { return unit && !unit->IsDead(); });
    return boss != bosses.end() ? WayTo(PlaceOf(**boss)) : Vector2{};
}

RelicDeliveryForm Pilot::MainWeapon() const {
    const auto* relics = _hero->Get<RelicEquipment>();
    // Without relics, or with none that delivers, the index is -1 and the form None, for which
    // GoodDistance answers 13.
    const int weapon = relics ? RelicDeliveryRules::IndexOfNthDelivery(relics->Englishes(), 1) : -1;
    return weapon < 0 ? RelicDeliveryForm::None
                      : RelicDeliveryRules::FormOf(relics->Englishes()[static_cast<size_t>(weapon)]);
}

// What heals, when it is hurt; before a boss also what makes it stronger.
bool Pilot::Drink(const BattleUnit* enemy) {
    const auto* bag = _hero->Get<PlayerInventory>();
    const bool isHurt = _hero->HpNormalized() < HurtShare, facesBoss = enemy && enemy->IsBoss();
    // One wait holds for both kinds of potion, so healing may have to wait for a strengthening one
    // drunk just before.
    if (!bag || (!isHurt && !facesBoss) || Clock::Now() < _nextDrinkAt) return false;
    for (int slot = 0; slot < PlayerInventory::QuickBarSize; ++slot) {
        const std::optional<ItemType> item = bag->GetQuickBarItem(slot);
        if (!item || bag->GetCount(*item) == 0) continue;
        // At 40 % health and with no boss near, a healing potion passes and an attack potion is
        // skipped.
        if (!(isHurt && IsHealing(*item)) && !(facesBoss && IsStrengthening(*item))) continue;
        _nextDrinkAt = Clock::Now() + BetweenPotions;
        ++_diary.potions;
        _game.Press(QuickKeys[static_cast<size_t>(slot)]);
        return true;
    }
    return false;
}

// Casts at most one skill, that of the first slot which is ready and suits the distance.
void Pilot::Cast(const BattleUnit& enemy) {
    const auto* skills = _hero->Get<SkillController>();
    // Points from the enemy to the hero. With the hero at (5, 0) and the enemy at (3, 0) a skill
    // that carries away is aimed at (7, 0), on the far side.
    const Vector2 away = PlaceOf(*_hero) - PlaceOf(enemy);
    for (int slot = 0; skills && slot < SkillLoadout::SlotCount; ++slot) {
        const bool carriesAway = SkillCatalog::IsMobility(skills->GetSkillInSlot(slot));
        // A skill that moves the hero is saved for an enemy within 4 units; further off it would
        // be wasted.
        if (!skills->CanBeginSkillCast(slot) || (carriesAway && away.Length() > TooNear)) continue;
        ++_diary.casts;
        const Key key = SkillKeys[static_cast<size_t>(slot)];
        // A failed draw still casts, but towards a random place on the screen.
        if (!Random::Chance(_talents.aims)) {
            return CastTowards(key, {Random::Range(0.0f, static_cast<float>(Screen::Width())),
                                     Random::Range(0.0f, static_cast<float>(Screen::Height()))});
        }
        // Without aiming, a skill goes for the nearest enemy.
        return carriesAway ? CastTowards(key, Camera::Main()->WorldToScreen(PlaceOf(*_hero) + away)) : _game.Press(key);
    }
}

// The order matters: the pointer moves while the key is held, and letting go casts towards where
// it then is.
void Pilot::CastTowards(Key key, Vector2 pixels) {
    _game.Hold(key);
    _game.Move(pixels);
    // Holds a little past the threshold, or the press would count as a quick cast that ignores the
    // pointer. At half speed it waits twice as long, and never more than 3.3 times.
    _game.Run((SkillAimHelper::HoldAimThresholdSec + 0.1) / std::max(Clock::Scale(), 0.3f));  // longer in slow motion
    _game.Release(key);
}

BattleUnit* Pilot::NearestInSight() const {
    const Vector2 place = PlaceOf(*_hero);
    BattleUnit* nearest = nullptr;
    // Doubles as the limit of sight. It is compared with the weighted distance, so a shooter is
    // noticed up to 40 units away if nothing stands between.
    float best = Sight;
    BattleEnemyRegistry::ForEach([&](BattleUnit& unit) {
        if (unit.IsDead() || !unit.IsMonsterOrBoss() || unit.IsCharmAlly() || unit.IsHiddenFromAim()) return;
        // Those who shoot keep their distance, and do nearly all the damage.
        const bool shoots = unit.UnitKind() == BattleUnit::Kind::RangedMonster;
        const float distance = Distance(PlaceOf(unit), place) * (shoots ? ShooterFirst : 1.0f);
        // Distance comes first because it is cheap; the map is asked only about a unit that would
        // be the new nearest.
        if (distance >= best || !WalkSlide().IsSegmentClear(_map.Get(), place, PlaceOf(unit))) return;
        best = distance;
        nearest = &unit;
    });
    return nearest;
}

// --- Walking ---

Vector2 Pilot::WayTo(Vector2 goal) {
    const Vector2 place = PlaceOf(*_hero);
    // The length doesn't matter, as Steer uses the direction alone.
    if (WalkSlide().IsSegmentClear(_map.Get(), place, goal)) return goal - place;
    // Keeps a way for 0.7 seconds, since a search at every moment would cost far more than
    // following the old one.
    if (Clock::Now() - _wayFoundAt > WayLasts) {
        _wayFoundAt = Clock::Now();
        _map->TryFindShortestWalkPath(place, goal, _way);
        // The hero is already in that cell, and going to its middle first could mean a step back.
        // A single waypoint stays, or there would be none.
        if (_way.size() > 1) _way.erase(_way.begin());  // the middle of the own cell
    }
    while (!_way.empty() && Distance(_way.front(), place) < WaypointReached) _way.erase(_way.begin());
    return _way.empty() ? Vector2{} : _way.front() - place;
}

// Circles the enemy, because every shot hits a hero who stands still. Turns back at walls.
Vector2 Pilot::WayAround(const BattleUnit& enemy) {
    constexpr float Ahead = 1.5f;
    const Vector2 place = PlaceOf(*_hero), towards = (PlaceOf(enemy) - place).Normalized();
    for (int tries = 0; tries < 2; ++tries) {
        // At a right angle to the enemy: towards (1, 0) gives (0, 1), or (0, -1) for the other
        // turn. The turn is kept between calls, so the circle goes on in one direction until a
        // wall stops it; if both sides are blocked it has flipped twice and is as before.
        const Vector2 way = Vector2{-towards.y, towards.x} * _turn;
        if (WalkSlide().IsSegmentClear(_map.Get(), place, place + way * Ahead)) return way;
        _turn = -_turn;
    }
    return {};
}

// Away from the enemy, but where there is room to go on, and not into a corner.
Vector2 Pilot::WayFrom(const BattleUnit& enemy) const {
    constexpr float Room = 8.0f, Stride = 1.0f;
    const Vector2 place = PlaceOf(*_hero), away = (place - PlaceOf(enemy)).Normalized();
    Vector2 best;
    float most = 0.0f;
    // Sixteen directions, 22.5° apart, make the full circle.
    for (int i = 0; i < 16; ++i) {
        const Vector2 way = Math::DirectionOf(22.5f * static_cast<float>(i));
        float room = 0.0f;
        while (room < Room &&
               WalkSlide().IsSegmentClear(_map.Get(), place + way * room, place + way * (room + Stride))) {
            room += Stride;
        }
        // Open ground for 8 units straight away is worth 2, the same sideways 1, and straight away
        // with a wall after 3 units only 0.75, so it rather slips past the side than into a
        // corner.
        const float worth = room / Room * (1.0f + Dot(way, away));
        // Towards the enemy is worth nothing and never wins. With no room anywhere the result is
        // zero, and the hero stays.
        if (worth <= most) continue;
        most = worth;
        best = way;
    }
    return best;
}

// Turns a direction into held arrow keys, which allow eight ways to walk. Zero lets go of all
// four.
void Pilot::Steer(Vector2 direction) {
    // A part of the direction above this presses its key: (0.9, 0.43) holds right and up, (0.95,
    // 0.3) right alone.
    constexpr float Eighth = Math::Pi / 4.0f, Slant = 0.38f;  // sin 22.5°
    // Has to come first, for it sets the time of the last progress, from which the tries below are
    // counted.
    NoticeStuck(direction);
    Vector2 way = direction.Normalized();
    // After 0.8 seconds without progress this is 2. Below 0.35 it is 0, and the wanted way stands.
    const int tries = static_cast<int>((Clock::Now() - _lastMovedAt) / TriesOneWayFor);
    if (direction.SqrLength() > 0.0f && tries > 0) {
        const float wanted = std::atan2(way.y, way.x) / Eighth, nearest = std::round(wanted);
        // Tries the neighbouring eighths in turn, first the one nearer to what was wanted. For
        // 58.5°, which is 1.3 eighths, the nearest is 1: the first try goes to 90° and the second
        // to 0°.
        const float side = (wanted < nearest) == (tries % 2 == 1) ? -1.0f : 1.0f;
        way = {std::cos((nearest + side) * Eighth), std::sin((nearest + side) * Eighth)};
    }
    const auto set = [](Key key, bool held) {
        // Feeds changes only, so a key that stays held isn't pressed anew at each moment.
        if (Input::IsHeld(key) != held) Input::FeedKey(key, held);
    };
    set(Key::Right, way.x > Slant);
    set(Key::Left, way.x < -Slant);
    set(Key::Up, way.y > Slant);
    set(Key::Down, way.y < -Slant);
}

void Pilot::NoticeStuck(Vector2 wanted) {
    // Play steers once more after its loop, which may have ended because the hero is gone.
    if (!_hero) return;
    const Vector2 place = PlaceOf(*_hero);
    const double now = Clock::Now();
    // Measured from the last noted place and not from the last moment, so slow progress adds up to
    // the 0.3 units.
    if (wanted.SqrLength() < 0.01f || Distance(place, _lastPlace) > 0.3f) {
        _lastPlace = place;
        _lastMovedAt = now;
    } else if (now - _lastMovedAt > StuckAfter) {
        // Adds up over the whole run, about a second each time; NoticeTrouble gives up once the
        // sum exceeds 20.
        _diary.stuck += now - _lastMovedAt;
        _lastMovedAt = now;
        // Makes the way count as outdated, so the next WayTo that needs one searches from where
        // the hero is stuck.
        _wayFoundAt = now - WayLasts;
    }
}

// --- What a player would wonder about ---

void Pilot::NoticeTrouble() {
    const auto blame = [this](const std::string& what) {
        _diary.trouble = fmt::format("{}, {:.0f} s into the run, in task {}", what, _diary.played,
                                     GameManager::Instance().CurrentTaskIndex + 1);
    };
    // Stands before the test for the hero, so a standstill is reported even when he is gone. What
    // is written here ends Play.
    if (_diary.longestPause > LongestPause) {
        return blame(fmt::format("the clock stands still (pause {:#x})", BattleGameplayPause::CurrentMask()));
    }
    if (!_hero || !_map) return;
    const Vector2 place = PlaceOf(*_hero);
    if (_diary.stuck > LongestStuck) {
        return blame(fmt::format("the hero walks and gets nowhere at {:.1f}, {:.1f}", place.x, place.y));
    }
    // The search below crosses the map, so it is made only every two seconds, and not for a dead
    // hero.
    if (Clock::Now() < _nextLook || _hero->IsDead()) return;
    _nextLook = Clock::Now() + BetweenLooks;
    for (const Ref<BattleUnit>& boss : BattleEnemyRegistry::Bosses()) {
        if (!boss || boss->IsDead()) continue;
        // Meeting a boss counts its word as seen, whether or not it is ever spelled.
        if (const auto* word = boss->Node().Get<WordBossBehaviour>()) _diary.words.insert(word->Entry().WordId);
        std::vector<Vector2> way;
        if (_map->TryFindShortestWalkPath(place, PlaceOf(*boss), way)) continue;
        blame(fmt::format("no way leads from {:.1f}, {:.1f} to {}", place.x, place.y, boss->Node().Name()));
    }
}

// A melee monster that is near, sees the hero, could walk and doesn't.
void Pilot::NoticeIdlers() {
    const Vector2 hero = PlaceOf(*_hero);
    // Built anew at each moment: a monster that fails one of the tests below drops out, and its
    // waiting starts again from zero.
    std::map<const BattleUnit*, Watched> watched;
    BattleEnemyRegistry::ForEach([&](BattleUnit& unit) {
        const Vector2 place = PlaceOf(unit);
        if (unit.UnitKind() != BattleUnit::Kind::MeleeMonster || Distance(place, hero) > IdlersWithin) return;
        if (unit.IsDead() || unit.IsCharmAlly() || unit.Status()->IsLocomotionFrozen()) return;
        // One that touches the hero has arrived and has no reason to walk.
        if (BattlePlayerSideThreatQueries::IsInPhysicalContact(unit.Node().Get<Collider>(), _hero.Get(), 0.5f)) return;
        if (!WalkSlide().IsSegmentClear(_map.Get(), place, hero)) return;
        const auto known = _watched.find(&unit);
        Watched now{place, Clock::Now()};
        // Keeps the older entry while the monster is within 0.2 units of it, so the time in it is
        // when it came to a stop.
        if (known != _watched.end() && Distance(known->second.place, place) < 0.2f) now = known->second;
        if (Clock::Now() - now.since > IdleAfter) {
            _diary.idlers.push_back(fmt::format("{} at {:.1f},{:.1f}, hero at {:.1f},{:.1f}, after {:.0f} s",
                                                unit.Node().Name(), place.x, place.y, hero.x, hero.y, _diary.played));
            // A start in the future makes the time waited negative, which silences this monster
            // for as long as it stays there.
            now.since = Clock::Now() + 1000.0;  // once each
        }
        watched[&unit] = now;
    });
    _watched = std::move(watched);
}
