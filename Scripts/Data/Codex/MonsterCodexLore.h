// The texts of a codex entry: the monster's story, or a hint until the first one was killed.
#pragma once

#include <string_view>

namespace MonsterCodexLore {

inline constexpr std::string_view ComingSoonBody =
    "u–z 为魔王预备队，正在训练改造。现阶段不可点亮，也暂不发放钻石。"
    "Q 的王座还空着一块 U 形缺口，正等后六枚从改造里走出来。";
inline constexpr std::string_view UnseenBody =
    "尚未遭遇该形态。在战斗中击败后点亮图鉴，可在详情中按品阶领取钻石：灰15、绿30、蓝50、金100（每种形态仅一次）。";

// Melee and ranged forms share their story.
std::string_view BuildStory(char letter, int qualityTier, bool isRanged);

}  // namespace MonsterCodexLore
