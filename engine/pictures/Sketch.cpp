#include "engine/pictures/Sketch.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr float GridSize = 100;
constexpr Pixel OutlineColor = {.16f, .1f, .19f, 1};  // outlines mix this color with the fill color of their shape
constexpr float FillShareInOutline = .22f;
constexpr Pixel ShadeColor = {.8f, .77f, .88f, 1};
constexpr float HighlightStrength = .22f;
constexpr float ShadeDepth = .17f, HighlightDepth = .06f;  // fractions of the shape's shorter side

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

// A distance field around a path. Distances are in pixels and negative inside.
class DistanceField {
public:
    // Computes exact distances up to `reach` pixels outside of the shape. The shape is the path, expanded by
    // `expansion` pixels.
    DistanceField(const std::vector<Point>& path, bool isClosed, float expansion, float reach)
        : Bounds(GetBoundingBox(path).Inset(-expansion)),
          Left(int(std::floor(Bounds.X - reach))),
          Top(int(std::floor(Bounds.Y - reach))),
          W(int(Bounds.W + 2 * reach) + 2),
          H(int(Bounds.H + 2 * reach) + 2),
          expansion(expansion),
          distances(size_t(W) * H, MaxDistance) {
        for (size_t i = 1; i < path.size(); i++) AddSegment(path[i - 1], path[i], expansion + reach);
        if (isClosed) NegateInside(path);
    }

    // Returns how much the shape covers a pixel, from 0 to 1, if it is expanded by `extraExpansion` pixels.
    float GetCoverage(int x, int y, float extraExpansion = 0) const {
        if (x < Left || y < Top || x >= Left + W || y >= Top + H) return 0;
        return std::clamp(.5f + expansion + extraExpansion - distances[GetIndex(x, y)], 0.f, 1.f);
    }

    Rect Bounds;
    int Left, Top, W, H;  // the area with known distances

private:
    static constexpr float MaxDistance = 1e6f;
    size_t GetIndex(int x, int y) const { return size_t(y - Top) * W + (x - Left); }

    // Updates the distances of all pixels that are closer than `maxDistance` to this line.
    void AddSegment(Point start, Point end, float maxDistance) {
        int left = std::max(Left, int(std::floor(std::min(start.X, end.X) - maxDistance)));
        int right = std::min(Left + W - 1, int(std::max(start.X, end.X) + maxDistance));
        int top = std::max(Top, int(std::floor(std::min(start.Y, end.Y) - maxDistance)));
        int bottom = std::min(Top + H - 1, int(std::max(start.Y, end.Y) + maxDistance));
        Vec segment = end - start;
        float inverseSquaredLength = 1 / std::max(1e-6f, segment.SquaredLength());
        for (int y = top; y <= bottom; y++)
            for (int x = left; x <= right; x++) {
                Vec offset = Point{x + .5f, y + .5f} - start;
                float nearestFraction = std::clamp(Dot(offset, segment) * inverseSquaredLength, 0.f, 1.f);
                float& distance = distances[GetIndex(x, y)];
                distance = std::min(distance, (offset - segment * nearestFraction).Length());
            }
    }

