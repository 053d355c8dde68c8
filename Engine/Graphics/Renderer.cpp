/*
 * Paints the scene and the interface into one Painter and hands its batches to OpenGL ES.
 * DrawFrame collects the picture and finds out whether it differs from the last one; Finish
 * uploads and draws it, once for each changed picture. With a window DrawFrame goes straight on to
 * Finish, while a picture in memory waits until Finish or Capture is called. Both steps share
 * s_state, which Start fills and Stop resets, and the graphics context must be current for all of
 * them.
 */
#include "Engine/Graphics/Renderer.h"

#include <GLES3/gl3.h>

#include <array>
#include <cstddef>
#include <utility>

#include "Engine/App/Screen.h"
#include "Engine/Base/Log.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/Graphics/GlyphShader.h"
#include "Engine/Graphics/TextureStore.h"
#include "Engine/Graphics/WorldPass.h"
#include "Engine/Scene/Clock.h"
#include "Engine/Text/GlyphAtlas.h"

namespace {

// Positions are pixels from the lower left corner: on a screen 1000 wide, x = 250 becomes 250 ×
// 0.002 − 1 = −0.5. The three values in `glyph` mean something else in each program: rings read
// radius and half width from them, hard pictures a magnification.
constexpr const char* VertexShader = R"(#version 300 es
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
layout(location = 3) in vec4 look;
uniform vec2 pixelsToClip;
out vec2 pageUv;
out vec4 tint;
out float additive;
out vec3 glyph;

void main() {
    gl_Position = vec4(position * pixelsToClip - 1.0, 0.0, 1.0);
    pageUv = uv;
    tint = color;
    additive = look.x;
    glyph = look.yzw;
}
)";

// highp everywhere: software renderers need twice the time for less precision.
constexpr const char* FragmentHead = R"(#version 300 es
precision highp float;
uniform sampler2D page;
in vec2 pageUv;
in vec4 tint;
in float additive;
in vec3 glyph;
out vec4 result;
)";

// Texel has two versions, and PictureShader calls whichever was put before it.
constexpr const char* SmoothTexel = R"(
vec4 Texel() { return texture(page, pageUv); }
)";
// Large pixels keep their edges: between two of them the colour changes within one pixel of the screen. glyph.y tells
// how many of those a picture's pixel covers; with 1 it is the same as above.
constexpr const char* HardTexel = R"(
vec4 Texel() {
    vec2 size = vec2(textureSize(page, 0)), place = pageUv * size;
    vec2 edge = floor(place + 0.5);
    return texture(page, (edge + clamp((place - edge) * glyph.y, -0.5, 0.5)) / size);
}
)";

// Textures are premultiplied. Colours are clamped only here, as if they were written without alpha. Additive pictures
// don't cover what lies below them, so their alpha is taken out of the result.
constexpr const char* PictureShader = R"(
void main() {
    vec4 texel = Texel();
    float alpha = texel.a * tint.a;
    vec3 color = texel.rgb * tint.rgb * (tint.a / max(alpha, 1.0));
    alpha = min(alpha, 1.0);
    result = vec4(min(color, alpha), alpha - alpha * additive);
}
)";

// Reads no texture. The colour is clamped before it is multiplied by alpha, so the result stays
// premultiplied, as the blending expects.
constexpr const char* PlainShader = R"(
void main() {
    float alpha = min(tint.a, 1.0);
    result = vec4(clamp(tint.rgb, 0.0, 1.0) * alpha, alpha - alpha * additive);
}
)";

// How much of a pixel lies between the two edges.
constexpr const char* RingShader = R"(
void main() {
    float beside = length(pageUv) - glyph.x, halfWidth = glyph.y;
    float cover = min(beside + halfWidth, 0.5) - max(beside - halfWidth, -0.5);
    float alpha = min(tint.a, 1.0) * max(cover, 0.0);
    result = vec4(clamp(tint.rgb, 0.0, 1.0) * alpha, alpha - alpha * additive);
}
)";

