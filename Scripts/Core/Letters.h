// The 26 letters a to z, of which words, monsters and bosses are made. Anything else, é too, counts as no letter.
#pragma once

namespace Letters {

inline constexpr int Count = 26;

constexpr char Lower(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c; }
constexpr char Upper(char c) { return c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c; }
constexpr bool Contains(char c) { return Lower(c) >= 'a' && Lower(c) <= 'z'; }
constexpr int Index(char c) { return Contains(c) ? Lower(c) - 'a' : 0; }  // 0 to 25; 0 for what is no letter

}  // namespace Letters
