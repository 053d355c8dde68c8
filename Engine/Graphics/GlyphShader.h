// How a letter is cut out of its distance field: the part of the letters' fragment shader on which it must agree with
// the fields (Engine/Text). TexelsPerPixel uses derivatives: it has to be called outside of any condition.
//
// `glyph` holds the vertex's glyphEdge, glyphSlope and glyphInner; they are the same at all corners of a glyph.
#pragma once

inline constexpr const char* GlyphShader = R"(
float TexelsPerPixel(vec2 texels) {
    vec2 dx = dFdx(texels), dy = dFdy(texels);
    return sqrt(abs(dx.x * dy.y - dx.y * dy.x));
}

float GlyphAlpha(vec4 texel, vec3 glyph, float texelsPerPixel, float alpha) {
    float channel = floor(glyph.x);
    float field = channel < 0.5 ? texel.r : channel < 1.5 ? texel.g : channel < 2.5 ? texel.b : texel.a;
    float edge = glyph.x - channel, perPixel = max(glyph.y * texelsPerPixel, 0.0001);
    // The edge of a wide rim lies close to 0, where the field ends. If it were softer, it would tint the whole quad.
    float cover = clamp((field - edge) / min(perPixel, 2.0 * edge) + 0.5, 0.0, 1.0);
    if (glyph.z <= 0.0) return alpha * cover;

    // A rim is left out where the letter will cover it, so that both together are as opaque as one.
    float inner = clamp((field - glyph.z) / perPixel + 0.5, 0.0, 1.0);
    return alpha * max(cover - inner, 0.0) / max(1.0 - alpha * inner, 0.001);
}
)";