// TexelsPerPixel and GlyphAlpha aren't defined here, so GlyphShader has to precede this piece. The
// place is handed over in texels, hence the multiplication by the page's size.
constexpr const char* LetterShader = R"(
void main() {
    float perPixel = TexelsPerPixel(pageUv * vec2(textureSize(page, 0)));
    float alpha = GlyphAlpha(texture(page, pageUv), glyph, perPixel, min(tint.a, 1.0));
    result = vec4(clamp(tint.rgb, 0.0, 1.0) * alpha, alpha - alpha * additive);
}
)";

constexpr int PagesAhead = 3;  // for textures that only the fight shows, not the load screen before it; 4 MB each
// Seconds of pause after which spare pages are opened: the player is reading, so a longer frame disturbs nobody.
constexpr float QuietAfter = 0.5f;

// The sampler `page` has no field: it is never set and so keeps its initial value, texture unit 0,
// the one SetBlending makes active.
struct Program {
    GLuint name = 0;
    GLint pixelsToClip = 0;
};

// The three flags that start as true belong together: the first frame counts as new whatever it
// shows, and Finish has nothing to do until DrawFrame has painted one.
struct State {
    bool running = false, intoMemory = false;
    Program pictures, hardPictures, letters, rings, plain;
    GLuint vertexArray = 0, vertexBuffer = 0, indexBuffer = 0;
    GLuint picture = 0, pictureMemory = 0;  // drawn into without a window
    int width = 0, height = 0;              // of the picture in memory
    TextureStore textures;
    std::vector<uint32_t> indices;
    std::function<void(Painter&)> drawInterface;
    Renderer::Stats stats;
    Color background;
    Vector2 size;
    bool isNew = true;    // the last frame differs from the one before
    bool isLost = true;   // the window no longer has the last picture
    bool isDrawn = true;  // the last frame was handed to the graphics card
    bool isPreparing = false;
    float haltedFor = 0.0f;
};
State& s_state = *new State();  // never destroyed: the context is gone by then

// Copies of the handles, enough for using and deleting programs. Link must be given the members of
// s_state themselves.
std::array<Program, 5> Programs() {
    return {s_state.pictures, s_state.hardPictures, s_state.letters, s_state.rings, s_state.plain};
}

// The pieces are joined in their order, each ending at its zero byte. A failure is only logged
// here; the shader is returned all the same, and linking with it then fails, which is what Start
// notices.
GLuint Compile(GLenum kind, std::initializer_list<const char*> source) {
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, static_cast<GLsizei>(source.size()), source.begin(), nullptr);
    glCompileShader(shader);
    GLint done = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
    if (!done) {
        char reason[1024] = "";
        glGetShaderInfoLog(shader, sizeof reason, nullptr, reason);
        Log::Error("[Renderer] a shader doesn't compile: {}", reason);
    }
    return shader;
}

bool Link(Program& program, std::initializer_list<const char*> fragmentSource) {
    program.name = glCreateProgram();
    const GLuint vertex = Compile(GL_VERTEX_SHADER, {VertexShader});
    const GLuint fragment = Compile(GL_FRAGMENT_SHADER, fragmentSource);
    glAttachShader(program.name, vertex);
    glAttachShader(program.name, fragment);
    glLinkProgram(program.name);
    // An attached shader is only marked for deletion and lives on until its program is deleted, so
    // Stop needn't know of it.
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    program.pixelsToClip = glGetUniformLocation(program.name, "pixelsToClip");
    GLint done = 0;
    glGetProgramiv(program.name, GL_LINK_STATUS, &done);
    return done != 0;
}

