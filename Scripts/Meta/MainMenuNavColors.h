// The main menu's buttons: what they say and their colours.
#pragma once

#include <string>

#include "UI/UiPalette.h"

namespace MainMenuNavColors {

inline constexpr const char* Vocab = "词库选择";
inline constexpr const char* Backpack = "局外背包";
inline constexpr const char* Codex = "怪物图鉴";
inline constexpr const char* WrongWords = "错词管理";
inline constexpr const char* Shop = "钻石商城";
inline constexpr const char* Settings = "游戏设置";
inline constexpr const char* Quit = "退出游戏";

// The name of the button's element, by which lessons find it.
inline std::string ButtonOf(const std::string& label) { return "Menu_" + label; }

inline constexpr Color VocabFill = UiPalette::CtaPressed;
inline constexpr Color BackpackFill = UiPalette::RelicPressed;
inline constexpr Color CodexFill = UiPalette::ArcanePressed;
inline constexpr Color WrongWordsFill = UiPalette::ElementFirePressed;
inline constexpr Color ShopFill = UiPalette::WarningPressed;
inline constexpr Color SettingsFill = UiPalette::P11;
inline constexpr Color QuitFill = UiPalette::DangerPressed;

}  // namespace MainMenuNavColors
