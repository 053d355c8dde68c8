// The game's own fonts for tests and benchmarks that lay out text.
#pragma once

#include "Engine/Text/Font.h"
#include "Tests/Support/ProjectRoot.h"

namespace TestFonts {

inline FontPtr Load(const std::string& name, FontOptions options = {}) {
    return Font::FromFile(ProjectRoot() + "/Resources/Fonts/" + name, options);
}

// The Chinese font with the phonetic one behind it, as default font.
inline const FontPtr& Install() {
    if (!Font::Default()) {
        const FontPtr chinese = Load("NotoSansSC-Regular.otf");
        chinese->SetFallbacks({Load("DejaVuSans.ttf")});
        Font::SetDefault(chinese);
    }
    return Font::Default();
}

}  // namespace TestFonts
