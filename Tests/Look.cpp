// Plays the game by a few words and shows what a player would see. DEVELOPERS.md tells how to use it.
#include <fmt/format.h>

#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "Battle/Map/BattleMap.h"
#include "Battle/Player/PlayerHealth.h"
#include "Battle/Units/CombatImpact.h"
#include "Core/GameManager.h"
#include "Core/SkillId.h"
#include "Data/TutorialConfig.h"
#include "Data/Words/VocabRegistry.h"
#include "Engine/App/Application.h"
#include "Engine/App/Screen.h"
#include "Engine/Audio/Audio.h"
#include "Engine/Base/EnumNames.h"
#include "Engine/Base/Files.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/Numbers.h"
#include "Engine/Base/Random.h"
#include "Engine/Base/Text.h"
#include "Engine/Graphics/Renderer.h"
#include "Engine/Scene/SceneNode.h"
#include "Engine/Scene/Scenes.h"
#include "Engine/UI/UiRect.h"
#include "Engine/UI/UiText.h"
#include "Game.h"
#include "Platform/GameBootLoadingScreen.h"
#include "Tests/Support/DailyPlayer.h"
#include "Tests/Support/EffectsGallery.h"
#include "Tests/Support/FeatureGallery.h"
#include "Tests/Support/GameDriver.h"
#include "Tests/Support/HitGallery.h"
#include "Tests/Support/HudGallery.h"
#include "Tests/Support/InterfaceGallery.h"
#include "Tests/Support/Learner.h"
#include "Tests/Support/LessonsGallery.h"
#include "Tests/Support/LongFrames.h"
#include "Tests/Support/LootGallery.h"
#include "Tests/Support/MonsterGallery.h"
#include "Tests/Support/Pilot.h"
#include "Tests/Support/RelicGallery.h"
#include "Tests/Support/RestlessPlayer.h"
#include "Tests/Support/SkillGallery.h"
#include "Tests/Support/Veteran.h"
#include "Tests/Support/WeaponGallery.h"

namespace {

// Runs a list of small commands against the real game and shows the outcome as pictures and
// printed lines. Options at the front of the command line set up the window, the folders and the
// picture names; every argument after them is a step. The steps run in order in one game, so a
// step builds on what the ones before it left behind. Each goes through one dispatcher that picks
// the action by the first word and tells whether it worked; a failure is printed and the remaining
// steps still run. At the end come the log, the slow frames and a last picture.
constexpr const char* Help =
    R"(Tools/look [size=1280x720] [data=FOLDER] [out=/tmp/look] [new] [untaught] [times] STEP...

  "wait 2"              seconds of play
  "tap 开始"            an element by its name or text; "tap 640,300" a point of the picture
  "drag 10,20 300,20"   from one point to another
  "hold D 1.5"          a key, for so many seconds; "press Escape" or "press 1" for a moment
  "type apple"
  "book 2"              chooses the next battle's book; otherwise it is the first
  "scene Battle"        loads a scene; "scene Gallery" shows all that the interface is
                        made of, "scene Effects" lines and particles,
                        "scene Relics" how relics are listed, with the longest words,
                        "scene Monsters" the letters, how they walk and die, "scene Hits" how they are struck,
                        "scene Loot" all that drops, potions and the revival,
                        "scene Skills" the skills: "type Fireball 6" casts one at level 6,
                        "scene Weapons" a fight: "type tree 5" arms the hero with a word of tier 5,
                        "scene Features" what offers itself to the player in the cave,
                        "scene Hud" the battle's interface with long texts,
                        "scene Lessons" how lessons explain and ask something, and the opening story
  "seed 7"              makes chance repeat; "pack dog" arms the next battle's hero with a word,
                        "pack Fireball" with a skill, "pack SmallHpPotion" with three potions
  "follow 20"           reads so many tips of the lessons, does what each asks for and takes a picture of it first:
                        /tmp/look-tip-01.png
  "play 60"             somebody fairly good plays the battle for so many seconds; how it went is printed
  "learn 3"             a learner lives with the game, from the menu through so many runs; "learn 3 20" leaves each
                        after 20 seconds
  "know 3000"           the player has mastered so many words, beaten all letters and is rich
  "fidget 100 7"        somebody presses so many times whatever can be pressed, and the keys; the second number is chance
  "kill"                ends at once, as a phone ends games: "data=FOLDER" keeps the save
  "visit SpellingAltar" sets the player before something in the cave, by the beginning of its name: RuneSpring_0,
                        TreasureChest, CrystalNode, NpcShop, WordBoss
  "strike WordBoss 500" hurts who is called so: "Player", "Letter"; "strike WordBoss 500 crit" critically.
                        "tough" gives the hero so much life that nothing fells it
  "list" or "list Btn"  names, places and texts of the elements on the screen, or of those with this in their name
  "shot menu"           writes /tmp/look-menu.png
  "film 10 0,0 400x300" so many frames of this part of the picture, row by row, in /tmp/look-film.png; a number
                        at the end makes it every second or third frame. Sounds are printed with the picture
                        that they are first heard at

At the end the picture goes to /tmp/look.png, and what was logged as a warning or an error is printed.
Data goes to a folder that is thrown away, unless another one is given. With "new" the start asks for the user agreement,
with "untaught" the game begins with its story and its lessons. With "times" the ten longest frames are printed, each
with its step and the functions that took it.
)";

