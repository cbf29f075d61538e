#include "engine/pictures/PictureRecipe.h"

#include "engine/pictures/Glyphs.h"
#include "engine/pictures/Sketch.h"

namespace {
float GetDistanceToSide(Vec position, Vec from, Vec to) {
    Vec side = to - from;
    float along = std::clamp(Dot(position - from, side) / std::max(1e-6f, side.SquaredLength()), 0.f, 1.f);
    return (position - from - side * along).Length();
}

// Whether a horizontal ray from `position` to the right crosses this side. Rays that start inside a polygon cross an
// odd number of sides.
bool CrossesRayFrom(Vec position, Vec from, Vec to) {
    if ((from.Y > position.Y) == (to.Y > position.Y)) return false;
    return position.X < from.X + (position.Y - from.Y) * (to.X - from.X) / (to.Y - from.Y);
}

// Draws a white polygon. Rounds its corners by drawing it smaller and then expanding it by `round` pixels.
Bitmap RenderPolygon(const std::vector<Vec>& points, int w, int h, float round) {
    std::vector<Vec> corners;
    for (Vec point : points)
        corners.push_back({w / 2.f + point.X * (w - 2 * round - 1), h / 2.f + point.Y * (h - 2 * round - 1)});
    Bitmap mask(w, h);
    for (int y = 0; y < h; y++)
        for (int x = 0; x < w; x++) {
            Vec position{x + .5f, y + .5f};
            float nearest = 1e9f;
            bool isInside = false;
            Vec previous = corners.back();
            for (Vec corner : corners) {
                nearest = std::min(nearest, GetDistanceToSide(position, corner, previous));
                if (CrossesRayFrom(position, corner, previous)) isInside = !isInside;
                previous = corner;
            }
            mask.At(x, y) = std::clamp(.5f + round + (isInside ? nearest : -nearest), 0.f, 1.f);
        }
    return mask;
}

// Renders an emoji as large as `room` allows.
Bitmap RenderEmoji(const std::string& emoji, bool isLone, Vec room) {
    constexpr float sharpenAbove = 1.3f;
    Vec unusedOffset;
    Bitmap emojiBitmap = Glyphs::RenderGlyph(Face::Black, emoji, Glyphs::EmojiSize, unusedOffset);
    if (isLone) emojiBitmap = emojiBitmap.ExtractLargestPiece().MakeTrimmedCopy();
    float scale = std::min(room.X / emojiBitmap.W, room.Y / emojiBitmap.H);
    Bitmap scaled = emojiBitmap.MakeScaledCopy(std::max(1, int(emojiBitmap.W * scale + .5f)),
                                               std::max(1, int(emojiBitmap.H * scale + .5f)));
    if (scale > sharpenAbove)  // sharpens the edges, which scaling has blurred
        for (auto& pixel : scaled.Pixels)
            if (pixel.a > 0) pixel *= std::clamp((pixel.a - .5f) * scale + .5f, 0.f, 1.f) / pixel.a;
    return scaled;
}

// Renders letters in white, as large as `room` allows.
Bitmap RenderLetters(const std::string& text, Vec room) {
    Vec letterOffset;
    float width = 0, fontSize = room.Y * 1.35f;  // capitals are .74 of the font size
    for (auto glyph : Glyphs::SplitIntoGlyphs(text)) width += Glyphs::GetAdvance(Face::Black, glyph) * fontSize;
    if (width > room.X) {
        fontSize *= room.X / width;
        width = room.X;
    }
    Bitmap canvas(int(width) + 4, int(fontSize * 1.5f) + 4);
    float x = 2;
    for (auto glyph : Glyphs::SplitIntoGlyphs(text)) {
        Bitmap letter = Glyphs::RenderGlyph(Face::Black, glyph, fontSize, letterOffset);
        canvas.DrawBitmap(letter, int(x + letterOffset.X + .5f), int(fontSize + letterOffset.Y + .5f));
        x += Glyphs::GetAdvance(Face::Black, glyph) * fontSize;
    }
    return canvas.MakeTrimmedCopy();
}

void ApplyGradient(Bitmap& bitmap, const Gradient& gradient) {
    Pixel top = ToPixel(gradient.Top), bottom = ToPixel(gradient.Bottom);
    for (int y = 0; y < bitmap.H; y++)
        for (int x = 0; x < bitmap.W; x++)
            bitmap.At(x, y) = (top + (bottom - top) * ((y + .5f) / bitmap.H)) * bitmap.At(x, y).a;
}

// Rotates the hue by `hue` degrees, then multiplies by `tint`.
void ChangeColors(Bitmap& bitmap, float hue, Color tint) {
    constexpr float rootOfThird = .57735f;
    float cosine = std::cos(hue / DegreesPerRadian), sine = std::sin(hue / DegreesPerRadian);
    float third = (1 - cosine) / 3, root = sine * rootOfThird;
    Pixel tintFactors = {tint.R, tint.G, tint.B, 1};
    for (auto& pixel : bitmap.Pixels) {
        Pixel rotated = {pixel.r * (cosine + third) + pixel.g * (third - root) + pixel.b * (third + root),
                         pixel.r * (third + root) + pixel.g * (cosine + third) + pixel.b * (third - root),
                         pixel.r * (third - root) + pixel.g * (third + root) + pixel.b * (cosine + third), pixel.a};
        for (int channel = 0; channel < 3; channel++)
            rotated[channel] = std::clamp(float(rotated[channel]), 0.f, float(pixel.a));
        pixel = rotated * tintFactors * tint.A;
    }
}

// Returns a copy with the outline `edge` and a second outline `rim` around it.
Bitmap AddOutlines(const Bitmap& inner, const Edge& edge, const Edge& rim, float zoom) {
    Bitmap result(inner.W, inner.H);
    auto distances = inner.ComputeDistanceField();
    Pixel edgeColor = ToPixel(edge.Tint), rimColor = ToPixel(rim.Tint);
    for (size_t i = 0; i < distances.size(); i++) {
        auto getCoverage = [&](float width) { return std::clamp(width * zoom + .5f - distances[i], 0.f, 1.f); };
        Pixel outline = rim.Width > 0 ? rimColor * getCoverage(edge.Width + rim.Width) : Pixel(0);
        if (edge.Width > 0)
            outline = edgeColor * getCoverage(edge.Width) + outline * (1 - edgeColor.a * getCoverage(edge.Width));
        result.Pixels[i] = inner.Pixels[i] + outline * (1 - inner.Pixels[i].a);
    }
    return result;
}

// Darkens a bitmap towards the bottom. `middle` and `height` define the gradient, in pixels.
void DarkenBottom(Bitmap& bitmap, float strength, float middle, float height) {
    for (int y = 0; y < bitmap.H; y++) {
        float down = std::clamp((y - middle) / height + .5f, 0.f, 1.f);
        for (int x = 0; x < bitmap.W; x++) bitmap.At(x, y).rgb *= 1 - strength * down * down;
    }
}

// Draws a layer and clips it to the shape of `border`.
void PaintClipped(const FrameLayer& border, const PictureRecipe& layer, Bitmap& target, const Rect& area, float zoom,
                  Point origin) {
    Bitmap part(target.W, target.H), mask(target.W, target.H);
    layer.Paint(part, area, zoom, origin);
    PaintLayer(mask, border, zoom, origin);
    for (size_t i = 0; i < part.Pixels.size(); i++) part.Pixels[i] *= mask.Pixels[i].a;
    target.DrawBitmap(part, 0, 0);
}

// Returns a rotated or mirrored copy, with bilinear filtering.
Bitmap Rotate(const Bitmap& source, float degrees, bool flip, Point center) {
    Bitmap rotated(source.W, source.H);
    Transform transform = Transform::Create(center, {flip ? -1.f : 1.f, 1}, degrees);
    for (int y = 0; y < rotated.H; y++)
        for (int x = 0; x < rotated.W; x++) {
            Point sourcePosition = center + (transform.Apply(Point{x + .5f, y + .5f} - center)) - Vec{.5f, .5f};
            int left = int(std::floor(sourcePosition.X)), top = int(std::floor(sourcePosition.Y));
            if (left < 0 || top < 0 || left + 1 >= source.W || top + 1 >= source.H) continue;
            float xShare = sourcePosition.X - left, yShare = sourcePosition.Y - top;
            rotated.At(x, y) =
                (source.At(left, top) * (1 - xShare) + source.At(left + 1, top) * xShare) * (1 - yShare) +
                (source.At(left, top + 1) * (1 - xShare) + source.At(left + 1, top + 1) * xShare) * yShare;
        }
    return rotated;
}

// Renders the polygon, emoji or letters of a recipe, as large as `room` allows.
Bitmap RenderContent(const PictureRecipe& recipe, Vec room, float zoom) {
    Bitmap content;
    bool isEmoji = recipe.Points.empty() && Glyphs::IsEmoji(recipe.Sign);
    if (isEmoji) return RenderEmoji(recipe.Sign, recipe.Lone, room);
    if (recipe.Points.empty()) content = RenderLetters(recipe.Sign, room);
    else content = RenderPolygon(recipe.Points, std::max(1, int(room.X)), std::max(1, int(room.Y)), recipe.R * zoom);
    if (recipe.IsVisible()) ApplyGradient(content, recipe.Fill);
    return content;
}
}  // namespace

