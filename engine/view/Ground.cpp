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
void DrawTile(const GroundTile& tile, const Rect& area, const Transform& worldToScreen,
              const Illumination& illumination) {
    constexpr int squaresPerSide = 2;
    const Vec squareInWorld = area.Size() / squaresPerSide, squareOnCanvas = tile.InnerArea.Size() / squaresPerSide;
    // Returns a corner of the squares. Column and row count from the upper left corner of the tile.
    auto createCorner = [&](int column, int row) {
        const Point worldPosition{area.X + column * squareInWorld.X, area.MaxY() - row * squareInWorld.Y};
        const Point canvasPosition{tile.InnerArea.X + column * squareOnCanvas.X,
                                   tile.InnerArea.Y + row * squareOnCanvas.Y};
        return Renderer::Vertex{.Position = worldToScreen.Apply(worldPosition),
                                .TexturePosition = {canvasPosition.X / Renderer::MaxTextureSide,
                                                    canvasPosition.Y / Renderer::MaxTextureSide},
                                .Tint = illumination.GetLitColor({}, worldPosition)};
    };
    for (int row = 0; row < squaresPerSide; row++)
        for (int column = 0; column < squaresPerSide; column++) {
            const Renderer::Vertex corners[] = {createCorner(column, row), createCorner(column + 1, row),
                                                createCorner(column + 1, row + 1), createCorner(column, row + 1)};
            Renderer::DrawPolygon(tile.Canvas, corners);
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
    const Illumination illumination(visibleWorld, grounds.front()->Theme->Shade);
    for (const GroundTile* tile : visibleTiles)
        DrawTile(*tile, tiles.GetTileArea(tile->Content.Column, tile->Content.Row), worldToScreen, illumination);
}
