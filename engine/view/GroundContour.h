#pragma once
#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <span>
#include <vector>

#include "engine/view/GroundLayer.h"

// Fills areas of the ground whose edges follow a function. This function, `getDepth`, returns the distance from a
// position to the edge in world units: positive inside the area, 0 on the edge, and negative outside.
namespace GroundContour {
constexpr float ContourStep = .2f;  // world units; edges are straight inside of a cell of this size

// Returns the coordinate of a line between two cells. Neighbors must have exactly the same numbers for their common
// edge; otherwise, a gap could be visible between them.
inline float GetGridLine(int index) { return float(index) * ContourStep; }

// The depths at the corners of a grid of cells. Far away from the edges, it only computes every fourth value in both
// directions, because the sign cannot change between them.
class DepthGrid {
public:
    explicit DepthGrid(const Rect& area)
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
    Point GetPosition(int x, int y) const { return {GetGridLine(Left + x), GetGridLine(Bottom + y)}; }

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

inline void FillRectangle(Point lowerLeft, Point upperRight, Color color) {
    const Point corners[] = {lowerLeft, {upperRight.X, lowerLeft.Y}, upperRight, {lowerLeft.X, upperRight.Y}};
    Renderer::Vertex vertices[std::size(corners)];
    for (size_t i = 0; i < std::size(corners); i++) vertices[i] = {GroundDrawing::ToPixel(corners[i]), {}, color};
    Renderer::DrawPolygon(Renderer::GetWhiteRegion(), vertices);
}

// Fills the part of a cell whose depth is positive. `depths` are those of the corners, counterclockwise from the lower
// left one.
inline void FillPartOfCell(int column, int row, const std::array<float, 4>& depths, Color color) {
    const float left = GetGridLine(column), right = GetGridLine(column + 1);
    const float bottom = GetGridLine(row), top = GetGridLine(row + 1);
    const Point corners[] = {{left, bottom}, {right, bottom}, {right, top}, {left, top}};
    Renderer::Vertex polygon[8];
    size_t count = 0;
    auto add = [&](Point position) { polygon[count++] = {GroundDrawing::ToPixel(position), {}, color}; };
    for (size_t i = 0; i < 4; i++) {
        const size_t next = (i + 1) % 4;
        if (depths[i] >= 0) add(corners[i]);
        const bool crossesEdge = (depths[i] >= 0) != (depths[next] >= 0);
        if (crossesEdge) add(Lerp(corners[i], corners[next], depths[i] / (depths[i] - depths[next])));
    }
    if (count > 2) Renderer::DrawPolygon(Renderer::GetWhiteRegion(), std::span(polygon, count));
}

// Fills one row of cells between two rows of depths. Combines neighboring cells that are completely inside.
inline void FillRow(int row, int left, std::span<const float> lower, std::span<const float> upper, Color color,
                    float maxDepth) {
    constexpr int maxCombinedCells = 64;
    const int cellCount = int(lower.size()) - 1;
    auto isCoveredLater = [&](int i) { return std::min({lower[i], lower[i + 1], upper[i], upper[i + 1]}) > maxDepth; };
    auto isCompletelyInside = [&](int i) { return std::min({lower[i], lower[i + 1], upper[i], upper[i + 1]}) >= 0; };
    int cell = 0;
    while (cell < cellCount) {
        int end = cell;  // after the last cell that can be combined with this one
        while (end < std::min(cellCount, cell + maxCombinedCells) && isCompletelyInside(end) && !isCoveredLater(end))
            end++;
        if (end > cell) {
            FillRectangle({GetGridLine(left + cell), GetGridLine(row)}, {GetGridLine(left + end), GetGridLine(row + 1)},
                          color);
            cell = end;
        } else {
            if (!isCoveredLater(cell))
                FillPartOfCell(left + cell, row, {lower[cell], lower[cell + 1], upper[cell + 1], upper[cell]}, color);
            cell++;
        }
    }
}

// Fills the area in which `getDepth` is positive. Areas deeper than `maxDepth` may stay empty, because another
// layer will cover them.
void FillWhere(const Rect& area, auto getDepth, Color color, float maxDepth = std::numeric_limits<float>::infinity()) {
    DepthGrid grid(area);
    grid.Compute(getDepth);
    for (int row = 0; row + 1 < grid.Height; row++)
        FillRow(grid.Bottom + row, grid.Left, grid.GetRow(row), grid.GetRow(row + 1), color, maxDepth);
}

// Fills the area in which `getDepth` is positive. The color is transparent at the edge, and complete at a depth of
// `fadeWidth`.
void FillFading(const Rect& area, auto getDepth, Color color, float fadeWidth) {
    DepthGrid grid(area);
    grid.Compute(getDepth);
    auto createVertex = [&](int x, int y) -> Renderer::Vertex {
        const float opacity = SmoothStep(std::clamp(grid.At(x, y) / fadeWidth, 0.f, 1.f));
        const Point position{GetGridLine(grid.Left + x), GetGridLine(grid.Bottom + y)};
        return {GroundDrawing::ToPixel(position), {}, color.WithAlpha(color.A * opacity)};
    };
    for (int y = 0; y + 1 < grid.Height; y++)
        for (int x = 0; x + 1 < grid.Width; x++) {
            const Renderer::Vertex corners[] = {createVertex(x, y), createVertex(x + 1, y), createVertex(x + 1, y + 1),
                                                createVertex(x, y + 1)};
            const bool isVisible = std::ranges::any_of(corners, [](const auto& corner) { return corner.Tint.A > 0; });
            if (isVisible) Renderer::DrawPolygon(Renderer::GetWhiteRegion(), corners);
        }
}
}  // namespace GroundContour
