/*
 * Opens a font file with FreeType and HarfBuzz, shapes words and draws glyphs into the GlyphAtlas
 * when they are first needed. Load shares one Face among callers with the same path and options.
 * Draw chooses between a drawing for one size and one for all sizes; either way a glyph is loaded
 * into FreeType and Trace turns its outline into segments for the atlas. FreeType keeps one loaded
 * glyph and one size for each face, so Trace must follow its load directly. The list of segments,
 * the list of faces and the HarfBuzz buffer are reused without a lock, so calls must not overlap.
 */
#include "Engine/Text/Face.h"

#include <ft2build.h>
#include <hb-ot.h>
#include <hb.h>

#include <utility>

#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include "Engine/Base/Files.h"
#include "Engine/Base/Log.h"
#include "Engine/Text/GlyphAtlas.h"
#include "Engine/Text/GlyphField.h"

namespace {

constexpr float SmoothPixelsPerEm = 48.0f;
constexpr float PointPixelsPerEm = 40.0f;  // four for each pixel of a letter, when ten of them make up the em
// Sizes in device pixels at which letters are hinted to rows of pixels; larger letters are sharp without that.
constexpr int SmallestFitted = 8, LargestFitted = 36;
constexpr int SizeSteps = 2;             // drawings are made for each half device pixel
constexpr float ThinStrokes = 20.0f;     // below this size strokes are thinner than two device pixels
constexpr int CoarseReach = 4;           // GlyphField reach above that size: room for the widest outline
constexpr float CurveTolerance = 0.06f;  // field pixels by which a chord may miss its curve
constexpr int LargestDrawing = 1000;     // field pixels; only letters of damaged fonts are larger

FT_Library FreeType() {
    // Started on first use and kept until the program ends. A failed start is logged once, and
    // Load then gives null.
    static FT_Library s_library = [] {
        FT_Library library = nullptr;
        if (FT_Init_FreeType(&library) != 0) Log::Error("[Text] FreeType does not start");
        return library;
    }();
    return s_library;
}

// Collects a letter's outline as straight segments, in field pixels.
struct Tracer {
    // FreeType calls the static functions below with the tracer as `user`. `start` is where the
    // current contour began and `at` is where the pen is now.
    std::vector<GlyphField::Segment>& segments;
    float scale;
    Vector2 offset, start, at;

    Vector2 Point(const FT_Vector* p) const {
        return {static_cast<float>(p->x) * scale + offset.x, static_cast<float>(p->y) * scale + offset.y};
    }
    void LineTo(Vector2 to) {
        // Leaves out segments without length. Close relies on this when a contour already ends
        // where it began.
        if (to == at) return;
        segments.push_back({at, to});
        at = to;
    }
    void Close() { LineTo(start); }

    // `bend`: how far the curve's control points are off a straight, even course.
    template <class Curve>
    void CurveTo(float bend, Curve curve) {
        // Cutting a curve into n pieces divides its distance from the chords by n squared, hence
        // the root. A bend of 1 gives sqrt(1 / 0.06) = 4.08, so 5 pieces; a straight course gives
        // 1. From a bend of about 15.4 on, the limit of 16 counts for more than the tolerance.
        const int pieces = Math::Clamp(Math::CeilToInt(std::sqrt(bend / CurveTolerance)), 1, 16);
        // Starts at 1 because the pen is already at the curve's beginning; the last piece has t =
        // 1 and lands on its end.
        for (int piece = 1; piece <= pieces; ++piece) {
            LineTo(curve(static_cast<float>(piece) / static_cast<float>(pieces)));
        }
    }

