#include "engine/pictures/Sketch.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr float Grid = 100;
constexpr Pixel Night = {.16f, .1f, .19f, 1};  // outlines mix this color with the fill color of their shape
constexpr float ColourInLine = .22f;
constexpr Pixel ShadedSide = {.8f, .77f, .88f, 1};
constexpr float LitSide = .22f;
constexpr float ShadeDepth = .17f, LightDepth = .06f;  // fractions of the shape's shorter side

// A distance field around a path. Distances are in pixels and negative inside.
class Field {
public:
    // Computes exact distances up to `reach` pixels outside of the shape, which is the path expanded by `thick`.
    Field(const std::vector<Point>& path, bool isClosed, float thick, float reach) : thick(thick) {
        auto [leftmost, rightmost] = std::ranges::minmax(path, {}, &Point::X);
        auto [highest, lowest] = std::ranges::minmax(path, {}, &Point::Y);
        Bounds = Rect{leftmost.X, highest.Y, rightmost.X - leftmost.X, lowest.Y - highest.Y}.Inset(-thick);
        Left = int(std::floor(Bounds.X - reach));
        Top = int(std::floor(Bounds.Y - reach));
        W = int(Bounds.W + 2 * reach) + 2;
        H = int(Bounds.H + 2 * reach) + 2;
        away.assign(size_t(W) * H, Far);
        for (size_t i = 1; i < path.size(); i++) Approach(path[i - 1], path[i], thick + reach);
        if (isClosed) TurnInside(path);
    }

    // Returns how much the shape covers a pixel, from 0 to 1, if it is expanded by `grown` pixels.
    float Cover(int x, int y, float grown = 0) const {
        if (x < Left || y < Top || x >= Left + W || y >= Top + H) return 0;
        return std::clamp(.5f + thick + grown - away[Index(x, y)], 0.f, 1.f);
    }

    Rect Bounds;
    int Left = 0, Top = 0, W = 0, H = 0;

private:
    static constexpr float Far = 1e6f;
    size_t Index(int x, int y) const { return size_t(y - Top) * W + (x - Left); }

    void Approach(Point from, Point to, float reach) {
        Vec side = to - from;
        float perLength = 1 / std::max(1e-6f, side.SquaredLength());
        int left = std::max(Left, int(std::floor(std::min(from.X, to.X) - reach)));
        int right = std::min(Left + W - 1, int(std::max(from.X, to.X) + reach));
        int top = std::max(Top, int(std::floor(std::min(from.Y, to.Y) - reach)));
        int bottom = std::min(Top + H - 1, int(std::max(from.Y, to.Y) + reach));
        for (int y = top; y <= bottom; y++)
            for (int x = left; x <= right; x++) {
                Vec way = Point{x + .5f, y + .5f} - from;
                float along = std::clamp(Dot(way, side) * perLength, 0.f, 1.f);
                float& nearest = away[Index(x, y)];
                nearest = std::min(nearest, std::sqrt((way - side * along).SquaredLength()));
            }
    }

    void TurnInside(const std::vector<Point>& path) {
        std::vector<int> crossings;
        for (int y = Top; y < Top + H; y++) {
            crossings.clear();
            for (size_t i = 1; i < path.size(); i++) {
                Point a = path[i - 1], b = path[i];
                if ((a.Y > y + .5f) == (b.Y > y + .5f)) continue;
                crossings.push_back(int(std::round(a.X + (y + .5f - a.Y) * (b.X - a.X) / (b.Y - a.Y))));
            }
            std::ranges::sort(crossings);
            for (size_t i = 1; i < crossings.size(); i += 2)
                for (int x = crossings[i - 1]; x < crossings[i]; x++) away[Index(x, y)] *= -1;
        }
    }

    float thick;
    std::vector<float> away;
};

// Returns the shape of a layer, or nullptr if it only contains other layers.
const Path* PathOf(const Recipe& layer) {
    for (const Path* path :
         std::initializer_list<const Path*>{&layer.Oval, &layer.Shape, &layer.Corners, &layer.Stroke})
        if (!path->Points.empty()) return path;
    return nullptr;
}

class Painter {
public:
    Painter(Bitmap& onto, float line, Stance stance) : onto(onto), line(line), stance(stance) {}

