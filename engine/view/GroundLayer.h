#pragma once
#include <algorithm>
#include <cmath>

#include "engine/view/GroundDrawing.h"
#include "engine/view/GroundRandom.h"
#include "engine/view/GroundTheme.h"

// Helps a layer of a ground to draw itself.
class GroundLayer {
public:
    // `index` is the number of the layer in its theme. `area` is the part of the world to draw.
    GroundLayer(const GroundTheme& theme, size_t index, const Rect& area, std::span<const GroundObject> objects)
        : Area(area), Objects(objects), theme(theme), index(index) {}

    const Rect Area;                              // in world units
    const std::span<const GroundObject> Objects;  // in the area and around it

    const GroundTheme& GetTheme() const { return theme; }
    // Returns the same layer for another part of the world.
    GroundLayer WithArea(const Rect& newArea, std::span<const GroundObject> newObjects) const {
        return {theme, index, newArea, newObjects};
    }

    // A cell in the grid of a layer. The size of all cells is in world units.
    struct Cell {
        int Column, Row;
    };
    static Cell GetCellAt(Point position, Vec cellSize) {
        return {int(std::floor(position.X / cellSize.X)), int(std::floor(position.Y / cellSize.Y))};
    }
    static Point GetCellCenter(Cell cell, Vec cellSize) {
        return Point() + Vec{cell.Column + .5f, cell.Row + .5f}.ScaledBy(cellSize);
    }
    // Calls `paint` for all cells inside the area and `margin` world units around it, from top to bottom.
    void ForEachCell(Vec cellSize, float margin, auto paint) const {
        const Rect reach = Area.Expanded(margin);
        const Cell first = GetCellAt(reach.MinCorner(), cellSize);
        const Cell last = GetCellAt({reach.MaxX(), reach.MaxY()}, cellSize);
        for (int row = last.Row; row >= first.Row; row--)
            for (int column = first.Column; column <= last.Column; column++) paint(Cell{column, row});
    }

    GroundRandom GetRandom(Cell cell) const { return GetRandom(cell.Column, cell.Row); }
    // Returns the random numbers of a thing that is not in a cell. `x` and `y` are any numbers that identify the thing.
    GroundRandom GetRandom(int x, int y) const { return {x, y, int(index)}; }
    // Returns a random position in a cell. `maxOffset` is the largest distance from its center, as a fraction of its
    // size.
    Point GetRandomPosition(Cell cell, Vec cellSize, float maxOffset) const {
        const GroundRandom random = GetRandom(cell);
        const Vec positionInCells{cell.Column + .5f + maxOffset * random.GetVariation(GroundRandom::OffsetX),
                                  cell.Row + .5f + maxOffset * random.GetVariation(GroundRandom::OffsetY)};
        return Point() + positionInCells.ScaledBy(cellSize);
    }
    // Returns a factor for the number of things around a cell, so that they form groups with free ground between.
    float GetGroupDensity(Cell cell) const {
        constexpr float groupSize = 4;  // in cells
        constexpr float contrast = 2.2f;
        const float density = GroundNoise::GetSmoothValue(cell.Column / groupSize, cell.Row / groupSize, int(index));
        return 2 * SmoothStep(std::clamp((density - .5f) * contrast + .5f, 0.f, 1.f));
    }

    // Returns the distance from `position` to the edge of a shape on this ground. It is negative outside of the shape.
    float GetDepth(const GroundShape& shape, Point position) const { return shape.GetDepth(position, Objects); }
    // Whether a surface or paving above this layer covers the ground at this position, so that nothing can grow there.
    bool IsCovered(Point position) const;
    // Whether the nearest surface or paving below this layer covers the ground at this position.
    bool IsOnSurfaceBelow(Point position) const;
    // Whether something small can stand here: nothing covers this layer, and there is no step.
    bool IsEven(Point position) const;
    // Returns the number of the highest surface or paving at this position, or -1 if there is only the ground below all
    // layers.
    int GetHighestLayerAt(Point position) const;
    // Whether the ground is even here, and the highest layer has this number. So things that belong together do not
    // stand on different sides of a step.
    bool IsEvenPartOfLayer(int highestLayer, Point position) const {
        return IsEven(position) && GetHighestLayerAt(position) == highestLayer;
    }

private:
    const GroundTheme& theme;
    size_t index;
};

void PaintGroundLayer(const GroundLayer& layer, const GroundTheme::Decoration& decoration);
void PaintGroundLayer(const GroundLayer& layer, const GroundTheme::Cluster& cluster);
void PaintGroundLayer(const GroundLayer& layer, const GroundTheme::Band& band);
void PaintGroundLayer(const GroundLayer& layer, const GroundTheme::Surface& surface);
void PaintGroundLayer(const GroundLayer& layer, const GroundTheme::Paving& paving);
