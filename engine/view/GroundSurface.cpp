// Paths, lawns, water and other materials with a visible edge
#include <algorithm>
#include <array>
#include <limits>
#include <span>

#include "engine/view/GroundLayer.h"

namespace {
constexpr float ContourStep = .2f;  // world units; edges are straight inside of a cell of this size

// Computes depths on a grid. Far away from the edges, it only computes every fourth value in both directions,
// because the sign cannot change between them.
class DepthGrid {
public:
    DepthGrid(const Rect& area)
        : Left(int(std::floor(area.X / ContourStep))),
          Bottom(int(std::floor(area.Y / ContourStep))),
          Width(RoundUpToBlocks(int(std::ceil(area.MaxX() / ContourStep)) - Left) + 1),
          Height(RoundUpToBlocks(int(std::ceil(area.MaxY() / ContourStep)) - Bottom) + 1),
          depths(size_t(Width) * Height) {}

    void Compute(auto getDepth) {
        for (int y = 0; y < Height; y += BlockSize)
            for (int x = 0; x < Width; x += BlockSize) At(x, y) = getDepth(GetPosition(x, y));
        for (int y = 0; y + 1 < Height; y += BlockSize)
            for (int x = 0; x + 1 < Width; x += BlockSize) FillBlock(x, y, getDepth);
    }
    float& At(int x, int y) { return depths[size_t(y) * Width + x]; }
    std::span<const float> GetRow(int y) const { return std::span(depths).subspan(size_t(y) * Width, Width); }

    const int Left, Bottom, Width, Height;  // in steps

private:
    static constexpr int BlockSize = 4;
    static int RoundUpToBlocks(int length) { return (length + BlockSize - 1) / BlockSize * BlockSize; }
    Point GetPosition(int x, int y) const { return {(Left + x) * ContourStep, (Bottom + y) * ContourStep}; }

    void FillBlock(int left, int bottom, auto getDepth) {
        constexpr float maxChange = .9f;  // inside a block
        const float corners[] = {At(left, bottom), At(left + BlockSize, bottom), At(left, bottom + BlockSize),
                                 At(left + BlockSize, bottom + BlockSize)};
        const auto [lowest, highest] = std::ranges::minmax(corners);
        const bool hasEdge = lowest < maxChange && highest > -maxChange;
        for (int y = bottom; y <= bottom + BlockSize; y++)
            for (int x = left; x <= left + BlockSize; x++) {
                const bool isCorner = (x - left) % BlockSize == 0 && (y - bottom) % BlockSize == 0;
                if (!isCorner) At(x, y) = hasEdge ? getDepth(GetPosition(x, y)) : corners[0];
            }
    }

