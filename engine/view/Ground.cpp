#include "engine/view/Ground.h"

#include <algorithm>
#include <cmath>

#include "engine/view/GroundLight.h"
#include "engine/view/GroundPainter.h"

COMPONENT(Ground);

namespace {
constexpr int TilePixels = 127;  // width and height of a tile on its canvas
constexpr int TileBorder = 1;    // pixels that also show the neighboring tile, so that no seam is visible
constexpr int InnerPixels = TilePixels - 2 * TileBorder;
constexpr int TilesPerRow = Renderer::MaxTextureSide / TilePixels;

// A part of a ground on a tile, in world units.
struct Piece {
    const GroundTheme* Theme;
    Rect Area;
    bool operator==(const Piece&) const = default;
};

// A painted square of the world.
struct Tile {
    int Column = 0, Row = 0;    // position in the world, counted in tiles
    std::vector<Piece> Pieces;  // from bottom to top; empty if nothing is painted yet
    AtlasRegion Canvas;
    Rect Part;  // position on the canvas in pixels
    long LastFrame = -1;
};

// All tiles that have been painted so far, including those that are no longer visible.
class TileStore {
public:
    // Starts a frame. `pixelsPerUnit` is the number of physical pixels per world unit.
    void StartFrame(float pixelsPerUnit) {
        frame++;
        const bool isLost =
            std::ranges::any_of(tiles, [](auto& tile) { return !Renderer::IsStillInAtlas(tile.Canvas); });
        const float pixelsPerTile = tileSize * pixelsPerUnit;
        constexpr float minZoom = .55f, maxZoom = 1.5f;  // while the camera zooms, the tiles keep their resolution
        const bool hasRightResolution = pixelsPerTile > InnerPixels * minZoom && pixelsPerTile < InnerPixels * maxZoom;
        if (!isLost && hasRightResolution) return;
        tiles.clear();
        tileSize = InnerPixels / pixelsPerUnit;
    }

    float GetTileSize() const { return tileSize; }
    Rect GetTileArea(int column, int row) const { return {column * tileSize, row * tileSize, tileSize, tileSize}; }
    Rect GetTileAreaWithBorder(int column, int row) const {
        return GetTileArea(column, row).Expanded(tileSize * TileBorder / InnerPixels);
    }

    // Returns the tile at this position if it shows these grounds. Otherwise, returns nullptr.
    Tile* Find(int column, int row, const std::vector<Piece>& pieces) {
        for (Tile& tile : tiles)
            if (tile.Column == column && tile.Row == row && tile.Pieces == pieces) return &tile;
        return nullptr;
    }

    // Marks a tile as visible in this frame.
    void Use(Tile& tile) { tile.LastFrame = frame; }
    // Whether there is a tile that is not visible in this frame, and can be replaced.
    bool HasFreeTile() const { return !tiles.empty() && GetOldest()->LastFrame < frame; }

    // Paints a tile over the one that was invisible for the longest time.
    Tile& Paint(int column, int row, std::vector<Piece> pieces) {
        if (!HasFreeTile()) AddCanvas();
        Tile& tile = tiles[GetOldest() - tiles.begin()];
        tile.Column = column;
        tile.Row = row;
        tile.Pieces = std::move(pieces);
        PaintTile(tile);
        return tile;
    }

private:
    std::vector<Tile>::const_iterator GetOldest() const {
        return std::ranges::min_element(tiles, {}, &Tile::LastFrame);
    }

    void AddCanvas() {
        const AtlasRegion canvas = Renderer::AddCanvas();
        for (int i = 0; i < TilesPerRow * TilesPerRow; i++) {
            Tile& tile = tiles.emplace_back();
            tile.Canvas = canvas;
            tile.Part = {float(i % TilesPerRow * TilePixels), float(i / TilesPerRow * TilePixels), TilePixels,
                         TilePixels};
        }
    }

    void PaintTile(const Tile& tile) const {
        const Rect area = GetTileArea(tile.Column, tile.Row);
        const float zoom = InnerPixels / (tileSize * PixelsPerUnit);
        const Vec corner{area.X * PixelsPerUnit * zoom, -area.MaxY() * PixelsPerUnit * zoom};
        const Transform toPixels = Transform::Create(Point{TileBorder, TileBorder} - corner, {zoom, zoom});
        const Renderer::CanvasScope canvas(tile.Canvas, tile.Part, toPixels);
        for (const auto& [theme, part] : tile.Pieces) {
            const Renderer::ClipScope clip(
                {part.X * PixelsPerUnit, -part.MaxY() * PixelsPerUnit, part.W * PixelsPerUnit, part.H * PixelsPerUnit});
            PaintGround(*theme, part);
        }
    }

