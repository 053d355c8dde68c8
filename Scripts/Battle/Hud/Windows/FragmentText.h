// How the settlement lists the fragments that a run pays.
#pragma once

#include <string>
#include <string_view>
#include <vector>

struct RelicFragmentSettleLine;

namespace FragmentText {

// "<apple碎片 x5>  <book碎片 x1>": each word once, in order of appearance.
std::string Format(const std::vector<RelicFragmentSettleLine>& lines);
// Breaks lines only between whole "<…>" groups.
std::string Wrap(std::string_view text, float fontSize, float width);

}  // namespace FragmentText