    static Tracer& Of(void* user) { return *static_cast<Tracer*>(user); }
    static int Move(const FT_Vector* to, void* user) {
        Tracer& self = Of(user);
        // FreeType reports no end of a contour, so the next move closes the one before. On the
        // first move start and at are equal, and nothing is added.
        self.Close();
        self.start = self.at = self.Point(to);
        return 0;
    }
    static int Line(const FT_Vector* to, void* user) {
        Of(user).LineTo(Of(user).Point(to));
        return 0;
    }
    static int Conic(const FT_Vector* control, const FT_Vector* to, void* user) {
        Tracer& self = Of(user);
        // The start is copied, because LineTo moves the pen while the curve is still being
        // computed from it.
        const Vector2 a = self.at, b = self.Point(control), c = self.Point(to);
        // A quarter of this length is the distance between curve and chord at the middle. For
        // (0,0), (2,4), (4,0) the length is 8 and the bend 2, which makes 6 pieces.
        self.CurveTo((a - b * 2.0f + c).Length() * 0.25f, [=](float t) {
            const float s = 1.0f - t;
            return a * (s * s) + b * (2.0f * s * t) + c * (t * t);
        });
        return 0;
    }
    static int Cubic(const FT_Vector* control1, const FT_Vector* control2, const FT_Vector* to, void* user) {
        Tracer& self = Of(user);
        const Vector2 a = self.at, b = self.Point(control1), c = self.Point(control2), d = self.Point(to);
        // A chord misses its curve by at most an eighth of the largest second derivative. For a
        // cubic that is at most 6 times the longer of these two lengths, hence 6 / 8 = 0.75.
        const float bend = std::max((a - b * 2.0f + c).Length(), (b - c * 2.0f + d).Length()) * 0.75f;
        self.CurveTo(bend, [=](float t) {
            const float s = 1.0f - t;
            return a * (s * s * s) + b * (3.0f * s * s * t) + c * (3.0f * s * t * t) + d * (t * t * t);
        });
        return 0;
    }
};

}  // namespace

struct Face::Library {
    Bytes file;  // FreeType and HarfBuzz read from it as long as they are open
    FT_Face freetype = nullptr;
    hb_font_t* harfbuzz = nullptr;
    hb_buffer_t* buffer = nullptr;
    int steps = 0;  // the size that FreeType is set to, in 1/SizeSteps device pixels

    // Runs before the members are destroyed, so the handles are closed while the file's bytes
    // still exist. The checks allow for a Library that Load gives up half way.
    ~Library() {
        if (buffer) hb_buffer_destroy(buffer);
        if (harfbuzz) hb_font_destroy(harfbuzz);
        if (freetype) FT_Done_Face(freetype);
    }
};

std::shared_ptr<Face> Face::Load(const std::string& path, FontOptions options) {
    // Weak pointers, so that a Face goes with its last user. The list itself is never destroyed
    // and can still be used while the program shuts down.
    static auto& s_loaded = *new std::vector<std::weak_ptr<Face>>;
    for (const auto& known : s_loaded) {
        const auto face = known.lock();
        if (face && face->_path == path && face->_options == options) return face;
    }

    auto file = Files::ReadBytes(path);
    if (!file || !FreeType()) return nullptr;
    auto library = std::make_unique<Library>();
    // Must be in its final place before its address is handed out. Later only the pointer to the
    // Library moves, not the bytes.
    library->file = std::move(*file);
    const auto* bytes = reinterpret_cast<const FT_Byte*>(library->file.data());
    // Each check protects later code: Trace needs outlines, lengths are divided by units_per_EM,
    // and Draw limits glyphs to the last entry of _drawings, which must therefore exist. On
    // failure the Library closes what was opened.
    if (FT_New_Memory_Face(FreeType(), bytes, static_cast<FT_Long>(library->file.size()), 0, &library->freetype) != 0 ||
        !FT_IS_SCALABLE(library->freetype) || library->freetype->units_per_EM == 0 ||
        library->freetype->num_glyphs <= 0) {
        Log::Warning("[Text] {} is not a font", path);
        return nullptr;
    }

    // Without a copy and without a destroy callback: the bytes go on belonging to the Library.
    hb_blob_t* blob = hb_blob_create(library->file.data(), static_cast<unsigned>(library->file.size()),
                                     HB_MEMORY_MODE_READONLY, nullptr, nullptr);
    hb_face_t* harfbuzz = hb_face_create(blob, 0);
    // A new HarfBuzz font is scaled to the units of the em, so its lengths become shares of the
    // font size when divided by _unitsPerEm.
    library->harfbuzz = hb_font_create(harfbuzz);
    library->buffer = hb_buffer_create();
    // The font holds its own reference to the face, and the face to the blob, so both can be let
    // go here.
    hb_face_destroy(harfbuzz);
    hb_blob_destroy(blob);

    const std::shared_ptr<Face> face(new Face);
    face->_path = path;
    face->_options = options;
    face->_unitsPerEm = static_cast<float>(library->freetype->units_per_EM);
    // Sized once and not changed again, so references into it last. The limit keeps glyph numbers
    // within 16 bits.
    face->_drawings.resize(static_cast<size_t>(std::min<FT_Long>(library->freetype->num_glyphs, 0xFFFF)));
    face->_library = std::move(library);

    FT_Face freetype = face->_library->freetype;
    if (const uint16_t stem = face->GlyphOf('I');
        stem != 0 && FT_Load_Glyph(freetype, stem, FT_LOAD_NO_SCALE | FT_LOAD_NO_HINTING) == 0) {
        face->_stemWidth = static_cast<float>(freetype->glyph->metrics.width) / face->_unitsPerEm;
    }
    s_loaded.push_back(face);
    return face;
}

