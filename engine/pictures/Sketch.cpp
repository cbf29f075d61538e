#include "engine/pictures/Sketch.h"

#include <algorithm>
#include <cmath>
#include <optional>

namespace {
constexpr float GridSize = 100;
constexpr float FillShareInOutline = .22f;
constexpr float HighlightStrength = .22f;
constexpr float RelativeShadeDepth = .17f, RelativeHighlightDepth = .06f;  // fractions of the shape's shorter side

// Returns the color of a surface in its own shade. Gray surfaces become violet. Colorful ones keep their hue and become
// more intense, so that the shade of a face does not look like a beard.
Pixel GetShadedColor(const Pixel& color) {
    if (color.a == 0) return color;
    const auto [lowest, highest] = std::minmax({color.r, color.g, color.b});
    constexpr float fullyColorfulAt = .25f, maxDarkening = .14f, intensity = .38f;
    const float saturation = highest > 0 ? (highest - lowest) / highest : 0;
    const float colorfulness = std::min(1.f, saturation / fullyColorfulAt);
    auto shade = [&](float channel, float shadeOfGray) {
        const float intense = (1 - intensity + intensity * channel / color.a) * (1 - maxDarkening * saturation);
        return channel * (shadeOfGray + (intense - shadeOfGray) * colorfulness);
    };
    return {shade(color.r, .8f), shade(color.g, .78f), shade(color.b, .9f), color.a};
}

Rect GetBoundingBox(const std::vector<Point>& path) {
    auto [leftmost, rightmost] = std::ranges::minmax(path, {}, &Point::X);
    auto [highest, lowest] = std::ranges::minmax(path, {}, &Point::Y);
    return {leftmost.X, highest.Y, rightmost.X - leftmost.X, lowest.Y - highest.Y};
}

// Returns the x coordinates at which a closed path crosses a row of pixels, from left to right.
std::vector<int> FindCrossings(const std::vector<Point>& path, float rowCenter) {
    std::vector<int> crossings;
    for (size_t i = 1; i < path.size(); i++) {
        Point start = path[i - 1], end = path[i];
        bool crossesRow = (start.Y > rowCenter) != (end.Y > rowCenter);
        if (!crossesRow) continue;
        float x = start.X + (rowCenter - start.Y) * (end.X - start.X) / (end.Y - start.Y);
        crossings.push_back(int(std::round(x)));
    }
    std::ranges::sort(crossings);
    return crossings;
}

// Returns the pixels that a rectangle covers at least partly.
PixelArea GetCoveredPixels(const Rect& rect) {
    constexpr int partlyCoveredPixels = 2;
    const int left = int(std::floor(rect.X)), top = int(std::floor(rect.Y));
    return {.Left = left,
            .Top = top,
            .Right = left + int(rect.W) + partlyCoveredPixels,
            .Bottom = top + int(rect.H) + partlyCoveredPixels};
}

// A distance field around a path. Distances are in pixels and negative inside.
class DistanceField {
public:
    // The shape is the path, expanded by `expansion` pixels. The distance field also contains the pixels around the
    // shape, up to the distance `margin`.
    DistanceField(const std::vector<Point>& path, bool isClosed, float expansion, float margin)
        : ShapeBounds(GetBoundingBox(path).Expanded(expansion)),
          KnownArea(GetCoveredPixels(ShapeBounds.Expanded(margin))),
          expansion(expansion),
          distances(size_t(KnownArea.GetWidth()) * KnownArea.GetHeight(), MaxDistance) {
        for (size_t i = 1; i < path.size(); i++) AddSegment(path[i - 1], path[i], expansion + margin);
        if (isClosed) NegateInside(path);
    }

    // Returns how much the shape covers a pixel, from 0 to 1, if it is expanded by `extraExpansion` pixels.
    float GetCoverage(int x, int y, float extraExpansion = 0) const {
        const bool isKnown = x >= KnownArea.Left && y >= KnownArea.Top && x < KnownArea.Right && y < KnownArea.Bottom;
        if (!isKnown) return 0;
        return std::clamp(.5f + expansion + extraExpansion - distances[GetIndex(x, y)], 0.f, 1.f);
    }