float PictureRecipe::GetMaxOverhang(Vec areaSize) const {
    float most = std::max(areaSize.X, areaSize.Y);
    float corners = Turn != 0 ? .25f * most : 0;
    float layers = Layers.empty() ? 0 : .2f * most;
    return 2 + Side + 2 * Shadow + Soft * areaSize.X + corners + layers;
}

void PictureRecipe::Paint(Bitmap& target, const Rect& area, float zoom, Point origin) const {
    // Render to a separate bitmap of the necessary size.
    Rect needed = area.Inset(-GetMaxOverhang(area.Size()));
    int left = std::max(0, int(origin.X + needed.X * zoom)), top = std::max(0, int(origin.Y + needed.Y * zoom));
    int right = std::min(target.W, int(origin.X + needed.MaxX() * zoom) + 1);
    int bottom = std::min(target.H, int(origin.Y + needed.MaxY() * zoom) + 1);
    if (left >= right || top >= bottom) return;
    Bitmap bitmap(right - left, bottom - top);
    Point ownOrigin = origin - Vec{float(left), float(top)};

    bool hasContent = !Sign.empty() || !Points.empty();
    bool isFrame = !hasContent && Sketch == 0 && IsVisible();
    Rect room = isFrame ? area : area.Inset(Edge.Width + Rim.Width);
    Point middle = ownOrigin + room.Center().ToVec() * zoom;
    if (hasContent) {
        Bitmap content = RenderContent(*this, room.Size() * zoom, zoom);
        bitmap.DrawBitmap(content, int(std::round(middle.X - content.W / 2.f)),
                          int(std::round(middle.Y - content.H / 2.f)));
    }
    if (isFrame)
        for (auto& frameLayer : GetLayers(area)) ::PaintLayer(bitmap, frameLayer, zoom, ownOrigin);
    if (Sketch > 0) {
        PaintSketch(*this, bitmap, Rect::FromCenter(middle, room.Size() * zoom));
    } else {
        FrameLayer inside{area.Inset(Edge.Width), std::max(0.f, GetCornerRadius(area) - Edge.Width), Color{}};
        for (const PictureRecipe& layer : Layers) {
            Point center = room.Center() + room.Size().ScaledBy({layer.X, layer.Y});
            Rect layerArea = Rect::FromCenter(center, room.Size().ScaledBy(layer.GetRelativeSize()));
            if (isFrame && layer.Inside) PaintClipped(inside, layer, bitmap, layerArea, zoom, ownOrigin);
            else layer.Paint(bitmap, layerArea, zoom, ownOrigin);
        }
    }

    if (Hue != 0 || !(Tint == Color{})) ChangeColors(bitmap, Hue, Tint);
    if (Dim > 0) DarkenBottom(bitmap, Dim, middle.Y, area.H * zoom);
    if (Turn != 0 || Flip) bitmap = Rotate(bitmap, Turn, Flip, middle);
    if (Soft > 0) bitmap = bitmap.MakeBlurredCopy(Soft * area.W * zoom);

    // For frames, GetLayers() already includes the edge and the shadow.
    if (!isFrame && Edge.Width + Rim.Width > 0) bitmap = AddOutlines(bitmap, Edge, Rim, zoom);
    if (!isFrame && Shadow > 0) {
        constexpr Pixel dark{.02f, .01f, .05f, .4f};
        int drop = int(Shadow * .6f * zoom);
        target.DrawBitmap(bitmap.MakeSilhouette(dark).MakeBlurredCopy(Shadow * zoom), left, top + drop);
    }
    target.DrawBitmap(bitmap, left, top);
}
