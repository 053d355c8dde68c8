// What equipment would otherwise decide, for a test to set. It lasts until the next rebuild.
#pragma once

#include "Battle/Player/PlayerStats.h"

inline PlayerTotals& TotalsOf(PlayerStats& stats) { return const_cast<PlayerTotals&>(stats.Totals()); }