    const Rect ShapeBounds;
    const PixelArea KnownArea;  // the pixels whose distances are known

private:
    static constexpr float MaxDistance = 1e6f;
    size_t GetIndex(int x, int y) const {
        return size_t(y - KnownArea.Top) * KnownArea.GetWidth() + (x - KnownArea.Left);
    }

    // Updates the distances of all pixels that are closer than `maxDistance` to this line.
    void AddSegment(Point start, Point end, float maxDistance) {
        const int left = std::max(KnownArea.Left, int(std::floor(std::min(start.X, end.X) - maxDistance)));
        const int right = std::min(KnownArea.Right - 1, int(std::max(start.X, end.X) + maxDistance));
        const int top = std::max(KnownArea.Top, int(std::floor(std::min(start.Y, end.Y) - maxDistance)));
        const int bottom = std::min(KnownArea.Bottom - 1, int(std::max(start.Y, end.Y) + maxDistance));
        const Vec segment = end - start;
        constexpr float minSquaredLength = 1e-6f;  // avoids a division by zero
        const float inverseSquaredLength = 1 / std::max(minSquaredLength, segment.SquaredLength());
        for (int y = top; y <= bottom; y++)
            for (int x = left; x <= right; x++) {
                const Vec offset = Point{x + .5f, y + .5f} - start;
                const float nearestFraction = std::clamp(Dot(offset, segment) * inverseSquaredLength, 0.f, 1.f);
                float& distance = distances[GetIndex(x, y)];
                distance = std::min(distance, (offset - segment * nearestFraction).Length());
            }
    }

    void NegateInside(const std::vector<Point>& path) {
        for (int y = KnownArea.Top; y < KnownArea.Bottom; y++) {
            const std::vector<int> crossings = FindCrossings(path, y + .5f);
            for (size_t i = 1; i < crossings.size(); i += 2) {
                int insideStart = crossings[i - 1], insideEnd = crossings[i];
                for (int x = insideStart; x < insideEnd; x++) distances[GetIndex(x, y)] *= -1;
            }
        }
    }

