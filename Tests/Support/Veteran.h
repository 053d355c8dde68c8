// Gives the present player what years of play bring: so many mastered words, book after book, every tenth of them once got
// wrong and with fragments for a higher tier, all letters beaten, and diamonds.
#pragma once

inline constexpr int EveryWord = 1'000'000;

void BecomeVeteran(int words = EveryWord);
