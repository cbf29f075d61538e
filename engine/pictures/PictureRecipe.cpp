#include "engine/pictures/PictureRecipe.h"

#include "engine/pictures/Glyphs.h"
#include "engine/pictures/Sketch.h"

namespace {
float GetDistanceToSide(Vec position, Vec sideStart, Vec sideEnd) {
    Vec side = sideEnd - sideStart;
    Vec offset = position - sideStart;
    float nearestFraction = std::clamp(Dot(offset, side) / std::max(1e-6f, side.SquaredLength()), 0.f, 1.f);
    return (offset - side * nearestFraction).Length();
}

// Whether a horizontal ray from `position` to the right crosses this side. Rays that start inside a polygon cross an
// odd number of sides.
bool CrossesRayFrom(Vec position, Vec sideStart, Vec sideEnd) {
    bool isOnOneSideOfRay = (sideStart.Y > position.Y) == (sideEnd.Y > position.Y);
    if (isOnOneSideOfRay) return false;
    Vec side = sideEnd - sideStart;
    return position.X < sideStart.X + (position.Y - sideStart.Y) * side.X / side.Y;
}

struct PolygonSide {
    Vec Start, End;
};

// Returns the sides of a polygon that are at most `maxDistance` above or below a position with this y coordinate.
std::vector<PolygonSide> FindSidesNearRow(const std::vector<Vec>& corners, float y, float maxDistance) {
    std::vector<PolygonSide> sides;
    Vec previous = corners.back();
    for (Vec corner : corners) {
        const auto [top, bottom] = std::minmax({corner.Y, previous.Y});
        if (top <= y + maxDistance && bottom >= y - maxDistance) sides.push_back({corner, previous});
        previous = corner;
    }
    return sides;
}

// Returns the distance to the border of a polygon. The distance is negative outside of the polygon. `sides` must
// contain all sides near the position's row.
float GetDepthInPolygon(Vec position, const std::vector<PolygonSide>& sides) {
    float borderDistance = 1e9f;
    bool isInside = false;
    for (const auto& [start, end] : sides) {
        borderDistance = std::min(borderDistance, GetDistanceToSide(position, start, end));
        if (CrossesRayFrom(position, start, end)) isInside = !isInside;
    }
    return isInside ? borderDistance : -borderDistance;
}

// Draws a white polygon. Rounds its corners by drawing it smaller and then expanding it by `cornerRadius` pixels.
Bitmap RenderPolygon(const std::vector<Vec>& relativeCorners, Vec size, float cornerRadius) {
    const int width = std::max(1, int(size.X));
    const int height = std::max(1, int(size.Y));
    constexpr float smoothedEdges = 1;  // half a pixel on each side
    const Vec center{width / 2.f, height / 2.f};
    const Vec sizeBeforeExpansion{width - 2 * cornerRadius - smoothedEdges, height - 2 * cornerRadius - smoothedEdges};
    std::vector<Vec> corners;
    for (Vec relativeCorner : relativeCorners) corners.push_back(center + relativeCorner.ScaledBy(sizeBeforeExpansion));

    Bitmap polygon(width, height);
    for (int y = 0; y < height; y++) {
        const std::vector<PolygonSide> sides = FindSidesNearRow(corners, y + .5f, cornerRadius + smoothedEdges);
        for (int x = 0; x < width; x++) {
            const float depth = GetDepthInPolygon({x + .5f, y + .5f}, sides);
            polygon.At(x, y) = std::clamp(.5f + cornerRadius + depth, 0.f, 1.f);
        }
    }
    return polygon;
}

// Makes the soft edges of a shape in an enlarged bitmap one pixel wide again. `scale` is the factor by which the bitmap
// was enlarged.
void SharpenEdges(Bitmap& bitmap, float scale) {
    for (Pixel& pixel : bitmap.Pixels) {
        if (pixel.a <= 0) continue;
        const float sharpenedAlpha = std::clamp((pixel.a - .5f) * scale + .5f, 0.f, 1.f);
        pixel *= sharpenedAlpha / pixel.a;
    }
}

// Renders an emoji as large as `maxSize` allows.
Bitmap RenderEmoji(const std::string& text, bool removesSmallParts, Vec maxSize) {
    constexpr Face anyFace = Face::Black;  // emoji look the same in all faces
    Bitmap emoji = Glyphs::RenderGlyph(anyFace, text, Glyphs::EmojiSize).Bitmap;
    if (removesSmallParts) emoji = emoji.ExtractLargestPiece().MakeTrimmedCopy().Bitmap;
    const float scale = std::min(maxSize.X / emoji.W, maxSize.Y / emoji.H);
    const int width = std::max(1, int(emoji.W * scale + .5f)), height = std::max(1, int(emoji.H * scale + .5f));
    Bitmap scaledEmoji = emoji.MakeScaledCopy(width, height);
    constexpr float maxScaleWithSharpEdges = 1.3f;
    if (scale > maxScaleWithSharpEdges) SharpenEdges(scaledEmoji, scale);
    return scaledEmoji;
}

float MeasureWidth(const std::vector<std::string_view>& letters, float fontSize) {
    float width = 0;
    for (auto letter : letters) width += Glyphs::GetAdvance(Face::Black, letter) * fontSize;
    return width;
}

// Renders letters in white, as large as `maxSize` allows.
Bitmap RenderLetters(const std::string& text, Vec maxSize) {
    const std::vector<std::string_view> letters = Glyphs::SplitIntoGlyphs(text);
    constexpr float sizePerCapitalHeight = 1.35f;  // capitals are .74 of the font size
    float fontSize = maxSize.Y * sizePerCapitalHeight;
    const float width = MeasureWidth(letters, fontSize);
    if (width > maxSize.X) fontSize *= maxSize.X / width;

    constexpr int margin = 2;
    constexpr float relativeLineHeight = 1.5f;
    const float baselineY = fontSize;
    Bitmap canvas(int(std::min(width, maxSize.X)) + 2 * margin, int(fontSize * relativeLineHeight) + 2 * margin);
    float x = margin;
    for (auto letter : letters) {
        const auto [letterBitmap, offset] = Glyphs::RenderGlyph(Face::Black, letter, fontSize);
        canvas.DrawBitmap(letterBitmap, int(x + offset.X + .5f), int(baselineY + offset.Y + .5f));
        x += Glyphs::GetAdvance(Face::Black, letter) * fontSize;
    }
    return canvas.MakeTrimmedCopy().Bitmap;
}

// Replaces the colors of all pixels with a vertical gradient. Keeps the alpha of each pixel.
void ApplyGradient(Bitmap& bitmap, const Gradient& gradient) {
    const Pixel topColor = ToPixel(gradient.Top), bottomColor = ToPixel(gradient.Bottom);
    for (int y = 0; y < bitmap.H; y++) {
        Pixel rowColor = topColor + (bottomColor - topColor) * ((y + .5f) / bitmap.H);
        for (int x = 0; x < bitmap.W; x++) bitmap.At(x, y) = rowColor * bitmap.At(x, y).a;
    }
}

// A rotation of the hue. Each new channel is a mixture of all three channels. For example, the new red channel is
// `Own` * red + `Next` * green + `Previous` * blue.
struct HueRotation {
    float Own, Next, Previous;