    float expansion;
    std::vector<float> distances;
};

struct PixelOffset {
    int X, Y;
};

struct LayerPath {
    const std::vector<Point>& Points;
    bool IsClosed;
};

// Returns the path that a layer draws, or nullopt if the layer only contains other layers.
std::optional<LayerPath> FindPath(const PictureRecipe& layer) {
    if (!layer.Oval.Points.empty()) return LayerPath{.Points = layer.Oval.Points, .IsClosed = true};
    if (!layer.Shape.Points.empty()) return LayerPath{.Points = layer.Shape.Points, .IsClosed = true};
    if (!layer.Corners.Points.empty()) return LayerPath{.Points = layer.Corners.Points, .IsClosed = true};
    if (!layer.Stroke.Points.empty()) return LayerPath{.Points = layer.Stroke.Points, .IsClosed = false};
    return std::nullopt;
}

// Returns the x coordinate of the vertical axis for the layer's mirrored copy. Returns nullopt if the layer has no such
// copy.
std::optional<float> FindMirrorAxis(const PictureRecipe& layer) {
    return layer.Mirror != 0 ? std::optional(layer.Mirror) : std::nullopt;
}

Transform MakeReflection(float axisX) { return Transform::Create({2 * axisX, 0}, {-1, 1}); }

float GetRotation(const PictureRecipe& layer, LimbPosition stance) {
    if (stance == LimbPosition::StepsLeft) return layer.Turn + layer.Step;
    if (stance == LimbPosition::StepsRight) return layer.Turn - layer.Step;
    if (stance == LimbPosition::Strikes) return layer.Turn + layer.Strike;
    if (stance == LimbPosition::WindsUp) return layer.Turn + layer.Raise;
    return layer.Turn;
}

// Returns the transform from the layer's grid to the parent's grid.
Transform GetTransformToParent(const PictureRecipe& layer, LimbPosition stance) {
    const Point joint = Point() + layer.Joint;
    const Vec offset = Vec{layer.X, layer.Y} * GridSize;
    const Vec mirroring{layer.Flip ? -1.f : 1.f, 1};
    const Vec scale = layer.GetSizeRelativeToParent().ScaledBy(mirroring);
    const Transform moveJointToOrigin = Transform::Create(Point() - layer.Joint);
    return Transform::Create(joint + offset, scale, -GetRotation(layer, stance)) * moveJointToOrigin;
}

// Returns how far the layers inside `parent` extend beyond the sketch's grid, in units of this grid. `toSketch`
// converts the parent's grid units to those of the sketch.
float MeasureOverhang(const PictureRecipe& parent, const Transform& toSketch, LimbPosition stance) {
    float overhang = 0;
    auto measureLayer = [&](const PictureRecipe& layer, const Transform& layerToSketch) {
        const std::optional<LayerPath> path = FindPath(layer);
        if (!path) {
            overhang = std::max(overhang, MeasureOverhang(layer, layerToSketch, stance));
            return;
        }
        const float expansion = layer.Thick * layerToSketch.GetAverageScale();
        for (Point point : path->Points) {
            const Point position = layerToSketch.Apply(point);
            const auto [lowest, highest] = std::minmax({position.X, position.Y});
            overhang = std::max({overhang, expansion - lowest, highest + expansion - GridSize});
        }
    };
    for (const PictureRecipe& layer : parent.Layers) {
        const Transform layerToParent = GetTransformToParent(layer, stance);
        if (const std::optional<float> mirrorAxisX = FindMirrorAxis(layer))
            measureLayer(layer, toSketch * MakeReflection(*mirrorAxisX) * layerToParent);
        measureLayer(layer, toSketch * layerToParent);
    }
    return overhang;
}

class SketchPainter {
public:
    SketchPainter(Bitmap& target, float outlineWidth, Color outlineColor, LimbPosition stance)
        : target(target), outlineWidth(outlineWidth), outlineColor(ToPixel(outlineColor)), stance(stance) {}

    // Draws all layers inside `parent`. `gridToPixels` converts the parent's grid units to pixels. If `clipShape` is
    // not null, the layers are clipped to this shape.
    void PaintLayers(const PictureRecipe& parent, const Transform& gridToPixels,
                     const DistanceField* clipShape = nullptr) {
        for (const PictureRecipe& layer : parent.Layers) {
            const Transform layerToParent = GetTransformToParent(layer, stance);
            if (const std::optional<float> mirrorAxisX = FindMirrorAxis(layer))
                PaintLayer(layer, gridToPixels * MakeReflection(*mirrorAxisX) * layerToParent, clipShape);
            PaintLayer(layer, gridToPixels * layerToParent, clipShape);
        }
    }

private:
    void PaintLayer(const PictureRecipe& layer, const Transform& gridToPixels, const DistanceField* clipShape) {
        const std::optional<LayerPath> path = FindPath(layer);
        if (path) PaintShape(layer, *path, gridToPixels, clipShape);
        else PaintLayers(layer, gridToPixels, clipShape);
    }

    // `outerShape` is nullptr if the layer is not inside another shape.
    void PaintShape(const PictureRecipe& layer, const LayerPath& path, const Transform& gridToPixels,
                    const DistanceField* outerShape) {
        const DistanceField shape = ComputeDistanceField(layer, path, gridToPixels);
        const bool hasOutlineAndShading = !layer.Flat && outerShape == nullptr;
        if (hasOutlineAndShading) PaintOutline(shape, layer.Fill);
        PaintFill(shape, layer.Fill, outerShape);
        PaintLayers(layer, gridToPixels, &shape);
        if (hasOutlineAndShading) PaintShading(shape);
    }

    DistanceField ComputeDistanceField(const PictureRecipe& layer, const LayerPath& path,
                                       const Transform& gridToPixels) const {
        std::vector<Point> pixelPath;
        for (Point point : path.Points) pixelPath.push_back(gridToPixels.Apply(point));
        const float expansion = layer.Thick * gridToPixels.GetAverageScale();
        constexpr float smoothedEdge = 1;  // pixels
        return DistanceField(pixelPath, path.IsClosed, expansion, outlineWidth + smoothedEdge);
    }

