// Shared handles to what is loaded or made once and used in many places. Each class has a header of its own.
#pragma once

#include <memory>

class AudioClip;
class Font;
struct Material;
class Sprite;
class Texture;

using AudioClipPtr = std::shared_ptr<const AudioClip>;
using FontPtr = std::shared_ptr<Font>;
using MaterialPtr = std::shared_ptr<Material>;
using SpritePtr = std::shared_ptr<const Sprite>;
using TexturePtr = std::shared_ptr<Texture>;
