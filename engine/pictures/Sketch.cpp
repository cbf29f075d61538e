#include "engine/pictures/Sketch.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr float Grid = 100;
constexpr Pixel OutlineColor = {.16f, .1f, .19f, 1};  // outlines mix this color with the fill color of their shape
constexpr float FillShareInOutline = .22f;
constexpr Pixel ShadeColor = {.8f, .77f, .88f, 1};
constexpr float HighlightStrength = .22f;
constexpr float ShadeDepth = .17f, LightDepth = .06f;  // fractions of the shape's shorter side

// A distance field around a path. Distances are in pixels and negative inside.
class DistanceField {
public:
    // Computes exact distances up to `reach` pixels outside of the shape. The shape is the path, expanded by
    // `expansion` pixels.
    DistanceField(const std::vector<Point>& path, bool isClosed, float expansion, float reach) : expansion(expansion) {
        auto [leftmost, rightmost] = std::ranges::minmax(path, {}, &Point::X);
        auto [highest, lowest] = std::ranges::minmax(path, {}, &Point::Y);
        Bounds = Rect{leftmost.X, highest.Y, rightmost.X - leftmost.X, lowest.Y - highest.Y}.Inset(-expansion);
        Left = int(std::floor(Bounds.X - reach));
        Top = int(std::floor(Bounds.Y - reach));
        W = int(Bounds.W + 2 * reach) + 2;
        H = int(Bounds.H + 2 * reach) + 2;
        distances.assign(size_t(W) * H, MaxDistance);
        for (size_t i = 1; i < path.size(); i++) AddSegment(path[i - 1], path[i], expansion + reach);
        if (isClosed) NegateInside(path);
    }

    // Returns how much the shape covers a pixel, from 0 to 1, if it is expanded by `extra` pixels.
    float GetCoverage(int x, int y, float extra = 0) const {
        if (x < Left || y < Top || x >= Left + W || y >= Top + H) return 0;
        return std::clamp(.5f + expansion + extra - distances[Index(x, y)], 0.f, 1.f);
    }

    Rect Bounds;
    int Left = 0, Top = 0, W = 0, H = 0;

private:
    static constexpr float MaxDistance = 1e6f;
    size_t Index(int x, int y) const { return size_t(y - Top) * W + (x - Left); }

    void AddSegment(Point from, Point to, float reach) {
        Vec segment = to - from;
        float perLength = 1 / std::max(1e-6f, segment.SquaredLength());
        int left = std::max(Left, int(std::floor(std::min(from.X, to.X) - reach)));
        int right = std::min(Left + W - 1, int(std::max(from.X, to.X) + reach));
        int top = std::max(Top, int(std::floor(std::min(from.Y, to.Y) - reach)));
        int bottom = std::min(Top + H - 1, int(std::max(from.Y, to.Y) + reach));
        for (int y = top; y <= bottom; y++)
            for (int x = left; x <= right; x++) {
                Vec offset = Point{x + .5f, y + .5f} - from;
                float along = std::clamp(Dot(offset, segment) * perLength, 0.f, 1.f);
                float& nearest = distances[Index(x, y)];
                nearest = std::min(nearest, std::sqrt((offset - segment * along).SquaredLength()));
            }
    }

    void NegateInside(const std::vector<Point>& path) {
        std::vector<int> crossings;
        for (int y = Top; y < Top + H; y++) {
            crossings.clear();
            for (size_t i = 1; i < path.size(); i++) {
                Point start = path[i - 1], end = path[i];
                if ((start.Y > y + .5f) == (end.Y > y + .5f)) continue;
                crossings.push_back(
                    int(std::round(start.X + (y + .5f - start.Y) * (end.X - start.X) / (end.Y - start.Y))));
            }
            std::ranges::sort(crossings);
            for (size_t i = 1; i < crossings.size(); i += 2)
                for (int x = crossings[i - 1]; x < crossings[i]; x++) distances[Index(x, y)] *= -1;
        }
    }

    float expansion;
    std::vector<float> distances;
};

// Returns the shape of a layer, or nullptr if it only contains other layers.
const Path* FindPath(const PictureRecipe& layer) {
    for (const Path* path :
         std::initializer_list<const Path*>{&layer.Oval, &layer.Shape, &layer.Corners, &layer.Stroke})
        if (!path->Points.empty()) return path;
    return nullptr;
}

class SketchPainter {
public:
    SketchPainter(Bitmap& target, float outlineWidth, Stance stance)
        : target(target), outlineWidth(outlineWidth), stance(stance) {}