    void ForEachPixel(const DistanceField& shape, auto paint) {
        const PixelArea area = shape.KnownArea;
        for (int y = std::max(0, area.Top); y < std::min(target.H, area.Bottom); y++)
            for (int x = std::max(0, area.Left); x < std::min(target.W, area.Right); x++) paint(x, y, target.At(x, y));
    }

    void PaintOutline(const DistanceField& shape, const Gradient& fill) {
        const Color darkerFill = fill.Bottom;
        const Pixel color = outlineColor + (ToPixel(darkerFill.WithAlpha(1)) - outlineColor) * FillShareInOutline;
        ForEachPixel(shape, [&](int x, int y, Pixel& pixel) {
            // A transparent fill shows the background instead of the outline color.
            const float removedCoverage = shape.GetCoverage(x, y) * (1 - darkerFill.A);
            pixel = Blend(color * (shape.GetCoverage(x, y, outlineWidth) - removedCoverage), pixel);
        });
    }

    void PaintFill(const DistanceField& shape, const Gradient& gradient, const DistanceField* clipShape) {
        const Pixel topColor = ToPixel(gradient.Top), bottomColor = ToPixel(gradient.Bottom);
        ForEachPixel(shape, [&](int x, int y, Pixel& pixel) {
            float relativeHeight = std::clamp((y - shape.ShapeBounds.Y) / shape.ShapeBounds.H, 0.f, 1.f);
            Pixel color = topColor + (bottomColor - topColor) * relativeHeight;
            float clipCoverage = clipShape ? clipShape->GetCoverage(x, y) : 1;
            pixel = Blend(color * shape.GetCoverage(x, y) * clipCoverage, pixel);
        });
    }

    // Darkens the lower left border of a shape, and brightens its upper right border, because the light comes from the
    // upper right. A pixel belongs to the lower left border if a pixel farther to the lower left is outside the shape.
    void PaintShading(const DistanceField& shape) {
        const float shorterSide = std::min(shape.ShapeBounds.W, shape.ShapeBounds.H);
        const int shadeDepth = int(std::round(shorterSide * RelativeShadeDepth));
        const int highlightDepth = int(std::round(shorterSide * RelativeHighlightDepth));
        const PixelOffset towardsLight{highlightDepth / 2, -highlightDepth};
        const PixelOffset awayFromLight{-shadeDepth / 2, shadeDepth * 2 / 3};
        ForEachPixel(shape, [&](int x, int y, Pixel& pixel) {
            const float coverage = shape.GetCoverage(x, y);
            if (coverage == 0) return;
            const float shade = 1 - shape.GetCoverage(x + awayFromLight.X, y + awayFromLight.Y);
            pixel += (GetShadedColor(pixel) - pixel) * coverage * shade;
            const float highlight = 1 - shape.GetCoverage(x + towardsLight.X, y + towardsLight.Y);
            const Pixel white = Pixel(1) * pixel.a;
            pixel += (white - pixel) * HighlightStrength * coverage * highlight;
        });
    }

    Bitmap& target;
    float outlineWidth;  // in pixels
    Pixel outlineColor;
    LimbPosition stance;
};
}  // namespace

void PaintSketch(const PictureRecipe& sketchRecipe, Bitmap& target, const Rect& area) {
    const Transform gridToPixels = Transform::Create(area.MinCorner(), area.Size() / GridSize);
    const float outlineWidth = sketchRecipe.Sketch * gridToPixels.GetAverageScale();
    SketchPainter(target, outlineWidth, sketchRecipe.Outline, sketchRecipe.Limbs)
        .PaintLayers(sketchRecipe, gridToPixels);
}

float GetSketchOverhang(const PictureRecipe& sketchRecipe) {
    const float overhang = MeasureOverhang(sketchRecipe, Transform(), sketchRecipe.Limbs) + sketchRecipe.Sketch;
    return overhang / GridSize;
}