    explicit HueRotation(float degrees) {
        constexpr float rootOfThird = .57735f;
        float cosine = std::cos(degrees / DegreesPerRadian), sine = std::sin(degrees / DegreesPerRadian);
        float third = (1 - cosine) / 3;
        Own = cosine + third;
        Next = third - sine * rootOfThird;
        Previous = third + sine * rootOfThird;
    }
    Pixel Apply(Pixel color) const {
        return {color.r * Own + color.g * Next + color.b * Previous,
                color.r * Previous + color.g * Own + color.b * Next,
                color.r * Next + color.g * Previous + color.b * Own, color.a};
    }
};

// Rotates the hue by `hueDegrees`, then multiplies by `tint`.
void ChangeColors(Bitmap& bitmap, float hueDegrees, Color tint) {
    const HueRotation hueRotation(hueDegrees);
    const Pixel tintFactors = {tint.R, tint.G, tint.B, 1};
    for (Pixel& pixel : bitmap.Pixels) {
        Pixel rotated = hueRotation.Apply(pixel);
        for (int channel = 0; channel < 3; channel++)
            rotated[channel] = std::clamp(float(rotated[channel]), 0.f, float(pixel.a));
        pixel = rotated * tintFactors * tint.A;
    }
}

// Returns a copy with the outline `edge` and a second outline `rim` around it.
Bitmap AddOutlines(const Bitmap& original, const Edge& edge, const Edge& rim, float zoom) {
    constexpr Pixel transparent = 0;
    const Pixel edgeColor = edge.Width > 0 ? ToPixel(edge.Tint) : transparent;
    const Pixel rimColor = rim.Width > 0 ? ToPixel(rim.Tint) : transparent;
    const float edgeEnd = edge.Width * zoom, rimEnd = (edge.Width + rim.Width) * zoom;
    const std::vector<float> distances = original.ComputeDistanceField();
    Bitmap outlinedCopy(original.W, original.H);
    for (size_t i = 0; i < distances.size(); i++) {
        float edgeCoverage = std::clamp(edgeEnd + .5f - distances[i], 0.f, 1.f);
        float rimCoverage = std::clamp(rimEnd + .5f - distances[i], 0.f, 1.f);
        Pixel outlines = Blend(edgeColor * edgeCoverage, rimColor * rimCoverage);
        outlinedCopy.Pixels[i] = Blend(original.Pixels[i], outlines);
    }
    return outlinedCopy;
}

// Darkens a bitmap towards the bottom. `middle` and `height` define the gradient, in pixels.
void DarkenBottom(Bitmap& bitmap, float strength, float middle, float height) {
    for (int y = 0; y < bitmap.H; y++) {
        float relativeHeight = std::clamp((y - middle) / height + .5f, 0.f, 1.f);
        float brightness = 1 - strength * relativeHeight * relativeHeight;
        for (int x = 0; x < bitmap.W; x++) bitmap.At(x, y).rgb *= brightness;
    }
}

// Returns the interpolated color at a position between the centers of four pixels. Returns a transparent color outside
// of the bitmap.
Pixel InterpolatePixels(const Bitmap& bitmap, Point position) {
    int left = int(std::floor(position.X)), top = int(std::floor(position.Y));
    bool isInside = left >= 0 && top >= 0 && left + 1 < bitmap.W && top + 1 < bitmap.H;
    if (!isInside) return 0;
    float rightShare = position.X - left, bottomShare = position.Y - top;
    Pixel upper = bitmap.At(left, top) * (1 - rightShare) + bitmap.At(left + 1, top) * rightShare;
    Pixel lower = bitmap.At(left, top + 1) * (1 - rightShare) + bitmap.At(left + 1, top + 1) * rightShare;
    return upper * (1 - bottomShare) + lower * bottomShare;
}

// Returns the transform from a rotated copy of a bitmap to the original. The copy was first rotated counterclockwise
// and then, if `isMirrored` is true, mirrored horizontally.
Transform UndoRotationAndMirroring(float counterclockwiseDegrees, bool isMirrored) {
    // A positive angle rotates clockwise in a bitmap, because the y axis points down.
    return Transform::Create({}, {isMirrored ? -1.f : 1.f, 1}, counterclockwiseDegrees);
}

// Returns a copy that is first rotated around `center` and then, if `isMirrored` is true, mirrored horizontally.
Bitmap MakeRotatedCopy(const Bitmap& original, Point center, float counterclockwiseDegrees, bool isMirrored) {
    const Transform copyToOriginal = UndoRotationAndMirroring(counterclockwiseDegrees, isMirrored);
    constexpr Vec pixelCenter{.5f, .5f};
    Bitmap rotatedCopy(original.W, original.H);
    for (int y = 0; y < rotatedCopy.H; y++)
        for (int x = 0; x < rotatedCopy.W; x++) {
            const Vec offsetFromCenter = Point{float(x), float(y)} + pixelCenter - center;
            const Point originalPosition = center + copyToOriginal.Apply(offsetFromCenter) - pixelCenter;
            rotatedCopy.At(x, y) = InterpolatePixels(original, originalPosition);
        }
    return rotatedCopy;
}

bool HasContent(const PictureRecipe& recipe) { return !recipe.Sign.empty() || !recipe.Points.empty(); }
bool IsFrame(const PictureRecipe& recipe) { return !HasContent(recipe) && recipe.Sketch == 0 && recipe.IsVisible(); }

// Renders the polygon, emoji or letters of a recipe, as large as `maxSize` allows.
Bitmap RenderContent(const PictureRecipe& recipe, Vec maxSize, float zoom) {
    const std::string& emojiOrLetters = recipe.Sign;
    const bool isPolygon = !recipe.Points.empty();
    const bool isEmoji = !isPolygon && Glyphs::IsEmoji(emojiOrLetters);
    const bool removesSmallParts = recipe.Lone;
    if (isEmoji) return RenderEmoji(emojiOrLetters, removesSmallParts, maxSize);

    const float cornerRadius = recipe.R * zoom;
    Bitmap content =
        isPolygon ? RenderPolygon(recipe.Points, maxSize, cornerRadius) : RenderLetters(emojiOrLetters, maxSize);
    const bool hasOwnColors = recipe.IsVisible();
    if (hasOwnColors) ApplyGradient(content, recipe.Fill);
    return content;
}

// Draws a recipe onto a bitmap, without its outlines and its shadow.
class RecipePainter {
public:
    // `zoom` is the number of bitmap pixels per reference pixel. `origin` is the position of the coordinate origin in
    // the bitmap.
    RecipePainter(const PictureRecipe& recipe, Bitmap& bitmap, const Rect& area, float zoom, Point origin)
        : recipe(recipe), bitmap(bitmap), area(area), zoom(zoom), origin(origin) {
        float outlineWidth = recipe.Edge.Width + recipe.Rim.Width;
        contentArea = IsFrame(recipe) ? area : area.Inset(outlineWidth);
        contentCenter = origin + contentArea.Center().ToVec() * zoom;
    }

