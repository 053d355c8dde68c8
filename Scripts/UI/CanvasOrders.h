// The sorting orders of all canvases: higher ones are drawn over lower ones and get presses first. A nested canvas is
// sorted by its own order, not by its parent's.
#pragma once

namespace CanvasOrders {

// --- The menu ---
inline constexpr int MainMenu = 0;
inline constexpr int RunLoadout = 400;
inline constexpr int MetaDialog = 500;  // unlocking a book, the relic cabinet
inline constexpr int DiamondShop = 520;
inline constexpr int WarehousePicker = 530;
inline constexpr int QuitGame = 800;
inline constexpr int Story = 900;
inline constexpr int StorySkip = 950;
inline constexpr int GiftCode = 940;
inline constexpr int ProgressReset = 950;
inline constexpr int CurriculumPrompt = 980;
inline constexpr int TeachReset = 1100;  // and the question whether to skip all lessons during the story

// --- The battle ---
inline constexpr int WorldLabels = 40;  // damage numbers, words over heads
inline constexpr int BattleHud = 100;   // also loot that flies into the backpack, and the zone that cancels a skill
inline constexpr int DefeatVeil = 115;
inline constexpr int BossIntro = 120;
inline constexpr int FollowButtons = 150;
inline constexpr int Backpack = 290;
inline constexpr int Character = 300;
inline constexpr int Shop = 310;
inline constexpr int RelicDetail = 360;
inline constexpr int LevelUp = 500;
inline constexpr int CharacterOverLevelUp = 510;
inline constexpr int Spelling = 520;
inline constexpr int QuitBattle = 550;
inline constexpr int Settlement = 600;
inline constexpr int CapacityDialog = 960;
inline constexpr int PanelNotice = 970;  // while a panel pauses the game

// --- Lessons and questions in both ---
inline constexpr int GuideCard = 920;
inline constexpr int CoachMark = 940;
inline constexpr int CoachMarkCard = 941;
inline constexpr int CoachMarkOverDialog = 980;
inline constexpr int Review = 980;

// --- The whole program ---
inline constexpr int InputBlocker = 8500;
inline constexpr int BootScreen = 8800;
inline constexpr int PrivacyConsent = 9000;
inline constexpr int LoginGate = 9400;  // under the toasts that tell what has failed
inline constexpr int Toast = 9500;
inline constexpr int HealthReminder = 9600;

// --- On the battle's load screen ---
inline constexpr int LoadScreen = 50000;
inline constexpr int SwapTip = 50005;
inline constexpr int SwapConfirm = 50009;
inline constexpr int MasteryCheck = 50010;
inline constexpr int BlockingDialog = 51000;  // also the loadout's
inline constexpr int SkipTeachingConfirm = 51010;
inline constexpr int SkipTeaching = 51020;

}  // namespace CanvasOrders