    std::vector<float> depths;
};

void FillShaded(const std::array<Point, 4>& corners, auto getColor) {
    Renderer::Vertex vertices[4];
    for (size_t i = 0; i < corners.size(); i++)
        vertices[i] = {GroundLayer::ToPixel(corners[i]), {}, getColor(corners[i])};
    Renderer::DrawPolygon(Renderer::GetWhiteRegion(), vertices);
}

void FillPartOfCell(Point corner, const std::array<float, 4>& depths, auto getColor) {
    const Point corners[] = {corner, corner + Vec{ContourStep, 0}, corner + Vec{ContourStep, ContourStep},
                             corner + Vec{0, ContourStep}};
    Renderer::Vertex polygon[8];
    size_t count = 0;
    auto add = [&](Point position) { polygon[count++] = {GroundLayer::ToPixel(position), {}, getColor(position)}; };
    for (size_t i = 0; i < 4; i++) {
        const size_t next = (i + 1) % 4;
        if (depths[i] >= 0) add(corners[i]);
        const bool crossesEdge = (depths[i] >= 0) != (depths[next] >= 0);
        if (crossesEdge) add(Lerp(corners[i], corners[next], depths[i] / (depths[i] - depths[next])));
    }
    if (count > 2) Renderer::DrawPolygon(Renderer::GetWhiteRegion(), std::span(polygon, count));
}

// Fills one row of cells. Combines neighboring cells that are completely inside.
void FillRow(int row, int left, std::span<const float> lower, std::span<const float> upper, auto getColor,
             float maxDepth) {
    constexpr int maxCombinedCells = 5;
    const float y = row * ContourStep;
    auto isInside = [&](int i) { return lower[i] >= 0 && upper[i] >= 0; };
    auto isCoveredLater = [&](int i) { return std::min({lower[i], lower[i + 1], upper[i], upper[i + 1]}) > maxDepth; };
    const int cellCount = int(lower.size()) - 1;
    for (int i = 0; i < cellCount; i++) {
        if (isCoveredLater(i)) continue;
        int end = i;
        while (end < cellCount && end - i < maxCombinedCells && isInside(end) && isInside(end + 1) &&
               !isCoveredLater(end))
            end++;
        const float x = (left + i) * ContourStep;
        if (end > i) {
            const float right = (left + end) * ContourStep;
            FillShaded({{{x, y}, {right, y}, {right, y + ContourStep}, {x, y + ContourStep}}}, getColor);
            i = end - 1;
        } else {
            FillPartOfCell({x, y}, {lower[i], lower[i + 1], upper[i + 1], upper[i]}, getColor);
        }
    }
}

// Fills the area in which `getDepth` is positive. Areas deeper than `maxDepth` may stay empty, because another
// layer will cover them.
void FillWhere(const Rect& area, auto getDepth, auto getColor,
               float maxDepth = std::numeric_limits<float>::infinity()) {
    DepthGrid grid(area);
    grid.Compute(getDepth);
    for (int row = 0; row + 1 < grid.Height; row++)
        FillRow(grid.Bottom + row, grid.Left, grid.GetRow(row), grid.GetRow(row + 1), getColor, maxDepth);
}

// Returns a color that changes a little from place to place.
Color GetPaintedColor(Color color, Point position) {
    constexpr float spotSize = 3.2f, maxChange = .05f;
    constexpr int seed = 71;
    const float height = GroundNoise::GetSmoothValue(position.X / spotSize, position.Y / spotSize, seed) * 2 - 1;
    return GroundLayer::ChangeBrightness(color, maxChange * height);
}

bool IsNearEdge(const GroundLayer& layer, const GroundShape& shape, Point position) {
    constexpr float reach = .2f, maxDepth = 1;  // world units
    const float depth = layer.GetDepth(shape, position);
    if (std::fabs(depth) > maxDepth) return false;
    auto isOnOtherSide = [&](Vec offset) { return (layer.GetDepth(shape, position + offset) > 0) != (depth > 0); };
    return isOnOtherSide({0, reach}) || isOnOtherSide({0, -reach}) || isOnOtherSide({reach, 0}) ||
           isOnOtherSide({-reach, 0});
}

// Places pictures along the edge of a surface.
void PaintFringe(const GroundLayer& layer, const GroundTheme::Surface& surface) {
    constexpr float spacing = .34f, maxReach = .8f;  // world units
    layer.ForEachCell({spacing, spacing}, maxReach, [&](GroundLayer::Cell cell) {
        if (layer.GetRandom(cell, GroundLayer::Existence) >= surface.Often) return;
        const Point position{(cell.Column + layer.GetRandom(cell, GroundLayer::OffsetX)) * spacing,
                             (cell.Row + layer.GetRandom(cell, GroundLayer::OffsetY)) * spacing};
        if (!IsNearEdge(layer, surface, position) || layer.IsCovered(position)) return;
        const float size = surface.Size * (1 + .25f * layer.GetVariation(cell, GroundLayer::Size));
        GroundLayer::DrawPicture(surface.Fringe, position, size, surface.Tint,
                                 layer.GetRandom(cell, GroundLayer::Mirroring) < .5f);
    });
}
// Fills a surface whose color changes gradually to the ground around it.
void PaintSoftSurface(const GroundLayer& layer, const GroundTheme::Surface& surface) {
    constexpr float cellSize = .4f;  // world units
    layer.FillSoftly(cellSize, [&](Point position) {
        const float share = std::clamp(layer.GetDepth(surface, position) / surface.Soft + .5f, 0.f, 1.f);
        const Color color = GetPaintedColor(surface.Color, position);
        return color.WithAlpha(color.A * SmoothStep(share));
    });
}

// Darkens the ground around a raised surface, and most below and to the right of it.
void PaintSoftShadow(const GroundLayer& layer, const GroundTheme::Surface& surface) {
    constexpr float cellSize = .4f, strength = .3f, darkness = .35f;
    const Color shadow = Lerp(surface.Edge.WithAlpha(1), {.02f, .02f, .12f}, darkness);  // keeps the hue of the ground
    const float height = -surface.Depth, width = .3f + 3 * height;                       // world units
    layer.FillSoftly(cellSize, [&](Point position) {
        const float depth = layer.GetDepth(surface, position + Vec{-.8f, 1.8f} * height);
        const float share = std::clamp(1 + depth / width, 0.f, 1.f);
        return shadow.WithAlpha(strength * SmoothStep(share));
    });
}
}  // namespace

