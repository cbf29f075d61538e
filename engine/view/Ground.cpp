// Draws the visible part of all grounds, in each frame:
//
//   1. The visible part of the world is divided into tiles.
//   2. GroundTiles paints the tiles that were not visible before, and one that will soon be visible.
//   3. All visible tiles are drawn in their light.
//
// GroundPainter.cpp defines what a ground looks like.
#include "engine/view/Ground.h"

#include <cmath>

#include "engine/view/GroundLight.h"
#include "engine/view/GroundTiles.h"

COMPONENT(Ground);

namespace {
using Grounds = std::span<const Ground* const>;

// Returns the parts of all grounds that a tile shows, including its border.
GroundTileContent GetTileContent(const GroundTiles& tiles, Grounds grounds, int column, int row) {
    // A ground that covers a tile always gets exactly the area of the tile. Otherwise, rounding errors would make the
    // content different from the one that is already painted.
    constexpr float nearlyAll = .999f;
    const Rect tileArea = tiles.GetTileAreaWithBorder(column, row);
    GroundTileContent content{.Column = column, .Row = row};
    for (const Ground* ground : grounds) {
        const Rect part = ground->GetArea().Intersection(tileArea);
        const bool coversTile = part.W > tileArea.W * nearlyAll && part.H > tileArea.H * nearlyAll;
        if (!part.IsEmpty()) content.Pieces.push_back({ground->Theme, coversTile ? tileArea : part});
    }
    return content;
}

// Returns the contents of all tiles in an area that contain any ground.
std::vector<GroundTileContent> GetTileContents(const GroundTiles& tiles, Grounds grounds, const Rect& area) {
    const float tileSize = tiles.GetTileSize();
    std::vector<GroundTileContent> contents;
    for (int row = int(std::floor(area.Y / tileSize)); row * tileSize < area.MaxY(); row++)
        for (int column = int(std::floor(area.X / tileSize)); column * tileSize < area.MaxX(); column++) {
            GroundTileContent content = GetTileContent(tiles, grounds, column, row);
            if (!content.Pieces.empty()) contents.push_back(std::move(content));
        }
    return contents;
}

// Draws a tile in its light. Light is only computed at the corners of polygons, so a tile consists of four squares.
void DrawTile(const GroundTile& tile, float tileSize, const Transform& worldToScreen,
              const Illumination& illumination) {
    const Rect& canvas = tile.InnerArea;
    // `x` and `y` are a position on the tile, from 0 (upper left corner) to 1 (lower right corner).
    auto createCorner = [&](float x, float y) {
        // The y axis points up in the world, and down on the canvas. Neighbors have exactly the same numbers for common
        // corners; otherwise, a gap could be visible between them.
        const Point worldPosition{(tile.Content.Column + x) * tileSize, (tile.Content.Row + 1 - y) * tileSize};
        const Point canvasPosition{canvas.X + x * canvas.W, canvas.Y + y * canvas.H};
        const Color ownColors;  // white, which does not change the colors on the canvas
        return Renderer::Vertex{.Position = worldToScreen.Apply(worldPosition),
                                .TexturePosition = {canvasPosition.X / Renderer::MaxTextureSide,
                                                    canvasPosition.Y / Renderer::MaxTextureSide},
                                .Tint = illumination.GetLitColor(ownColors, worldPosition)};
    };
    constexpr float half = .5f;
    for (const Vec corner : {Vec{0, 0}, Vec{half, 0}, Vec{0, half}, Vec{half, half}}) {
        const float left = corner.X, top = corner.Y, right = left + half, bottom = top + half;
        const Renderer::Vertex square[] = {createCorner(left, top), createCorner(right, top),
                                           createCorner(right, bottom), createCorner(left, bottom)};
        Renderer::DrawPolygon(tile.Canvas, square);
    }
}

Rect GetVisibleWorld(const Transform& worldToScreen) {
    const Rect screen = Renderer::GetVisibleArea();
    const Point topLeft = worldToScreen.ApplyInverse(screen.MinCorner());
    const Point bottomRight = worldToScreen.ApplyInverse(screen.MinCorner() + screen.Size());
    return {topLeft.X, bottomRight.Y, bottomRight.X - topLeft.X, topLeft.Y - bottomRight.Y};
}
}  // namespace

void DrawGrounds(Grounds grounds, const Transform& worldToScreen) {
    static GroundTiles tiles;  // the same in all frames, because it keeps what it has painted
    if (grounds.empty()) return;
    constexpr float soonVisibleMargin = 1.2f;  // world units
    const Rect visibleWorld = GetVisibleWorld(worldToScreen);
    tiles.StartFrame(worldToScreen.GetAverageScale() * Renderer::GetCurrentTransform().GetAverageScale());
    // Paint all tiles before drawing the first one, because painting and drawing need different render targets.
    const auto visibleTiles = tiles.FindOrPaint(GetTileContents(tiles, grounds, visibleWorld));
    tiles.PaintOneInAdvance(GetTileContents(tiles, grounds, visibleWorld.Expanded(soonVisibleMargin)));
    const Color shade = grounds.front()->Theme->Shade;  // all grounds of a place have the same light
    const Illumination illumination(visibleWorld, shade);
    for (const GroundTile* tile : visibleTiles) DrawTile(*tile, tiles.GetTileSize(), worldToScreen, illumination);
}
