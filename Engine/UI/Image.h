// Pictures in canvases. Without a sprite an Image is a flat rectangle of its colour.
#pragma once

#include "Engine/Graphics/Sprite.h"
#include "Engine/UI/Graphic.h"

class Image : public Graphic {
public:
    enum class Type : uint8_t {
        Simple,  // stretched
        Sliced,  // nine pieces: the border keeps its size
        Tiled,   // repeated
        Radial,  // the part of the full circle given by FillAmount, from the top clockwise
    };
    // A pixel of a sliced or tiled sprite covers so many canvas units ÷ its pixels per unit.
    static constexpr float UnitsPerPixel = 100.0f;

    const SpritePtr& GetSprite() const { return _sprite; }
    void SetSprite(SpritePtr sprite);
    Type GetType() const { return _type; }
    void SetType(Type type);
    void SetFillAmount(float amount);  // 0..1
    bool KeepsAspect() const { return _keepAspect; }
    void SetKeepAspect(bool keep);  // Simple only: as large as fits, centred

    bool IsPlain() const override { return !_sprite && _type != Type::Radial; }

protected:
    void Build(UiMesh& mesh) override;

private:
    void BuildSliced(UiMesh& mesh) const;
    void BuildTiled(UiMesh& mesh) const;
    void BuildRadial(UiMesh& mesh) const;

    SpritePtr _sprite;
    Type _type = Type::Simple;
    float _fillAmount = 1.0f;
    bool _keepAspect = false;
};

// Shows a part of a texture; the part may reach outside 0..1, where edge pixels repeat.
class TextureImage : public Graphic {
public:
    void SetTexture(TexturePtr texture);
    const TexturePtr& GetTexture() const { return _texture; }
    void SetUv(const ::Rect& uv);
    const ::Rect& Uv() const { return _uv; }

protected:
    void Build(UiMesh& mesh) override;

private:
    TexturePtr _texture;
    ::Rect _uv{0.0f, 0.0f, 1.0f, 1.0f};
};