void PaintGroundLayer(const GroundLayer& layer, const GroundTheme::Surface& surface) {
    if (surface.Soft > 0) return PaintSoftSurface(layer, surface);
    auto getDepth = [&](Point position) { return layer.GetDepth(surface, position); };
    auto isPlain = [](Color color) { return [color](Point) { return color; }; };
    auto painted = [&](Point position) { return GetPaintedColor(surface.Color, position); };
    const float step = std::fabs(surface.Depth);
    constexpr float lightWidth = .07f;
    const bool isRaised = surface.Depth < 0;
    // The surface itself covers everything that is deeper than its edges.
    auto getCoveredDepth = [](float edgeWidth) { return 2 * edgeWidth + 2 * ContourStep; };
    if (isRaised) {
        // The shadow, then the dark side below, then the light edge, then the surface itself.
        auto getShadowDepth = [&](Point position) { return getDepth(position + Vec{-.08f, step * 2}); };
        auto getSideDepth = [&](Point position) { return getDepth(position + Vec{0, step}); };
        constexpr float minHeight = .15f;  // lower steps have no soft shadow
        if (step >= minHeight) PaintSoftShadow(layer, surface);
        FillWhere(layer.Area, getShadowDepth, isPlain({0, 0, .08f, .13f}), getCoveredDepth(step * 2));
        if (surface.Edge.A > 0) FillWhere(layer.Area, getSideDepth, isPlain(surface.Edge), getCoveredDepth(step));
        if (surface.Light.A > 0) FillWhere(layer.Area, getDepth, isPlain(surface.Light), getCoveredDepth(lightWidth));
        const float lightStep = surface.Light.A > 0 ? lightWidth : 0;
        auto getTopDepth = [&](Point position) {
            return std::min(getDepth(position + Vec{0, lightStep}), getDepth(position) - lightStep * .4f);
        };
        FillWhere(layer.Area, getTopDepth, painted);
    } else {
        // The light edge around it, then the dark side at the upper edge, then the surface itself.
        auto getLightDepth = [&](Point position) { return getDepth(position) + lightWidth; };
        if (surface.Light.A > 0)
            FillWhere(layer.Area, getLightDepth, isPlain(surface.Light), getCoveredDepth(step + lightWidth));
        if (surface.Edge.A > 0) FillWhere(layer.Area, getDepth, isPlain(surface.Edge), getCoveredDepth(step));
        auto getFloorDepth = [&](Point position) {
            return std::min(getDepth(position + Vec{0, step}), getDepth(position) - step * .25f);
        };
        FillWhere(layer.Area, getFloorDepth, painted);
    }
    if (surface.Fringe) PaintFringe(layer, surface);
}
