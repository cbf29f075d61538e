#pragma once
#include <algorithm>

#include "engine/view/GroundNoise.h"
#include "engine/view/GroundTheme.h"

// Helps a layer of a ground to draw itself. Drawing coordinates are reference pixels; the y axis points down, and the
// world's origin is at the drawing origin.
class GroundLayer {
public:
    // `index` is the number of the layer in its theme. `area` is the part of the world to draw.
    GroundLayer(const GroundTheme& theme, size_t index, const Rect& area, std::span<const GroundObject> objects)
        : Area(area), Objects(objects), theme(theme), index(index) {}

    const Rect Area;                              // in world units
    const std::span<const GroundObject> Objects;  // in the area and around it

    // Returns the distance from `position` to the edge of a shape on this ground. It is negative outside of the shape.
    float GetDepth(const GroundShape& shape, Point position) const { return shape.GetDepth(position, Objects); }

    // A cell in the grid of a layer.
    struct Cell {
        int Column, Row;
    };
    // The purposes of the random numbers of a cell.
    enum CellRandom { Existence, Size, Mirroring, OffsetX, OffsetY, Rotation };
    // Returns a number from 0 to 1. It is always the same for a cell. `item` distinguishes several things in it.
    float GetRandom(Cell cell, CellRandom purpose, int item = 0) const {
        return GroundNoise::GetValue(cell.Column, cell.Row, int(index) * 8 + 20 + purpose + item * 101);
    }
    // Returns a number from -1 to 1.
    float GetVariation(Cell cell, CellRandom purpose, int item = 0) const {
        return GetRandom(cell, purpose, item) * 2 - 1;
    }
    // Returns a random position in a cell. `maxOffset` is the largest distance from its center, as a fraction of its
    // size.
    Point GetRandomPosition(Cell cell, Vec cellSize, float maxOffset) const;
    // Calls `paint` for all cells inside the area and `margin` world units around it, from top to bottom.
    void ForEachCell(Vec cellSize, float margin, auto paint) const {
        const Rect reach = Area.Expanded(margin);
        const int left = int(std::floor(reach.X / cellSize.X)), right = int(std::floor(reach.MaxX() / cellSize.X));
        const int bottom = int(std::floor(reach.Y / cellSize.Y)), top = int(std::floor(reach.MaxY() / cellSize.Y));
        for (int row = top; row >= bottom; row--)
            for (int column = left; column <= right; column++) paint(Cell{column, row});
    }

    // Returns a factor for the number of things around a cell, so that they form groups with free ground between.
    float GetGroupDensity(Cell cell) const;
    // Whether a surface or paving above this layer covers the ground at this position, so that nothing can grow there.
    bool IsCovered(Point position) const;
    // Whether the nearest surface or paving below this layer covers the ground at this position.
    bool IsOnSurfaceBelow(Point position) const;

    // Whether something small can stand here: on the highest surface, and not on a step.
    bool IsEven(Point position) const;
    // Returns the number of the highest surface or paving at this position, or -1 if there is only the ground below all
    // layers.
    int GetHighestLayerAt(Point position) const;
    // Returns the same layer for another part of the world.
    GroundLayer WithArea(const Rect& newArea, std::span<const GroundObject> newObjects) const {
        return {theme, index, newArea, newObjects};
    }
    const GroundTheme& GetTheme() const { return theme; }

    static Point ToPixel(Point position) { return {position.X * PixelsPerUnit, -position.Y * PixelsPerUnit}; }
    static Color ChangeBrightness(Color color, float change);
    static void DrawPicture(const Picture& picture, Point position, float size, Color tint, bool isMirrored,
                            float rotation = 0);

private:
    const GroundTheme& theme;
    size_t index;
};

void PaintGroundLayer(const GroundLayer& layer, const GroundTheme::Decoration& decoration);
void PaintGroundLayer(const GroundLayer& layer, const GroundTheme::Cluster& cluster);
void PaintGroundLayer(const GroundLayer& layer, const GroundTheme::Band& band);
void PaintGroundLayer(const GroundLayer& layer, const GroundTheme::Surface& surface);
void PaintGroundLayer(const GroundLayer& layer, const GroundTheme::Paving& paving);

// Whether the oval middle of a picture covers this position. Only for pictures on free ground.
bool IsInPictureOnFreeGround(const GroundLayer& layer, const GroundTheme::Decoration& decoration, Point position);