void DescribeVertices() {
    glGenVertexArrays(1, &s_state.vertexArray);
    glGenBuffers(1, &s_state.vertexBuffer);
    glGenBuffers(1, &s_state.indexBuffer);
    glBindVertexArray(s_state.vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, s_state.vertexBuffer);
    // This binding is stored in the vertex array, so binding that array later brings the index
    // buffer along. The binding of GL_ARRAY_BUFFER isn't stored, which is why it is bound again
    // before each upload.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, s_state.indexBuffer);
    const auto attribute = [](GLuint location, GLint floats, size_t offset) {
        glEnableVertexAttribArray(location);
        glVertexAttribPointer(location, floats, GL_FLOAT, GL_FALSE, sizeof(Vertex), reinterpret_cast<void*>(offset));
    };
    attribute(0, 2, offsetof(Vertex, position));
    attribute(1, 2, offsetof(Vertex, uv));
    attribute(2, 4, offsetof(Vertex, color));
    // Four floats from `additive` on: the three glyph values must follow it directly in Vertex.
    attribute(3, 4, offsetof(Vertex, additive));
}

// Without a window there is a picture of the screen's size in memory.
void BindTarget() {
    if (!s_state.intoMemory) {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        return;
    }
    if (!s_state.picture) {
        glGenFramebuffers(1, &s_state.picture);
        glGenRenderbuffers(1, &s_state.pictureMemory);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, s_state.picture);
    // Storage is made anew only when the screen's size has changed. Both sides are 0 after a
    // start, so the first call gets past this line.
    if (s_state.width == Screen::Width() && s_state.height == Screen::Height()) return;

    s_state.width = Screen::Width();
    s_state.height = Screen::Height();
    glBindRenderbuffer(GL_RENDERBUFFER, s_state.pictureMemory);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8, s_state.width, s_state.height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, s_state.pictureMemory);
}

void SetBlending() {
    glEnable(GL_BLEND);
    // Colours arrive multiplied by alpha already. With alpha 0.5 and additive 0, half of what lies
    // below remains; with additive 1 the written alpha is 0, so all of it remains and the colour
    // is added.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    // Mirrored pictures have their triangles wound the other way and must show too. Without a
    // depth test, the order of drawing alone decides what is on top.
    glDisable(GL_CULL_FACE);
    glDisable(GL_DEPTH_TEST);
    glActiveTexture(GL_TEXTURE0);
}

// Many drivers finish compiling a shader program when it first draws, which takes longer than a frame: do it now.
void WarmUp() {
    const Vertex nothing[3];
    BindTarget();
    glBindVertexArray(s_state.vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, s_state.vertexBuffer);
    glBufferData(GL_ARRAY_BUFFER, sizeof nothing, nothing, GL_STREAM_DRAW);
    glBindTexture(GL_TEXTURE_2D, s_state.textures.White().page);
    for (const Program& program : Programs()) {
        glUseProgram(program.name);
        // pixelsToClip is still 0 in a freshly linked program, so all three corners fall on (−1,
        // −1): the triangle has no area and leaves no mark.
        glDrawArrays(GL_TRIANGLES, 0, 3);
    }
}

}  // namespace

bool Renderer::Start(bool intoMemory) {
    Stop();
    // This is null when no context is current, and everything below needs one.
    if (!glGetString(GL_VERSION)) {
        Log::Error("[Renderer] there is no graphics context");
        return false;
    }
    // FragmentHead must come first in each list, as #version has to open the source. GLSL knows a
    // function only after its definition, so the piece with main is last.
    if (!Link(s_state.pictures, {FragmentHead, SmoothTexel, PictureShader}) ||
        !Link(s_state.hardPictures, {FragmentHead, HardTexel, PictureShader}) ||
        !Link(s_state.rings, {FragmentHead, RingShader}) || !Link(s_state.plain, {FragmentHead, PlainShader}) ||
        !Link(s_state.letters, {FragmentHead, GlyphShader, LetterShader})) {
        Log::Error("[Renderer] the shaders don't link");
        return false;
    }
    DescribeVertices();
    s_state.textures.Start();
    s_state.intoMemory = intoMemory;
    s_state.running = true;
    SetBlending();
    // Comes last because it needs the programs, the vertex array, the white texture and the choice
    // of target.
    WarmUp();
    return true;
}

