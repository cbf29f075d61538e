// Draws the visible part of all grounds, in each frame:
//
//   1. The visible part of the world is divided into tiles.
//   2. GroundTiles paints the tiles that were not visible before, and one that will soon be visible.
//   3. All visible tiles are drawn in their light.
//
// GroundPainter.cpp defines what a ground looks like. In `ground->ground`, the first word is the component, and the
// second one is its theme.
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
        if (!part.IsEmpty()) content.Pieces.push_back({ground->ground, coversTile ? tileArea : part});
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

// Returns the tiles in the visible part of the world. Paints those that are missing.
std::vector<const GroundTile*> GetOrPaintTiles(GroundTiles& tiles, Grounds grounds, const Rect& visibleWorld) {
    std::vector<const GroundTile*> visibleTiles;
    std::vector<GroundTileContent> missingContents;
    for (GroundTileContent& content : GetTileContents(tiles, grounds, visibleWorld)) {
        // A kept tile is not replaced in this frame.
        if (const GroundTile* tile = tiles.FindAndKeep(content)) visibleTiles.push_back(tile);
        else missingContents.push_back(std::move(content));
    }
    // Only now, because a new tile can replace any tile that was not kept.
    for (GroundTileContent& content : missingContents) visibleTiles.push_back(&tiles.Paint(std::move(content)));
    return visibleTiles;
}

// Paints a single tile that will soon be visible, so that a moving hero does not need many new tiles in the same frame.
void PaintOneTileInAdvance(GroundTiles& tiles, Grounds grounds, const Rect& visibleWorld) {
    constexpr float margin = 1.2f;  // world units
    for (GroundTileContent& content : GetTileContents(tiles, grounds, visibleWorld.Expanded(margin))) {
        if (!tiles.HasReplaceableTile()) return;
        const bool isPainted = tiles.FindAndKeep(content) != nullptr;
        if (isPainted) continue;
        tiles.Paint(std::move(content));
        return;
    }
}

// Draws a tile in its light. Light is computed only at the corners of polygons, so a tile consists of several.
void DrawTile(const GroundTile& tile, const Rect& area, const Transform& worldToScreen,
              const Illumination& illumination) {
    constexpr int divisions = 2;
    // Returns a corner of the small squares that the tile is divided into: its position on the screen, the position of
    // its color on the canvas, and its light. Column and row count from the upper left corner of the tile.
    auto createVertex = [&](int column, int row) {
        const Vec fraction{float(column) / divisions, float(row) / divisions};
        const Point worldPosition{area.X + area.W * fraction.X, area.MaxY() - area.H * fraction.Y};
        const Point canvasPosition = tile.InnerArea.MinCorner() + fraction * tile.InnerArea.W;
        return Renderer::Vertex{worldToScreen.Apply(worldPosition),
                                Point() + canvasPosition.ToVec() / Renderer::MaxTextureSide,
                                illumination.GetLitColor({}, worldPosition)};
    };
    for (int row = 0; row < divisions; row++)
        for (int column = 0; column < divisions; column++) {
            const Renderer::Vertex corners[] = {createVertex(column, row), createVertex(column + 1, row),
                                                createVertex(column + 1, row + 1), createVertex(column, row + 1)};
            Renderer::DrawPolygon(tile.Canvas, corners);
        }
}

// Returns the visible part of the world.
Rect GetVisibleWorld(const Transform& worldToScreen) {
    const Rect screen = Renderer::GetVisibleArea();
    const Point topLeft = worldToScreen.ApplyInverse(screen.MinCorner());
    const Point bottomRight = worldToScreen.ApplyInverse(screen.MinCorner() + screen.Size());
    return {topLeft.X, bottomRight.Y, bottomRight.X - topLeft.X, topLeft.Y - bottomRight.Y};
}
}  // namespace

void DrawGrounds(Grounds grounds, const Transform& worldToScreen) {
    static GroundTiles tiles;
    if (grounds.empty()) return;
    const Rect visibleWorld = GetVisibleWorld(worldToScreen);
    tiles.StartFrame(worldToScreen.GetAverageScale() * Renderer::GetCurrentTransform().GetAverageScale());
    // First paint all missing tiles, because painting and drawing need different render targets.
    const std::vector<const GroundTile*> visibleTiles = GetOrPaintTiles(tiles, grounds, visibleWorld);
    PaintOneTileInAdvance(tiles, grounds, visibleWorld);
    const Illumination illumination(visibleWorld, grounds.front()->ground->Shade);
    for (const GroundTile* tile : visibleTiles)
        DrawTile(*tile, tiles.GetTileArea(tile->Content.Column, tile->Content.Row), worldToScreen, illumination);
}