Face::~Face() = default;

uint16_t Face::GlyphOf(char32_t character) const {
    const FT_UInt glyph = FT_Get_Char_Index(_library->freetype, character);
    // Glyphs beyond the table count as missing and give 0.
    return glyph < _drawings.size() ? static_cast<uint16_t>(glyph) : uint16_t{0};
}

float Face::Advance(uint16_t glyph) const {
    // The glyph's own advance; kerning comes only from Shape.
    return static_cast<float>(hb_font_get_glyph_h_advance(_library->harfbuzz, glyph)) / _unitsPerEm;
}

void Face::Shape(std::u32string_view word, std::vector<Font::Letter>& letters) {
    // Every character keeps a letter of its own, and quotation marks within a word are as narrow as its letters.
    static constexpr hb_feature_t Features[] = {
        {HB_TAG('l', 'i', 'g', 'a'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END},
        {HB_TAG('c', 'l', 'i', 'g'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END},
        {HB_TAG('p', 'w', 'i', 'd'), 1, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END},
    };
    hb_buffer_t* buffer = _library->buffer;
    // Also puts the buffer's settings back, so the cluster level has to be set after it for each
    // word.
    hb_buffer_reset(buffer);
    // Keeps marks from being merged into the cluster of their base letter, so that a cluster still
    // tells the character it came from.
    hb_buffer_set_cluster_level(buffer, HB_BUFFER_CLUSTER_LEVEL_MONOTONE_CHARACTERS);
    const int length = static_cast<int>(word.size());
    hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(word.data()), length, 0, length);
    hb_buffer_guess_segment_properties(buffer);
    // The guess supplies script and language; the direction is left to right whatever the script.
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
    hb_shape(_library->harfbuzz, buffer, Features, std::size(Features));

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
    for (unsigned i = 0; i < count; ++i) {
        // Appends to what the caller already has. The cluster is the character's index within the
        // word, kept in eight bits, which hold 0 to 255.
        letters.push_back(
            {.face = this,
             .glyph = static_cast<uint16_t>(infos[i].codepoint),
             .character = static_cast<uint8_t>(infos[i].cluster),
             .advance = static_cast<float>(positions[i].x_advance) / _unitsPerEm,
             .offset = Vector2{static_cast<float>(positions[i].x_offset), static_cast<float>(positions[i].y_offset)} /
                       _unitsPerEm});
    }
}

const Face::Drawing& Face::Draw(uint16_t glyph, float devicePixels) {
    // HarfBuzz's glyph numbers were not checked against the table, so larger ones are brought down
    // to its last entry.
    glyph = std::min(glyph, static_cast<uint16_t>(_drawings.size() - 1));
    // 12.3 device pixels become 24.6, rounded to 25 steps, and share the drawing for 12.5. A size
    // of 0 lies below the fitted range and leads to the drawing for all sizes.
    const int steps = Math::RoundToInt(devicePixels * SizeSteps);
    const bool fits = steps >= SmallestFitted * SizeSteps && steps <= LargestFitted * SizeSteps;
    if (fits && _options.filter == Texture::Filter::Smooth) {
        // The glyph fills the upper 16 bits and the steps, at most 72 here, the lower ones.
        // References into an unordered_map stay valid when it grows, so earlier results can still
        // be used.
        Drawing& drawing = _fitted[static_cast<uint32_t>(glyph) << 16 | static_cast<uint32_t>(steps)];
        // Marked before the attempt, so a glyph that cannot be drawn is tried once and then stays
        // blank.
        if (!std::exchange(drawing.done, true)) DrawForSize(glyph, steps, drawing);
        return drawing;
    }
    Drawing& drawing = _drawings[glyph];
    if (!std::exchange(drawing.done, true)) DrawForAnySize(glyph, drawing);
    return drawing;
}

void Face::DrawForAnySize(uint16_t glyph, Drawing& drawing) {
    if (FT_Load_Glyph(_library->freetype, glyph, FT_LOAD_NO_SCALE | FT_LOAD_NO_HINTING) != 0) return;
    drawing.pixelsPerEm = _options.filter == Texture::Filter::Point ? PointPixelsPerEm : SmoothPixelsPerEm;
    drawing.softPixels = 3.0f;
    // The outline is in font units here: at 48 field pixels in an em of 1000, a letter 700 units
    // high becomes 33.6 field pixels high.
    Trace(drawing.pixelsPerEm / _unitsPerEm, GlyphField::Reach, drawing);
}

void Face::DrawForSize(uint16_t glyph, int steps, Drawing& drawing) {
    FT_Face freetype = _library->freetype;
    // FreeType takes the size in 64ths of a point, and at 72 dpi a point is a pixel: 25 steps give
    // 800, which is 12.5 pixels. It is set only when it differs from the last one.
    if (std::exchange(_library->steps, steps) != steps) FT_Set_Char_Size(freetype, 0, steps * 64 / SizeSteps, 72, 72);
    // Light hinting moves points only vertically, so widths keep their shape. Embedded bitmaps are
    // refused because Trace needs an outline.
    if (FT_Load_Glyph(freetype, glyph, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT) != 0) return;
    // An odd number of field pixels for each device pixel, so that one of them lies in its middle.
    drawing.devicePixels = static_cast<float>(steps) / SizeSteps;
    // At 12.5 device pixels the field has 37.5 pixels for each em and a soft edge of 2.5; from 20
    // on it has one field pixel for each device pixel and an edge of 1.5.
    const float detail = drawing.devicePixels < ThinStrokes ? 3.0f : 1.0f;
    drawing.pixelsPerEm = drawing.devicePixels * detail;
    drawing.softPixels = 1.0f + detail * 0.5f;
    // A scaled outline is in 64ths of a device pixel, hence the division.
    Trace(detail / 64.0f, detail > 1.0f ? GlyphField::Reach : CoarseReach, drawing);
}

void Face::Trace(float scale, int reach, Drawing& drawing) {
    FT_Face freetype = _library->freetype;
    FT_Outline& outline = freetype->glyph->outline;
    // Glyphs without points, such as a space, end here and stay blank.
    if (freetype->glyph->format != FT_GLYPH_FORMAT_OUTLINE || outline.n_points == 0) return;

    FT_BBox box;
    // The box around the control points; it may be larger than the curves but never cuts them.
    FT_Outline_Get_CBox(&outline, &box);
    const auto toPixels = [scale](FT_Pos units) { return static_cast<float>(units) * scale; };
    // Rounded outwards, then widened by the reach. An outline from 1.3 to 9.2 with reach 4 has
    // left = -3 and width 17, and the tracer's offset of 3 puts its first point at 4.3.
    const int left = Math::FloorToInt(toPixels(box.xMin)) - reach;
    const int bottom = Math::FloorToInt(toPixels(box.yMin)) - reach;
    const int width = Math::CeilToInt(toPixels(box.xMax)) + reach - left;
    const int height = Math::CeilToInt(toPixels(box.yMax)) + reach - bottom;
    if (width > LargestDrawing || height > LargestDrawing) return;

    static std::vector<GlyphField::Segment> s_segments;
    s_segments.clear();
    Tracer tracer{s_segments, scale, {static_cast<float>(-left), static_cast<float>(-bottom)}, {}, {}};
    static constexpr FT_Outline_Funcs Steps{Tracer::Move, Tracer::Line, Tracer::Conic, Tracer::Cubic, 0, 0};
    if (FT_Outline_Decompose(&outline, &Steps, &tracer) != 0) return;
    // No further move follows the last contour, so it is closed here.
    tracer.Close();

    const bool point = _options.filter == Texture::Filter::Point;
    const GlyphAtlas::Place place =
        GlyphAtlas::For(_options.pageSize, _options.filter)
            .Add(s_segments, width, height, point ? GlyphField::Corners::Square : GlyphField::Corners::Round, reach);
    // From field pixels back to shares of the font size: left = -3 at 37.5 pixels per em gives
    // -0.08. The caller must have set pixelsPerEm before.
    drawing.box = {static_cast<float>(left) / drawing.pixelsPerEm, static_cast<float>(bottom) / drawing.pixelsPerEm,
                   static_cast<float>(width) / drawing.pixelsPerEm, static_cast<float>(height) / drawing.pixelsPerEm};
    drawing.uv = place.uv;
    drawing.page = place.page;
    drawing.channel = place.channel;
    drawing.margin = static_cast<float>(reach);
    // Cleared last, so every early return above leaves the drawing blank.
    drawing.blank = false;
}