// The context must still be current, since the names are deleted in it. Name 0 is ignored by
// OpenGL, so the picture in memory needs no check when there was none.
void Renderer::Stop() {
    if (!s_state.running) return;
    s_state.textures.Stop();
    for (const Program& program : Programs()) glDeleteProgram(program.name);
    glDeleteVertexArrays(1, &s_state.vertexArray);
    glDeleteBuffers(1, &s_state.vertexBuffer);
    glDeleteBuffers(1, &s_state.indexBuffer);
    glDeleteFramebuffers(1, &s_state.picture);
    glDeleteRenderbuffers(1, &s_state.pictureMemory);
    // Clears the interface callback too: after a restart SetInterface has to be called again.
    s_state = {};
}

bool Renderer::IsRunning() { return s_state.running; }
void Renderer::SetInterface(std::function<void(Painter&)> draw) { s_state.drawInterface = std::move(draw); }
const Renderer::Stats& Renderer::LastFrame() { return s_state.stats; }

// One painter for the whole process. Stop assigns to s_state in place, so the texture store keeps
// its address over a restart.
Painter& Renderer::Frame() {
    static Painter& s_frame = *new Painter(s_state.textures);
    return s_frame;
}

bool Renderer::IsPictureNew() { return s_state.isNew; }
// Holds for the next DrawFrame only, which then counts its picture as new even if nothing in it
// has changed.
void Renderer::ForgetPicture() { s_state.isLost = true; }
void Renderer::PrepareForScene() { s_state.isPreparing = true; }

void Renderer::DrawFrame() {
    if (!s_state.running) return;
    Painter& frame = Frame();
    s_state.textures.BeginFrame();
    // Adds up real time while the game's clock stands still and falls back to 0 as soon as it
    // runs. With frames of 0.2 seconds, the third halted one passes QuietAfter.
    s_state.haltedFor = Clock::Scale() > 0.0f ? 0.0f : s_state.haltedFor + Clock::RealDelta();
    if (s_state.haltedFor > QuietAfter) s_state.isPreparing = true;
    // The answer becomes the flag, so the work goes on frame by frame until OpenAhead returns
    // false.
    if (s_state.isPreparing) s_state.isPreparing = s_state.textures.OpenAhead(PagesAhead);
    frame.Begin(Screen::Size());
    const WorldPass::Count views = WorldPass::Draw(frame);
    // Painted after the world, so that the interface lies over it.
    if (s_state.drawInterface) s_state.drawInterface(frame);
    // Uploads letters that were prewarmed as well: showing them later then costs nothing.
    GlyphAtlas::DrawNew();
    for (const TexturePtr& page : GlyphAtlas::AllPages()) s_state.textures.Find(*page, TextureStore::Form::Glyphs);
    const Camera* camera = Camera::Main();
    const Color background = camera ? camera->ClearColor() : Color::Black;
    // The exchange stores the new value and compares the old one. It stands on a line of its own,
    // like the next, because inside the || chain below it could be skipped, and a stale value
    // would be kept.
    const bool hasOtherGround = std::exchange(s_state.background, background) != background;
    const bool hasOtherSize = std::exchange(s_state.size, Screen::Size()) != Screen::Size();
    // isLost has to be asked first: the chain stops at the first true, and the flag must be reset
    // in every frame.
    s_state.isNew = std::exchange(s_state.isLost, false) || hasOtherGround || hasOtherSize ||
                    s_state.textures.HasNewPixels() || !frame.IsAsBefore();

    size_t indices = 0;
    // Only the first _batchCount entries belong to this frame, so the vector's own size must not
    // be used.
    for (size_t i = 0; i < frame._batchCount; ++i) indices += frame._batches[i].indices.size();
    s_state.stats = {.batches = static_cast<int>(frame._batchCount),
                     .triangles = static_cast<int>(indices / 3),
                     .viewsDrawn = views.drawn,
                     .viewsTotal = views.total,
                     .sharedPages = s_state.textures.PagesInUse(),
                     .sparePages = s_state.textures.SparePages()};
    // Never set to true here: if a changed picture hasn't been drawn yet and an unchanged one
    // follows, it still has to be.
    if (s_state.isNew) s_state.isDrawn = false;
    if (!s_state.intoMemory) Finish();
}