std::string s_out = "/tmp/look";  // what all pictures' names begin with
// Read by the callback that "times" installs, so a long frame can be traced to its step. It
// changes just before a step begins; frames from before the first one are booked under this
// initial text.
std::string s_step = "the start";

// Text that is no number, an empty one included, gives the second argument. The steps rely on this
// for their defaults: "play" alone passes an empty text and gets 60.
float Number(const std::string& text, float otherwise) { return Numbers::ParseFloat(text).value_or(otherwise); }

// Points count from the top left, as in every picture viewer.
bool ReadPoint(const std::string& text, Vector2& point) {
    // Anything but exactly two numbers is refused and leaves the point untouched. "tap" uses that
    // to tell a position from the name of an element.
    const auto parts = Text::Split(text, ",");
    if (parts.size() != 2 || !Numbers::ParseFloat(parts[0]) || !Numbers::ParseFloat(parts[1])) return false;
    // The game counts y from the bottom. In a picture 720 high, "640,300" becomes 640, 420.
    point = {Number(parts[0], 0), static_cast<float>(Screen::Height()) - Number(parts[1], 0)};
    return true;
}

// Prints the upper left corner and the size, counted from the top like the points that "tap"
// takes. With a height of 720, an element at y 600 that is 50 high has its upper edge at 650 and
// is printed with 70.
void List(const std::string& part) {
    for (const UiRect* rect : Scene::FindAll<UiRect>()) {
        if (!Text::ContainsIgnoringCase(rect->Node().Name(), part)) continue;
        const Rect place = rect->ScreenRect();
        // Null for an element without a text of its own; texts on its child nodes appear in their
        // own lines.
        const UiText* text = rect->Node().Get<UiText>();
        fmt::print("{:>5.0f},{:<5.0f} {:>4.0f} × {:<4.0f} {} {}\n", place.x,
                   static_cast<float>(Screen::Height()) - place.Max().y, place.width, place.height, rect->Node().Name(),
                   text ? "“" + text->Text() + "”" : "");
    }
}

// Other threads install the books and unpack the archive of the save before. They need real time, which "wait" doesn't
// give.
bool HasOpenedProgress() {
    // Any answer but Wait means that the save can be read. It is polled between frames before the
    // first step, so that no step acts on progress that is still being opened.
    return TutorialConfig::GetPostLoginTeachStep(false) != TutorialConfig::PostLoginTeachStep::Wait;
}

// Until the menu is there, or at least the story of a new player. False while the start asks something.
bool WaitForStart(GameDriver& game) {
    return game.RunUntil([] { return !Scenes::ActiveName().empty() && !GameBootLoadingScreen::IsActive(); });
}

// Not before the game has started: it would go on to its menu.
void GoTo(GameDriver& game, const std::string& scene) {
    WaitForStart(game);
    if (scene == "Battle") {  // needs the dictionaries and a chosen book
        // The result is ignored: if the menu hasn't come within 30 seconds, the battle is loaded
        // all the same.
        game.RunUntil([] { return Scenes::ActiveName() == "MainMenu"; }, 30);
        // 0 stands for no choice yet. A book set by an earlier "book 2" is kept.
        if (GameManager::Instance().CurrentVocabId == 0) GameManager::Instance().CurrentVocabId = 1;
    }
    Scenes::Load(scene);
    game.Run(0.1);
}

bool ChooseBook(int vocabId) {
    // A book that can't be played leaves the earlier choice in place, and the step counts as
    // failed.
    if (!VocabRegistry::IsPlayable(vocabId)) return false;
    GameManager::Instance().CurrentVocabId = vocabId;
    return true;
}