    void NegateInside(const std::vector<Point>& path) {
        for (int y = Top; y < Top + H; y++) {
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

// Returns the shape of a layer, or nullptr if it only contains other layers.
const Path* FindPath(const PictureRecipe& layer) {
    if (!layer.Oval.Points.empty()) return &layer.Oval;
    if (!layer.Shape.Points.empty()) return &layer.Shape;
    if (!layer.Corners.Points.empty()) return &layer.Corners;
    return layer.Stroke.Points.empty() ? nullptr : &layer.Stroke;
}

class SketchPainter {
public:
    SketchPainter(Bitmap& target, float outlineWidth, Stance stance)
        : target(target), outlineWidth(outlineWidth), stance(stance) {}

    // Draws all layers inside `parent`. `grid` converts the parent's grid units to pixels. If `clipShape` is not null,
    // the layers are clipped to this shape.
    void PaintLayers(const PictureRecipe& parent, const Transform& grid, const DistanceField* clipShape = nullptr) {
        for (const PictureRecipe& layer : parent.Layers) {
            if (layer.Mirror != 0) {
                Transform reflection = Transform::Create({2 * layer.Mirror, 0}, {-1, 1});
                PaintLayer(layer, grid * reflection * GetTransform(layer), clipShape);
            }
            PaintLayer(layer, grid * GetTransform(layer), clipShape);
        }
    }

private:
    float GetRotation(const PictureRecipe& layer) const {
        if (stance == Stance::StepsLeft) return layer.Turn + layer.Step;
        if (stance == Stance::StepsRight) return layer.Turn - layer.Step;
        if (stance == Stance::Strikes) return layer.Turn + layer.Strike;
        return layer.Turn;
    }

    // Returns the transform from the layer's grid to the parent's grid.
    Transform GetTransform(const PictureRecipe& layer) const {
        Point joint = Point() + layer.Joint;
        Vec offset = Vec{layer.X, layer.Y} * GridSize;
        Vec mirror{layer.Flip ? -1.f : 1.f, 1};
        Vec scale = layer.GetRelativeSize().ScaledBy(mirror);
        Transform moveJointToOrigin = Transform::Create(Point() - layer.Joint);
        return Transform::Create(joint + offset, scale, -GetRotation(layer)) * moveJointToOrigin;
    }

    void PaintLayer(const PictureRecipe& layer, const Transform& grid, const DistanceField* clipShape) {
        const Path* path = FindPath(layer);
        if (path) PaintShape(layer, *path, grid, clipShape);
        else PaintLayers(layer, grid, clipShape);
    }

    void PaintShape(const PictureRecipe& layer, const Path& path, const Transform& grid,
                    const DistanceField* clipShape) {
        std::vector<Point> points;
        for (Point point : path.Points) points.push_back(grid.Apply(point));
        bool isClosed = &path != &layer.Stroke;
        const DistanceField shape(points, isClosed, layer.Thick * grid.GetAverageScale(), outlineWidth + 1);

        bool isFlat = layer.Flat || clipShape;
        if (!isFlat) DrawOutline(shape, layer.Fill.Bottom);
        Fill(shape, layer.Fill, clipShape);
        PaintLayers(layer, grid, &shape);
        if (!isFlat) Shade(shape);
    }

    void ForEachPixel(const DistanceField& shape, auto paint) {
        for (int y = std::max(0, shape.Top); y < std::min(target.H, shape.Top + shape.H); y++)
            for (int x = std::max(0, shape.Left); x < std::min(target.W, shape.Left + shape.W); x++)
                paint(x, y, target.At(x, y));
    }

    void DrawOutline(const DistanceField& shape, Color fill) {
        Pixel color = OutlineColor + (ToPixel(fill.WithAlpha(1)) - OutlineColor) * FillShareInOutline;
        ForEachPixel(shape, [&](int x, int y, Pixel& pixel) {
            float hiddenCoverage = shape.GetCoverage(x, y) * (1 - fill.A);  // seen through a transparent fill
            pixel = Blend(color * (shape.GetCoverage(x, y, outlineWidth) - hiddenCoverage), pixel);
        });
    }

    void Fill(const DistanceField& shape, const Gradient& gradient, const DistanceField* clipShape) {
        const Pixel topColor = ToPixel(gradient.Top), bottomColor = ToPixel(gradient.Bottom);
        ForEachPixel(shape, [&](int x, int y, Pixel& pixel) {
            float relativeHeight = std::clamp((y - shape.Bounds.Y) / shape.Bounds.H, 0.f, 1.f);
            Pixel color = topColor + (bottomColor - topColor) * relativeHeight;
            float clipCoverage = clipShape ? clipShape->GetCoverage(x, y) : 1;
            pixel = Blend(color * shape.GetCoverage(x, y) * clipCoverage, pixel);
        });
    }

    // Shades the side that faces away from the light, and brightens the opposite side. Finds these sides by comparing
    // the shape with a shifted copy of itself.
    void Shade(const DistanceField& shape) {
        float shorterSide = std::min(shape.Bounds.W, shape.Bounds.H);
        int shadeOffset = int(std::round(shorterSide * ShadeDepth));
        int highlightOffset = int(std::round(shorterSide * HighlightDepth));
        ForEachPixel(shape, [&](int x, int y, Pixel& pixel) {
            float coverage = shape.GetCoverage(x, y);
            if (coverage == 0) return;
            float shade = 1 - shape.GetCoverage(x - shadeOffset / 2, y + shadeOffset * 2 / 3);
            pixel += (pixel * ShadeColor - pixel) * coverage * shade;
            float highlight = 1 - shape.GetCoverage(x + highlightOffset / 2, y - highlightOffset);
            Pixel white = pixel.a;
            pixel += (white - pixel) * HighlightStrength * coverage * highlight;
        });
    }

    Bitmap& target;
    float outlineWidth;  // in pixels
    Stance stance;
};
}  // namespace

void PaintSketch(const PictureRecipe& sketch, Bitmap& target, const Rect& area) {
    Transform grid = Transform::Create(area.MinCorner(), area.Size() / GridSize);
    float outlineWidth = sketch.Sketch * grid.GetAverageScale();
    SketchPainter(target, outlineWidth, sketch.Stands).PaintLayers(sketch, grid);
}
