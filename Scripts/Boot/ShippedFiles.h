// Whether everything is there that was shipped with the program: an installation that was cut off would otherwise end in
// buttons without pictures, or in a bar that stands still. The build writes the list.
#pragma once

#include <string>

namespace ShippedFiles {

std::string FirstMissing();  // or cut off, or a font that can't be read; nothing = all are whole

}  // namespace ShippedFiles
