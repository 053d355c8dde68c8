// Checks that all files are there that were shipped with the program: after an incomplete installation, buttons would
// have no pictures or the start would never end. The build writes the list.
#pragma once

#include <string>

namespace ShippedFiles {

std::string FirstMissing();  // or truncated, or a font that can't be read; empty when all are complete

}  // namespace ShippedFiles
