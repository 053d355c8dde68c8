// Files that ship with the game, by path below Resources/ without extension. What isn't there gives none, silently,
// and costs one look-up in memory. Everything loaded stays loaded. Main thread only.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Engine/Resources/Assets.h"

struct FontOptions;

namespace Resources {

// Pictures answer both as sprite and as texture. How they are cut and scaled stands in Resources/pictures.json, by the
// longest path prefix that fits:
//
//     "Art/Items/": {"density": 64, "pivot": [0.5, 0], "border": [4, 4, 4, 4], "filter": "point"}
//
// The border counts left, bottom, right, top. What isn't stated is 32 pixels per unit, the centre, none and "smooth".
SpritePtr LoadSprite(std::string_view path);
TexturePtr LoadTexture(std::string_view path);
AudioClipPtr LoadSound(std::string_view path);                        // wav, ogg, mp3
FontPtr LoadFont(std::string_view path);                              // ttf, otf
FontPtr LoadFont(std::string_view path, const FontOptions& options);  // the first call's options stay
const std::string* LoadText(std::string_view path);                   // json, txt, csv

// All pictures directly in a folder or below, sorted by name.
struct NamedSprite {
    std::string name;  // of the file, without folder and extension
    SpritePtr sprite;
};
const std::vector<NamedSprite>& LoadAllSprites(std::string_view folder);

bool Exists(std::string_view path);

// A picture that lies elsewhere: reads the file anew at each call. None for anything that isn't a sound PNG.
TexturePtr ReadPicture(const std::string& file);

// Decodes the pictures and sounds of a folder on other threads. Loading one of them before it is ready waits for that
// one alone. A path that is no folder preloads everything that begins with it.
void Preload(std::string_view folder);
void StopPreloading();  // the rest is decoded when it is asked for

void Start(const std::string& root);  // builds the index of all files, unless it is there already
void Reset();

}  // namespace Resources
