// Files that ship with the game, by path below Resources/ without extension. What isn't there gives none, silently,
// and costs one look-up in memory. Everything loaded stays loaded.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Engine/Audio/Audio.h"
#include "Engine/Graphics/Sprite.h"

class Font;
using FontPtr = std::shared_ptr<Font>;

namespace Resources {

// Pictures answer both as sprite and as texture. Density, pivot and border come from Resources/pictures.json by
// longest matching path prefix; 32 pixels per unit, centred, no border unless stated there.
SpritePtr LoadSprite(std::string_view path);
TexturePtr LoadTexture(std::string_view path);
AudioClipPtr LoadSound(std::string_view path);
FontPtr LoadFont(std::string_view path);
const std::string* LoadText(std::string_view path);     // json, txt, csv

// All pictures directly in a folder or below, sorted by name.
struct NamedSprite {
    std::string name;      // of the file, without folder and extension
    SpritePtr sprite;
};
const std::vector<NamedSprite>& LoadAllSprites(std::string_view folder);

bool Exists(std::string_view path);
void Preload(std::string_view folder);      // decodes pictures on other threads; they are there when asked for

void Start(const std::string& root);        // builds the index of all files
void Reset();

}  // namespace Resources
