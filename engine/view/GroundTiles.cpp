// A cache of the painted ground, because painting it in each frame would be slow. The world is divided into square
// tiles, and many tiles share a canvas. A new tile replaces the one that was invisible for the longest time.
//
// Three coordinate systems are involved: world units, reference pixels for painting, in which the y axis points down,
// and the physical pixels of the canvas.
#include "engine/view/GroundTiles.h"

#include <algorithm>

#include "engine/view/GroundPainter.h"

namespace {
constexpr int TilesPerRow = 16;  // on a canvas
constexpr int TilePixels = Renderer::MaxTextureSide / TilesPerRow;
constexpr int BorderPixels = 1;  // also show the neighboring tile, so that no seam is visible
constexpr int InnerPixels = TilePixels - 2 * BorderPixels;

Rect FromWorldToReferencePixels(const Rect& area) {
    return {area.X * PixelsPerUnit, -area.MaxY() * PixelsPerUnit, area.W * PixelsPerUnit, area.H * PixelsPerUnit};
}
}  // namespace

// Also discards all tiles if they cannot be used any more.
void GroundTiles::StartFrame(float pixelsPerUnit) {
    // While the camera zooms, the tiles are enlarged or reduced. Beyond these limits, they are painted again.
    constexpr float minMagnification = .55f, maxMagnification = 1.5f;
    frame++;
    const bool areAllOnCanvas =
        std::ranges::all_of(tiles, [](const GroundTile& tile) { return Renderer::IsStillInAtlas(tile.Canvas); });
    const float magnification = tileSize * pixelsPerUnit / InnerPixels;  // on the screen, compared with the canvas
    const bool hasRightResolution = magnification > minMagnification && magnification < maxMagnification;
    if (areAllOnCanvas && hasRightResolution) return;
    tiles.clear();
    tileSize = InnerPixels / pixelsPerUnit;
}

Rect GroundTiles::GetTileAreaWithBorder(int column, int row) const {
    return GetTileArea(column, row).Expanded(tileSize * BorderPixels / InnerPixels);
}

const GroundTile* GroundTiles::FindAndKeep(const GroundTileContent& content) {
    const auto tile = std::ranges::find(tiles, content, &GroundTile::Content);
    if (tile == tiles.end()) return nullptr;
    tile->LastFrame = frame;
    return &*tile;
}

bool GroundTiles::HasReplaceableTile() const {
    return std::ranges::any_of(tiles, [this](const GroundTile& tile) { return tile.LastFrame < frame; });
}

const GroundTile& GroundTiles::Paint(GroundTileContent content) {
    if (!HasReplaceableTile()) AddCanvas();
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
    const Rect area = FromWorldToReferencePixels(GetTileArea(tile.Content.Column, tile.Content.Row));
    const float canvasScale = InnerPixels / (tileSize * PixelsPerUnit);  // physical pixels per reference pixel
    const Point corner = Point{BorderPixels, BorderPixels} - area.MinCorner().ToVec() * canvasScale;
    const Transform toCanvas = Transform::Create(corner, {canvasScale, canvasScale});
    const Renderer::CanvasScope canvas(tile.Canvas, tile.InnerArea.Expanded(BorderPixels), toCanvas);
    for (const auto& [theme, part] : tile.Content.Pieces) {
        const Renderer::ClipScope clip(FromWorldToReferencePixels(part));
        PaintGround(*theme, part);
    }
}
