#include "engine/view/GroundTiles.h"

#include <algorithm>

#include "engine/view/GroundPainter.h"

namespace {
constexpr int TilesPerRow = 16;  // on a canvas
constexpr int TilePixels = Renderer::MaxTextureSide / TilesPerRow;
constexpr int BorderPixels = 1;  // also show the neighboring tile, so that no seam is visible
constexpr int InnerPixels = TilePixels - 2 * BorderPixels;
}  // namespace

void GroundTiles::StartFrame(float pixelsPerUnit) {
    constexpr float minZoom = .55f, maxZoom = 1.5f;  // while the camera zooms, the tiles keep their resolution
    frame++;
    const bool areAllOnCanvas =
        std::ranges::all_of(tiles, [](const GroundTile& tile) { return Renderer::IsStillInAtlas(tile.Canvas); });
    const float zoom = tileSize * pixelsPerUnit / InnerPixels;
    const bool hasRightResolution = zoom > minZoom && zoom < maxZoom;
    if (areAllOnCanvas && hasRightResolution) return;
    tiles.clear();
    tileSize = InnerPixels / pixelsPerUnit;
}

Rect GroundTiles::GetTileAreaWithBorder(int column, int row) const {
    return GetTileArea(column, row).Expanded(tileSize * BorderPixels / InnerPixels);
}

const GroundTile* GroundTiles::FindVisible(const GroundTileContent& content) {
    const auto tile = std::ranges::find(tiles, content, &GroundTile::Content);
    if (tile == tiles.end()) return nullptr;
    tile->LastFrame = frame;
    return &*tile;
}

bool GroundTiles::HasInvisibleTile() const {
    return std::ranges::any_of(tiles, [this](const GroundTile& tile) { return tile.LastFrame < frame; });
}

const GroundTile& GroundTiles::Paint(GroundTileContent content) {
    if (!HasInvisibleTile()) AddCanvas();
    GroundTile& tile = *std::ranges::min_element(tiles, {}, &GroundTile::LastFrame);
    tile.Content = std::move(content);
    tile.LastFrame = frame;
    PaintPieces(tile);
    return tile;
}

void GroundTiles::AddCanvas() {
    const AtlasRegion canvas = Renderer::AddCanvas();
    for (int row = 0; row < TilesPerRow; row++)
        for (int column = 0; column < TilesPerRow; column++)
            tiles.push_back({.Canvas = canvas,
                             .InnerArea = {float(column * TilePixels + BorderPixels),
                                           float(row * TilePixels + BorderPixels), InnerPixels, InnerPixels}});
}

void GroundTiles::PaintPieces(const GroundTile& tile) const {
    const Rect area = GetTileArea(tile.Content.Column, tile.Content.Row);
    const float zoom = InnerPixels / (tileSize * PixelsPerUnit);
    const Vec corner{area.X * PixelsPerUnit * zoom, -area.MaxY() * PixelsPerUnit * zoom};
    const Transform toPixels = Transform::Create(Point{BorderPixels, BorderPixels} - corner, {zoom, zoom});
    const Renderer::CanvasScope canvas(tile.Canvas, tile.InnerArea.Expanded(BorderPixels), toPixels);
    for (const auto& [theme, part] : tile.Content.Pieces) {
        const Renderer::ClipScope clip(
            {part.X * PixelsPerUnit, -part.MaxY() * PixelsPerUnit, part.W * PixelsPerUnit, part.H * PixelsPerUnit});
        PaintGround(*theme, part);
    }
}