    void Paint() {
        if (HasContent(recipe)) PaintContent();
        if (IsFrame(recipe)) PaintFrame();
        if (recipe.Sketch > 0) PaintSketch(recipe, bitmap, Rect::FromCenter(contentCenter, contentArea.Size() * zoom));
        else PaintLayers();
        ApplyEffects();
    }

private:
    void PaintContent() {
        Bitmap content = RenderContent(recipe, contentArea.Size() * zoom, zoom);
        int left = int(std::round(contentCenter.X - content.W / 2.f));
        int top = int(std::round(contentCenter.Y - content.H / 2.f));
        bitmap.DrawBitmap(content, left, top);
    }

    void PaintFrame() {
        for (const FrameLayer& frameLayer : recipe.GetLayers(area)) PaintFrameLayer(bitmap, frameLayer, zoom, origin);
    }

    void PaintLayers() {
        for (const PictureRecipe& layer : recipe.Layers) {
            if (layer.Around > 1) {
                PaintLayerAroundCenter(layer);
                continue;
            }
            Point center = contentArea.Center() + contentArea.Size().ScaledBy({layer.X, layer.Y});
            Rect layerArea = Rect::FromCenter(center, contentArea.Size().ScaledBy(layer.GetSizeRelativeToParent()));
            if (layer.Inside && IsFrame(recipe)) PaintInsideFrame(layer, layerArea);
            else layer.Paint(bitmap, layerArea, zoom, origin);
        }
    }