    // Draws all layers inside `parent`. If `clipShape` is not null, they are clipped to this shape.
    void PaintLayers(const PictureRecipe& parent, const Transform& grid, const DistanceField* clipShape) {
        for (const PictureRecipe& layer : parent.Layers) {
            if (layer.Mirror != 0)
                PaintLayer(layer, grid * Transform::Create({2 * layer.Mirror, 0}, {-1, 1}) * GetTransform(layer),
                           clipShape);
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

    Transform GetTransform(const PictureRecipe& layer) const {
        Point joint = Point() + layer.Joint;
        Vec mirror{layer.Flip ? -1.f : 1.f, 1};
        return Transform::Create(joint + Vec{layer.X, layer.Y} * Grid, layer.GetRelativeSize().ScaledBy(mirror),
                                 -GetRotation(layer)) *
               Transform::Create(Point() - layer.Joint);
    }

    void PaintLayer(const PictureRecipe& layer, const Transform& grid, const DistanceField* clipShape) {
        const Path* path = FindPath(layer);
        if (!path) return PaintLayers(layer, grid, clipShape);
        std::vector<Point> points;
        for (Point point : path->Points) points.push_back(grid.Apply(point));
        DistanceField shape(points, path != &layer.Stroke, layer.Thick * grid.GetAverageScale(), outlineWidth + 1);
        bool isFlat = layer.Flat || clipShape;
        if (!isFlat) Outline(shape, layer.Fill.Bottom);
        Fill(shape, layer.Fill, clipShape);
        PaintLayers(layer, grid, &shape);
        if (!isFlat) Shade(shape);
    }

    void ForEachPixel(const DistanceField& shape, auto paint) {
        for (int y = std::max(0, shape.Top); y < std::min(target.H, shape.Top + shape.H); y++)
            for (int x = std::max(0, shape.Left); x < std::min(target.W, shape.Left + shape.W); x++)
                paint(x, y, target.At(x, y));
    }
    static void Blend(Pixel source, Pixel& destination) { destination = source + destination * (1 - source.a); }

    void Outline(const DistanceField& shape, Color fill) {
        Pixel color = OutlineColor + (ToPixel(fill.WithAlpha(1)) - OutlineColor) * FillShareInOutline;
        ForEachPixel(shape, [&](int x, int y, Pixel& pixel) {
            Blend(color * (shape.GetCoverage(x, y, outlineWidth) - shape.GetCoverage(x, y) * (1 - fill.A)), pixel);
        });
    }

    void Fill(const DistanceField& shape, const Gradient& gradient, const DistanceField* clipShape) {
        Pixel top = ToPixel(gradient.Top), bottom = ToPixel(gradient.Bottom);
        ForEachPixel(shape, [&](int x, int y, Pixel& pixel) {
            float down = std::clamp((y - shape.Bounds.Y) / shape.Bounds.H, 0.f, 1.f);
            Blend((top + (bottom - top) * down) * shape.GetCoverage(x, y) *
                      (clipShape ? clipShape->GetCoverage(x, y) : 1),
                  pixel);
        });
    }

    // Shades the side that faces away from the light, and brightens the opposite side. Finds these sides by comparing
    // the shape with a shifted copy of itself.
    void Shade(const DistanceField& shape) {
        float shorterSide = std::min(shape.Bounds.W, shape.Bounds.H);
        int shadeOffset = int(std::round(shorterSide * ShadeDepth)),
            lightOffset = int(std::round(shorterSide * LightDepth));
        ForEachPixel(shape, [&](int x, int y, Pixel& pixel) {
            float coverage = shape.GetCoverage(x, y);
            if (coverage == 0) return;
            pixel += (pixel * ShadeColor - pixel) * coverage *
                     (1 - shape.GetCoverage(x - shadeOffset / 2, y + shadeOffset * 2 / 3));
            pixel += (Pixel(pixel.a) - pixel) * HighlightStrength * coverage *
                     (1 - shape.GetCoverage(x + lightOffset / 2, y - lightOffset));
        });
    }

    Bitmap& target;
    float outlineWidth;  // in pixels
    Stance stance;
};
}  // namespace

void PaintSketch(const PictureRecipe& sketch, Bitmap& target, const Rect& area) {
    Transform grid = Transform::Create(area.MinCorner(), area.Size() / Grid);
    SketchPainter(target, sketch.Sketch * grid.GetAverageScale(), sketch.Stands).PaintLayers(sketch, grid, nullptr);
}