bool Visit(GameDriver& game, const std::string& name) {
    SceneNode* player = Scene::FindByTag("Player");
    const SceneNode* place = Scene::FindNodeContaining(name);
    if (!player || !place) return false;
    const BattleMap* map = BattleMapCache::Current();
    // Tries the four sides at a distance of 3 and stops at the first where the hero can walk. If
    // none qualifies, or there is no battle map to ask, the hero stays at the last one, x + 3.
    for (const Vector2 beside : {Vector2{0.0f, -3.0f}, {0.0f, 3.0f}, {-3.0f, 0.0f}, {3.0f, 0.0f}}) {
        player->SetPosition(Vector2(place->Position()) + beside);
        if (map && map->IsWalkableForMovement(player->Position())) break;
    }
    // Gives the game a second to react to the new position before the next step looks at it.
    game.Run(1.0);
    return true;
}

bool Strike(const std::string& name, float damage, bool isCritical) {
    for (BattleUnit* unit : Scene::FindAll<BattleUnit>()) {
        // The beginning of the name is enough, and only the first unit that matches is hurt,
        // however many share it.
        if (!unit->Node().Name().starts_with(name)) continue;
        CombatImpact::Strike(*unit, damage, DamageType::Physical, isCritical, {.ImpactDir = {1.0f, 0.0f}});
        return true;
    }
    return false;
}

bool MakeTough() {
    BattleUnit* hero = BattleUnits::Player();
    if (hero) hero->Get<PlayerHealth>()->SetMaxHp(1e6f);
    // The pointer turns into the result: false when there is no hero, as outside a battle.
    return hero;
}

// For the next battle.
void Pack(const std::string& name) {
    GameManager& game = GameManager::Instance();
    // The order decides: first a skill, then an item, and whatever is neither is taken as a word.
    // So a misspelled skill becomes a word to arm the hero with, and this step never reports a
    // failure.
    if (const auto skill = EnumNames::Parse<SkillId>(name)) {
        game.EquippedSkills.push_back({*skill, 1});
    } else if (const auto item = EnumNames::Parse<ItemType>(name)) {
        game.StarterItemStacks.push_back({*item, 3});
        // Replaces the quick bar, while the stacks above add up: after two packed potions both are
        // in store, but only the later one is on the bar.
        game.StarterQuickBar = {{*item}};
    } else {
        game.PrepRelicPicks.push_back({.English = name, .WordId = -1});
    }
}

// What moves is judged by its frames side by side, not by one picture. The part that lies beyond the picture is left out.
bool Film(GameDriver& game, int frames, Vector2 from, Vector2 size, int every) {
    // The point already counts from the bottom, so the part reaches right and down from it. For
    // "0,0 400x300" in a picture of 1280x720, top is 720, bottom 420 and left 0.
    const int left = std::max(Math::ToInt(from.x), 0), top = std::min(Math::ToInt(from.y), Screen::Height());
    const int width = std::min(Math::ToInt(from.x + size.x), Screen::Width()) - left;
    const int bottom = std::max(Math::ToInt(from.y - size.y), 0), height = top - bottom;
    if (width <= 0 || height <= 0) return false;
    // About as wide as high: long strips are shrunk by whatever shows them.
    const float squareSide =
        std::sqrt(static_cast<float>(frames) * static_cast<float>(height) / static_cast<float>(width));
    // Ten frames of 400x300 give the root of 7.5, about 2.7, so 3 columns. The rows are rounded up
    // to hold the rest: 4, the last with one frame. The film is then 1206 by 1208.
    const int columns = std::max(1, Math::RoundToInt(squareSide)), rows = (frames + columns - 1) / columns;
    // Two more pixels each way for every frame stay white and part it from its neighbours.
    const TexturePtr film = Texture::Create(columns * (width + 2), rows * (height + 2));
    film->Fill(Color::White);
    // Starts at the oldest sound kept, so those of the step before are printed with picture 1. It
    // then moves on with the history, and no sound is told twice.
    size_t heard = 0;
    for (int frame = 0; frame < frames; ++frame) {
        const TexturePtr picture = game.Picture();
        if (!picture) return false;
        for (int y = 0; y < height; ++y) {
            // Pixels lie row by row from the bottom, so a line begins after all the full rows
            // below it, plus the cut at the left.
            const auto line = picture->Pixels().subspan(static_cast<size_t>((bottom + y) * picture->Width() + left),
                                                        static_cast<size_t>(width));
            // Rows count from the bottom here too, so they are turned round to let the film begin
            // at the top. With 3 columns and 4 rows, the fifth frame goes to column 1 and row 2
            // from below: x 402, y 604.
            film->Paste(frame % columns * (width + 2), (rows - 1 - frame / columns) * (height + 2) + y, width, 1, line);
        }
        for (; heard < Audio::History().size(); ++heard) {
            fmt::print("picture {}: {}\n", frame + 1, Audio::History()[heard].clip);
        }
        // Time moves on after the picture is taken, so the first one shows the state that the step
        // found.
        for (int i = 0; i < every; ++i) game.Step();
    }
    return film->SavePng(s_out + "-film.png");
}