    void PaintLayerAroundCenter(const PictureRecipe& layer) {
        const Vec size = contentArea.Size().ScaledBy(layer.GetSizeRelativeToParent());
        const Vec offset = contentArea.Size().ScaledBy({layer.X, layer.Y});
        PictureRecipe copy = layer;
        for (int i = 0; i < layer.Around; i++) {
            const float clockwiseDegrees = 360 * float(i) / float(layer.Around);
            copy.Turn = layer.Turn - clockwiseDegrees;
            const Point center = contentArea.Center() + offset.Rotated(clockwiseDegrees);
            copy.Paint(bitmap, Rect::FromCenter(center, size), zoom, origin);
        }
    }

    // Draws a layer and clips it to the inside of the frame.
    void PaintInsideFrame(const PictureRecipe& layer, const Rect& layerArea) {
        Bitmap layerBitmap(bitmap.W, bitmap.H);
        layer.Paint(layerBitmap, layerArea, zoom, origin);
        const Bitmap mask = RenderMaskInsideEdge();
        for (size_t i = 0; i < mask.Pixels.size(); i++) layerBitmap.Pixels[i] *= mask.Pixels[i].a;
        bitmap.DrawBitmap(layerBitmap, 0, 0);
    }

    // Returns a bitmap that is opaque inside the edge of the frame, and transparent elsewhere.
    Bitmap RenderMaskInsideEdge() const {
        const float edgeWidth = recipe.Edge.Width;
        const float cornerRadius = std::max(0.f, recipe.GetCornerRadius(area) - edgeWidth);
        constexpr Color opaqueWhite{1, 1, 1, 1};
        Bitmap mask(bitmap.W, bitmap.H);
        PaintFrameLayer(mask, {.Area = area.Inset(edgeWidth), .CornerRadius = cornerRadius, .Colors = opaqueWhite},
                        zoom, origin);
        return mask;
    }

