#pragma once

#include <string>

// The folder that holds Resources, StreamingAssets and everything else.
const std::string& ProjectRoot();
