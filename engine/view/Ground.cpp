// Draws the visible part of all grounds. GroundTiles.cpp paints them, tile by tile, and GroundPainter.cpp defines what
// a ground looks like.
#include "engine/view/Ground.h"

#include <cmath>

#include "engine/view/GroundLight.h"
#include "engine/view/GroundTiles.h"

COMPONENT(Ground);

namespace {
GroundTiles& GetTiles() {
    static GroundTiles tiles;
    return tiles;
}

// Returns the parts of all grounds that a tile shows, including its border.
GroundTileContent GetTileContent(std::span<const Ground* const> grounds, int column, int row) {
    constexpr float roundingTolerance = .999f;
    const Rect tileArea = GetTiles().GetTileAreaWithBorder(column, row);
    GroundTileContent content{.Column = column, .Row = row};
    for (const Ground* ground : grounds) {
        const Rect part = ground->GetArea().Intersection(tileArea);
        const bool coversTile = part.W > tileArea.W * roundingTolerance && part.H > tileArea.H * roundingTolerance;
        if (!part.IsEmpty()) content.Pieces.push_back({ground->ground, coversTile ? tileArea : part});
    }
    return content;
}

// Returns the contents of all tiles in an area that contain any ground.
std::vector<GroundTileContent> GetTileContents(std::span<const Ground* const> grounds, const Rect& area) {
    const float tileSize = GetTiles().GetTileSize();
    std::vector<GroundTileContent> contents;
    for (int row = int(std::floor(area.Y / tileSize)); row * tileSize < area.MaxY(); row++)
        for (int column = int(std::floor(area.X / tileSize)); column * tileSize < area.MaxX(); column++) {
            GroundTileContent content = GetTileContent(grounds, column, row);
            if (!content.Pieces.empty()) contents.push_back(std::move(content));
        }
    return contents;
}

// Returns the visible tiles. Paints those that are missing.
std::vector<const GroundTile*> GetVisibleTiles(std::span<const Ground* const> grounds, const Rect& visibleWorld) {
    std::vector<const GroundTile*> visibleTiles;
    std::vector<GroundTileContent> missingContents;
    for (GroundTileContent& content : GetTileContents(grounds, visibleWorld)) {
        if (const GroundTile* tile = GetTiles().FindVisible(content)) visibleTiles.push_back(tile);
        else missingContents.push_back(std::move(content));
    }
    // Only now, because a new tile replaces one that is not marked as visible.
    for (GroundTileContent& content : missingContents) visibleTiles.push_back(&GetTiles().Paint(std::move(content)));
    return visibleTiles;
}

// Paints a single tile that will soon be visible, so that a moving hero does not need many new tiles in the same frame.
void PrepareOneTile(std::span<const Ground* const> grounds, const Rect& visibleWorld) {
    constexpr float margin = 1.2f;  // world units
    for (GroundTileContent& content : GetTileContents(grounds, visibleWorld.Expanded(margin))) {
        if (!GetTiles().HasInvisibleTile()) return;
        const bool isPainted = GetTiles().FindVisible(content) != nullptr;
        if (isPainted) continue;
        GetTiles().Paint(std::move(content));
        return;
    }
}

// Draws a tile in its light. Light is computed only at the corners of polygons, so a tile consists of several.
void DrawTile(const GroundTile& tile, const Transform& worldToScreen, const Illumination& illumination) {
    constexpr int divisions = 2;
    const Rect area = GetTiles().GetTileArea(tile.Content.Column, tile.Content.Row);
    auto createVertex = [&](int x, int y) {
        const Vec fraction{float(x) / divisions, float(y) / divisions};
        const Point position{area.X + area.W * fraction.X, area.MaxY() - area.H * fraction.Y};
        const Vec pixel = tile.InnerArea.MinCorner().ToVec() + fraction * tile.InnerArea.W;
        return Renderer::Vertex{worldToScreen.Apply(position), Point() + pixel / Renderer::MaxTextureSide,
                                illumination.GetLitColor({}, position)};
    };
    for (int y = 0; y < divisions; y++)
        for (int x = 0; x < divisions; x++) {
            const Renderer::Vertex corners[] = {createVertex(x, y), createVertex(x + 1, y), createVertex(x + 1, y + 1),
                                                createVertex(x, y + 1)};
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

void DrawGrounds(std::span<const Ground* const> grounds, const Transform& worldToScreen) {
    if (grounds.empty()) return;
    const Rect visibleWorld = GetVisibleWorld(worldToScreen);
    GetTiles().StartFrame(worldToScreen.GetAverageScale() * Renderer::GetCurrentTransform().GetAverageScale());
    // First paint all missing tiles, because painting and drawing need different render targets.
    const std::vector<const GroundTile*> visibleTiles = GetVisibleTiles(grounds, visibleWorld);
    PrepareOneTile(grounds, visibleWorld);
    const Illumination illumination(visibleWorld, grounds.front()->ground->Shade);
    for (const GroundTile* tile : visibleTiles) DrawTile(*tile, worldToScreen, illumination);
}