    void ApplyEffects() {
        constexpr Color noTint;
        bool changesColors = recipe.Hue != 0 || recipe.Tint != noTint;
        if (changesColors) ChangeColors(bitmap, recipe.Hue, recipe.Tint);
        if (recipe.Dim > 0) DarkenBottom(bitmap, recipe.Dim, contentCenter.Y, area.H * zoom);
        bool isRotated = recipe.Turn != 0 || recipe.Flip;
        if (isRotated) bitmap = MakeRotatedCopy(bitmap, contentCenter, recipe.Turn, recipe.Flip);
        if (recipe.Soft > 0) bitmap = bitmap.MakeBlurredCopy(recipe.Soft * area.W * zoom);
    }

    const PictureRecipe& recipe;
    Bitmap& bitmap;
    Rect area, contentArea;  // the content of a frame also covers its edge
    float zoom;
    Point origin;
    Point contentCenter;  // in pixels of the bitmap
};
}  // namespace

float PictureRecipe::GetMaxOverhang(Vec areaSize) const {
    constexpr float rounding = 2;
    float longerSide = std::max(areaSize.X, areaSize.Y);
    float rotatedCorners = Turn != 0 ? .25f * longerSide : 0;
    float layers = Sketch > 0 ? GetSketchOverhang(*this) * longerSide : Layers.empty() ? 0 : .2f * longerSide;
    return rounding + Side + 2 * Shadow + Soft * areaSize.X + rotatedCorners + layers;
}

// Returns the pixels of `target` that the recipe can change.
static PixelArea GetDrawnPixels(const PictureRecipe& recipe, const Bitmap& target, const Rect& area, float zoom,
                                Point origin) {
    Rect drawnArea = area.Inset(-recipe.GetMaxOverhang(area.Size()));
    return {.Left = std::max(0, int(origin.X + drawnArea.X * zoom)),
            .Top = std::max(0, int(origin.Y + drawnArea.Y * zoom)),
            .Right = std::min(target.W, int(origin.X + drawnArea.MaxX() * zoom) + 1),
            .Bottom = std::min(target.H, int(origin.Y + drawnArea.MaxY() * zoom) + 1)};
}

// Draws the blurred shadow of `picture`, slightly below the picture. The picture's upper left corner is at (`left`,
// `top`).
static void PaintShadow(Bitmap& target, const Bitmap& picture, int left, int top, float shadowSize, float zoom) {
    constexpr Pixel shadowColor{.02f, .01f, .05f, .4f};
    constexpr float relativeOffset = .6f;  // fraction of the shadow's size
    const int offsetY = int(shadowSize * relativeOffset * zoom);
    const Bitmap shadow = picture.MakeSilhouette(shadowColor).MakeBlurredCopy(shadowSize * zoom);
    target.DrawBitmap(shadow, left, top + offsetY);
}

void PictureRecipe::Paint(Bitmap& target, const Rect& area, float zoom, Point origin) const {
    // Draw onto a separate bitmap, which covers only the necessary part of the target.
    const PixelArea drawnPixels = GetDrawnPixels(*this, target, area, zoom, origin);
    if (drawnPixels.IsEmpty()) return;
    Bitmap bitmap(drawnPixels.GetWidth(), drawnPixels.GetHeight());
    const Point bitmapOrigin = origin - Vec{float(drawnPixels.Left), float(drawnPixels.Top)};
    RecipePainter(*this, bitmap, area, zoom, bitmapOrigin).Paint();

    const bool includesOutlinesAndShadow = IsFrame(*this);  // as layers of the frame
    const bool needsOutlines = !includesOutlinesAndShadow && Edge.Width + Rim.Width > 0;
    const bool needsShadow = !includesOutlinesAndShadow && Shadow > 0;
    if (needsOutlines) bitmap = AddOutlines(bitmap, Edge, Rim, zoom);
    if (needsShadow) PaintShadow(target, bitmap, drawnPixels.Left, drawnPixels.Top, Shadow, zoom);
    target.DrawBitmap(bitmap, drawnPixels.Left, drawnPixels.Top);
}