bool Follow(GameDriver& game, int tips) {
    Learner learner(game);
    for (int i = 1; i <= tips; ++i) {
        // No tip within five seconds ends the step as failed, even if earlier ones were followed.
        if (!game.RunUntil(Learner::IsTaught, 5.0)) return false;
        game.Run(0.3);
        // Has to come before the tip is followed, as that may take it off the screen. The pause
        // before it gives the tip time to appear.
        game.Screenshot(fmt::format("{}-tip-{:02}.png", s_out, i));
        if (!learner.FollowTip()) return false;
    }
    return true;
}

bool Learn(GameDriver& game, int runs, double longestRun) {
    // One player for all runs, so what a run earns or teaches is there in the next.
    DailyPlayer player(game, {.longestRun = longestRun});
    fmt::print("{}\n", RunReport::Heading());
    for (int i = 0; i < runs; ++i) {
        // The first run that goes wrong ends the step; the reports of those before it are already
        // printed.
        if (!player.PlayRun()) return fmt::print("{}\n", player.Trouble()), false;
        fmt::print("{}\n", player.LastRun().Line());
    }
    return true;
}

// The first word chooses the branch. Where an action has no failure to tell, a comma and true
// follow it; the others pass on their own result. An unknown word gives false, which is printed as
// a step that didn't work.
bool Play(GameDriver& game, const std::string& step) {
    const size_t space = step.find(' ');
    // The rest is kept whole beside its separate words, so names and texts with spaces can be
    // tapped and typed.
    const std::string verb = step.substr(0, space), rest = space == std::string::npos ? "" : step.substr(space + 1);
    const auto words = Text::SplitClean(rest, " ");
    // A missing word is empty instead of out of range, which lets Number fall back to its default.
    const auto word = [&](size_t i) { return i < words.size() ? words[i] : std::string(); };
    Vector2 from, to;

    if (verb == "wait") return game.Run(Number(rest, 1.0f)), true;
    if (verb == "tap") return ReadPoint(rest, from) ? game.Tap(from), true : game.Tap(rest);
    if (verb == "drag") return ReadPoint(word(0), from) && ReadPoint(word(1), to) && (game.Drag(from, to), true);
    if (verb == "type") return game.Type(rest), true;
    if (verb == "scene") return GoTo(game, rest), true;
    if (verb == "book") return ChooseBook(Math::ToInt(Number(rest, 0.0f)));
    if (verb == "list") return List(rest), true;
    if (verb == "film") {
        Vector2 size;
        // Place and size are required and have no defaults. A size that lacks its second number
        // reads as one value, not two, and the step fails.
        if (!ReadPoint(word(1), from) || std::sscanf(word(2).c_str(), "%fx%f", &size.x, &size.y) != 2) return false;
        return Film(game, Math::ToInt(Number(word(0), 10)), from, size, Math::ToInt(Number(word(3), 1)));
    }
    if (verb == "seed") return Random::Seed(static_cast<uint32_t>(Number(rest, 1.0f))), true;
    if (verb == "pack") return Pack(rest), true;
    if (verb == "play") {
        Pilot pilot(game);
        pilot.Play(Number(rest, 60.0f));
        return fmt::print("{}\n{}\n{}\n", RunReport::Heading(), pilot.Report().Line(), pilot.Details()), true;
    }
    if (verb == "follow") return Follow(game, Math::ToInt(Number(rest, 1.0f)));
    if (verb == "learn") return Learn(game, Math::ToInt(Number(word(0), 1.0f)), Number(word(1), 900.0f));
    // Waits for the start before it changes the progress, and does nothing if the start doesn't
    // finish. Without a number all words count as mastered.
    if (verb == "know") return WaitForStart(game) && (BecomeVeteran(Math::ToInt(Number(rest, EveryWord))), true);
    if (verb == "fidget") {
        RestlessPlayer player(game, static_cast<uint32_t>(Number(word(1), 1.0f)));
        // Pressing everything may also quit the game, and then the remaining moves are dropped.
        for (int i = Math::ToInt(Number(word(0), 100.0f)); i > 0 && !Application::IsQuitting(); --i) player.Move();
        return fmt::print("{}\n", player.Way()), true;
    }
    if (verb == "strike") return Strike(word(0), Number(word(1), 10.0f), word(2) == "crit");
    if (verb == "tough") return MakeTough();
    // _Exit skips destructors and leaves buffers unwritten, so what was printed so far is flushed
    // first. The final picture and the log are left out.
    if (verb == "kill") std::fflush(nullptr), std::_Exit(0);
    if (verb == "visit") return Visit(game, rest);
    if (verb == "shot") return game.Screenshot(s_out + "-" + rest + ".png");
    if (verb != "hold" && verb != "press") return false;

    // The keys of the number row have names such as Digit1, so a single digit gets that prefix.
    // "F1" is longer and stays as it is.
    const bool isDigit = word(0).size() == 1 && Text::IsDigit(word(0)[0]);
    const auto key = EnumNames::ParseIgnoringCase<Key>((isDigit ? "Digit" : "") + word(0));
    if (!key) return false;
    game.Hold(*key);
    // Only "hold" lets time pass here, one second if none is given; "press" goes straight on to
    // the release.
    if (verb == "hold") game.Run(Number(word(1), 1.0f));
    game.Release(*key);
    return true;
}

}  // namespace

