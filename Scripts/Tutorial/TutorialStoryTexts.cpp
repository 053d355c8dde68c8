#include "Tutorial/TutorialStoryTexts.h"

// Two paragraphs a page, 116, 112 and 128 UTF-16 units long: Tools/Words/check_stories.py counts.
// clang-format off
const std::array<const char*, 3> TutorialStoryTexts::OpeningStoryPages = {
R"(很久以前，二十六枚神圣符文守护着英语单词的世界。它们的力量像春雨一样落下来，每一滴，都化成一个会说话的单词生灵。

直到有一天，深渊里的魔王醒了。他吞掉符文的核心，把剩下的空壳拧弯、压扁，套上铁甲，改造成一排排只听他号令的字母魔兵。)",

R"(失去了符文的力量，单词生灵一个接一个发了疯。它们忘了自己叫什么，也忘了从前的朋友，变成了见人就咬的「词兽」。

别害怕！打败词兽，再把它的真名一个字母一个字母拼对，它就会慢慢清醒过来，化作法宝，从此守在你身边，和你并肩战斗。)",

R"(现在，字母大军已经列好了阵势。最后六枚符文正在深渊里被重新打造，等它们出炉的那一天，魔王就要攻进人类的世界，也就是你的家。

而被符文选中的人，正是你。冲破魔兵的防线，一路打到深渊的最底下，向魔王挥出最后一击，让英语的世界恢复秩序！深吸一口气，准备好了吗？)",
};
// clang-format on