    std::vector<Tile> tiles;
    float tileSize = 1;  // in world units
    long frame = 0;
};

TileStore& GetTiles() {
    static TileStore tiles;
    return tiles;
}

// Returns the parts of all grounds that are inside a tile.
std::vector<Piece> GetPieces(std::span<const Ground* const> grounds, const Rect& tileArea) {
    std::vector<Piece> pieces;
    for (const Ground* ground : grounds) {
        const Rect part = ground->GetArea().Intersection(tileArea);
        const bool coversTile = part.W > tileArea.W * .999f && part.H > tileArea.H * .999f;
        if (!part.IsEmpty()) pieces.push_back({ground->ground, coversTile ? tileArea : part});
    }
    return pieces;
}

// Draws a tile in its light. Light is computed only at the corners of polygons, so a tile consists of several.
void DrawTile(const Tile& tile, const Rect& area, const Transform& worldToScreen, const Illumination& illumination) {
    constexpr int divisions = 2;
    auto createVertex = [&](int x, int y) {
        const Vec fraction{float(x) / divisions, float(y) / divisions};
        const Point position{area.X + area.W * fraction.X, area.MaxY() - area.H * fraction.Y};
        const Vec pixel = tile.Part.MinCorner().ToVec() + Vec{TileBorder, TileBorder} + fraction * InnerPixels;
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

void ForEachTile(const Rect& area, float tileSize, auto visit) {
    for (int row = int(std::floor(area.Y / tileSize)); row * tileSize < area.MaxY(); row++)
        for (int column = int(std::floor(area.X / tileSize)); column * tileSize < area.MaxX(); column++)
            visit(column, row);
}

// Paints a tile that will soon be visible, so that a moving hero does not need many new tiles in the same frame.
void PrepareOneTile(std::span<const Ground* const> grounds, const Rect& visibleWorld) {
    constexpr float margin = 1.2f;  // world units
    TileStore& tiles = GetTiles();
    bool isPrepared = !tiles.HasFreeTile();
    ForEachTile(visibleWorld.Expanded(margin), tiles.GetTileSize(), [&](int column, int row) {
        if (isPrepared) return;
        std::vector<Piece> pieces = GetPieces(grounds, tiles.GetTileAreaWithBorder(column, row));
        if (Tile* tile = tiles.Find(column, row, pieces)) {
            tiles.Use(*tile);
            return;
        }
        isPrepared = true;
        if (tiles.HasFreeTile()) tiles.Use(tiles.Paint(column, row, std::move(pieces)));
    });
}
}  // namespace

void DrawGrounds(std::span<const Ground* const> grounds, const Transform& worldToScreen) {
    if (grounds.empty()) return;
    TileStore& tiles = GetTiles();
    const Rect visibleWorld = GetVisibleWorld(worldToScreen);
    tiles.StartFrame(worldToScreen.GetAverageScale() * Renderer::GetCurrentTransform().GetAverageScale());

    // First paint all missing tiles, because painting and drawing need different render targets.
    struct VisibleTile {
        int Column, Row;
        std::vector<Piece> Pieces;
    };
    std::vector<VisibleTile> visibleTiles;
    ForEachTile(visibleWorld, tiles.GetTileSize(), [&](int column, int row) {
        std::vector<Piece> pieces = GetPieces(grounds, tiles.GetTileAreaWithBorder(column, row));
        if (pieces.empty()) return;
        if (Tile* tile = tiles.Find(column, row, pieces)) tiles.Use(*tile);
        visibleTiles.push_back({column, row, std::move(pieces)});
    });
    for (const auto& [column, row, pieces] : visibleTiles)
        if (!tiles.Find(column, row, pieces)) tiles.Use(tiles.Paint(column, row, pieces));
    PrepareOneTile(grounds, visibleWorld);

    const Illumination illumination(visibleWorld, grounds.front()->ground->Shade);
    for (const auto& [column, row, pieces] : visibleTiles)
        DrawTile(*tiles.Find(column, row, pieces), tiles.GetTileArea(column, row), worldToScreen, illumination);
}