// Returns 0 only if every step worked and the last picture was written. Without arguments it
// prints the help and returns 1.
int main(int count, char** arguments) {
    std::vector<std::string> steps(arguments + 1, arguments + count);
    if (steps.empty()) return fmt::print("{}", Help), 1;

    const Application::Options options = Game::Options();
    GameDriver::Options window{options.width, options.height, options.onStart};
    // Options are taken off the front until the first argument that isn't one. After that
    // everything is a step, so an option behind a step is treated as an unknown one. All of this
    // happens before the game is built, because its window and folders depend on it.
    for (; !steps.empty(); steps.erase(steps.begin())) {
        if (steps[0].starts_with("size=")) std::sscanf(steps[0].c_str(), "size=%dx%d", &window.width, &window.height);
        else if (steps[0].starts_with("out=")) s_out = steps[0].substr(4);
        else if (steps[0].starts_with("data=")) Folders::SetPersistentData(steps[0].substr(5));
        else if (steps[0] == "new") window.hasConsented = false;
        else if (steps[0] == "untaught") window.isNewPlayer = true;
        else if (steps[0] == "times")
            LongFrames::Watch([] { return s_step + (GameBootLoadingScreen::IsActive() ? " (load screen)" : ""); });
        else break;
    }

    // Keeps the log from mixing with what the steps print; the entries are gathered and told at
    // the end.
    Log::PrintToTerminal(false);
    GameDriver game(window);
    // The galleries join the game's own scenes before any step runs, so "scene" loads them by name
    // like the rest.
    Scenes::Define("Gallery", BuildInterfaceGallery);
    Scenes::Define("Effects", BuildEffectsGallery);
    Scenes::Define("Features", BuildFeatureGallery);
    Scenes::Define("Lessons", BuildLessonsGallery);
    Scenes::Define("Loot", BuildLootGallery);
    Scenes::Define("Monsters", BuildMonsterGallery);
    Scenes::Define("Hits", BuildHitGallery);
    Scenes::Define("Hud", BuildHudGallery);
    Scenes::Define("Relics", BuildRelicGallery);
    Scenes::Define("Skills", BuildSkillGallery);
    Scenes::Define("Weapons", BuildWeaponGallery);
    // Left out with "new": the start then waits for an answer to the agreement, which only a step
    // can give.
    if (window.hasConsented) game.RunUntil(HasOpenedProgress);
    bool allDone = true;
    for (const std::string& step : steps) {
        s_step = step;
        if (!step.starts_with("film")) Audio::ClearHistory();  // a film tells what the step before it sounded like, too
        // A failed step doesn't stop the others, but it decides the exit code.
        if (Play(game, step)) continue;
        fmt::print("didn't work: {}\n", step);
        allDone = false;
    }
    for (const Log::Entry& entry : Log::Entries()) {
        if (entry.level != Log::Level::Info) fmt::print("{}\n", entry.message);
    }
    for (const LongFrames::Frame& frame : LongFrames::Longest()) {
        fmt::print("{:5.1f} ms  {}: {}\n", frame.milliseconds, frame.place, frame.work);
    }
    const auto& drawn = Renderer::LastFrame();
    fmt::print("{}.png: scene “{}”, {} calls, {} triangles, {} pages of textures\n", s_out, Scenes::ActiveName(),
               drawn.batches, drawn.triangles, drawn.sharedPages);
    // The picture comes first in the condition, so it is written even when a step has failed.
    return game.Screenshot(s_out + ".png") && allDone ? 0 : 1;
}