    // Draws all layers inside `of`. If `ground` is not null, they are clipped to this shape.
    void PaintLayers(const Recipe& of, const Transform& grid, const Field* ground) {
        for (const Recipe& layer : of.Layers) {
            if (layer.Mirror != 0)
                PaintLayer(layer, grid * Transform::Create({2 * layer.Mirror, 0}, {-1, 1}) * PlaceOf(layer), ground);
            PaintLayer(layer, grid * PlaceOf(layer), ground);
        }
    }

private:
    float TurnOf(const Recipe& layer) const {
        if (stance == Stance::StepsLeft) return layer.Turn + layer.Step;
        if (stance == Stance::StepsRight) return layer.Turn - layer.Step;
        if (stance == Stance::Strikes) return layer.Turn + layer.Strike;
        return layer.Turn;
    }

    Transform PlaceOf(const Recipe& layer) const {
        Point joint = Point() + layer.Joint;
        Vec mirror{layer.Flip ? -1.f : 1.f, 1};
        return Transform::Create(joint + Vec{layer.X, layer.Y} * Grid, layer.GetRelativeSize().ScaledBy(mirror),
                                 -TurnOf(layer)) *
               Transform::Create(Point() - layer.Joint);
    }

    void PaintLayer(const Recipe& layer, const Transform& grid, const Field* ground) {
        const Path* path = PathOf(layer);
        if (!path) return PaintLayers(layer, grid, ground);
        std::vector<Point> points;
        for (Point point : path->Points) points.push_back(grid.Apply(point));
        Field shape(points, path != &layer.Stroke, layer.Thick * grid.GetScale(), line + 1);
        bool isFlat = layer.Flat || ground;
        if (!isFlat) Outline(shape, layer.Fill.Bottom);
        Fill(shape, layer.Fill, ground);
        PaintLayers(layer, grid, &shape);
        if (!isFlat) Shade(shape);
    }

    void ForEachPixel(const Field& shape, auto paint) {
        for (int y = std::max(0, shape.Top); y < std::min(onto.H, shape.Top + shape.H); y++)
            for (int x = std::max(0, shape.Left); x < std::min(onto.W, shape.Left + shape.W); x++)
                paint(x, y, onto.At(x, y));
    }
    static void Lay(Pixel over, Pixel& under) { under = over + under * (1 - over.a); }

    void Outline(const Field& shape, Color around) {
        Pixel colour = Night + (ToPixel(around.WithAlpha(1)) - Night) * ColourInLine;
        ForEachPixel(shape, [&](int x, int y, Pixel& pixel) {
            Lay(colour * (shape.Cover(x, y, line) - shape.Cover(x, y) * (1 - around.A)), pixel);
        });
    }

    void Fill(const Field& shape, const Gradient& ink, const Field* ground) {
        Pixel top = ToPixel(ink.Top), bottom = ToPixel(ink.Bottom);
        ForEachPixel(shape, [&](int x, int y, Pixel& pixel) {
            float down = std::clamp((y - shape.Bounds.Y) / shape.Bounds.H, 0.f, 1.f);
            Lay((top + (bottom - top) * down) * shape.Cover(x, y) * (ground ? ground->Cover(x, y) : 1), pixel);
        });
    }

    // Shades the side that is turned away from the light, and brightens the opposite one. Compares the shape with a
    // shifted copy of itself to find these sides.
    void Shade(const Field& shape) {
        float side = std::min(shape.Bounds.W, shape.Bounds.H);
        int shade = int(std::round(side * ShadeDepth)), light = int(std::round(side * LightDepth));
        ForEachPixel(shape, [&](int x, int y, Pixel& pixel) {
            float cover = shape.Cover(x, y);
            if (cover == 0) return;
            pixel += (pixel * ShadedSide - pixel) * cover * (1 - shape.Cover(x - shade / 2, y + shade * 2 / 3));
            pixel += (Pixel(pixel.a) - pixel) * LitSide * cover * (1 - shape.Cover(x + light / 2, y - light));
        });
    }

    Bitmap& onto;
    float line;  // width in pixels
    Stance stance;
};
}  // namespace

void PaintSketch(const Recipe& sketch, Bitmap& target, const Rect& area) {
    Transform grid = Transform::Create(area.MinCorner(), area.Size() / Grid);
    Painter(target, sketch.Sketch * grid.GetScale(), sketch.Stands).PaintLayers(sketch, grid, nullptr);
}