// Hands everything to the graphics card: one upload, then one call per batch.
void Renderer::Finish() {
    // Marks the picture as drawn and returns if it was already, so calling this repeatedly costs
    // nothing.
    if (!s_state.running || std::exchange(s_state.isDrawn, true)) return;
    BindTarget();
    glViewport(0, 0, Screen::Width(), Screen::Height());
    // The scissor also limits glClear. Left on by the last batch of the previous picture, it would
    // keep everything outside that clip from being cleared.
    glDisable(GL_SCISSOR_TEST);
    glClearColor(s_state.background.r, s_state.background.g, s_state.background.b, 1.0f);
    glClear(GL_COLOR_BUFFER_BIT);

    const Painter& painter = Frame();
    const std::span<const Painter::Batch> batches(painter._batches.data(), painter._batchCount);
    // The cleared background is the whole picture then.
    if (batches.empty()) return;
    s_state.indices.clear();
    for (const Painter::Batch& batch : batches) {
        // All batches index the same vertex list, so their indices can be joined unchanged.
        s_state.indices.insert(s_state.indices.end(), batch.indices.begin(), batch.indices.end());
    }

    // Must be bound before the indices are uploaded, since the index buffer's binding comes with
    // it.
    glBindVertexArray(s_state.vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, s_state.vertexBuffer);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(painter._vertices.size() * sizeof(Vertex)),
                 painter._vertices.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(s_state.indices.size() * sizeof(uint32_t)),
                 s_state.indices.data(), GL_STREAM_DRAW);

    // A uniform belongs to its program, so each one needs the screen's current size.
    for (const Program& program : Programs()) {
        glUseProgram(program.name);
        glUniform2f(program.pixelsToClip, 2.0f / static_cast<float>(Screen::Width()),
                    2.0f / static_cast<float>(Screen::Height()));
    }

    // Indices in the batches already drawn. OpenGL wants the start in bytes: after batches of 6
    // and 12 indices, the third begins at 18 × 4 = 72.
    size_t first = 0;
    for (const Painter::Batch& batch : batches) {
        switch (batch.kind) {
            case Painter::Kind::Glyphs: glUseProgram(s_state.letters.name); break;
            case Painter::Kind::Rings: glUseProgram(s_state.rings.name); break;
            case Painter::Kind::Plain: glUseProgram(s_state.plain.name); break;
            default: glUseProgram((batch.hasHardPixels ? s_state.hardPictures : s_state.pictures).name);
        }
        glBindTexture(GL_TEXTURE_2D, batch.page);
        if (batch.clipped) {
            const Vector2 min = batch.clip.Min(), max = batch.clip.Max();
            // Edges are rounded, not the width, so that clips sharing an edge meet without a gap.
            // From 10.4 to 20.6 gives 10 to 21, 11 pixels wide.
            const int left = Math::RoundToInt(min.x), bottom = Math::RoundToInt(min.y);
            glEnable(GL_SCISSOR_TEST);
            // glScissor rejects a negative size and would leave the previous rectangle in force; 0
            // hides the batch.
            glScissor(left, bottom, std::max(Math::RoundToInt(max.x) - left, 0),
                      std::max(Math::RoundToInt(max.y) - bottom, 0));
        } else {
            glDisable(GL_SCISSOR_TEST);
        }
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(batch.indices.size()), GL_UNSIGNED_INT,
                       reinterpret_cast<void*>(first * sizeof(uint32_t)));
        first += batch.indices.size();
    }
}

TexturePtr Renderer::Capture() {
    if (!s_state.running) return nullptr;
    Finish();
    // Finish may have returned before binding anything, so the target is bound here again.
    BindTarget();
    const TexturePtr picture = Texture::Create(Screen::Width(), Screen::Height());
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    // Rows come from the bottom up, the order in which Texture keeps them.
    glReadPixels(0, 0, picture->Width(), picture->Height(), GL_RGBA, GL_UNSIGNED_BYTE, picture->Write().data());
    return picture;
}
