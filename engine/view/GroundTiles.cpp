// Keeps the painted ground, because painting it in each frame would be slow. The world is divided into square tiles,
// and many tiles share a canvas. A new tile replaces the one that was not needed for the longest time.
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

void GroundTiles::StartFrame(float pixelsPerUnit) {
    frame++;
    if (AreTilesUsable(pixelsPerUnit)) return;
    tiles.clear();  // the renderer clears canvases that are no longer drawn
    tileSize = InnerPixels / pixelsPerUnit;
}

bool GroundTiles::AreTilesUsable(float pixelsPerUnit) const {
    if (tiles.empty()) return false;  // there is no resolution yet
    // While the camera zooms, the tiles are enlarged or reduced. Beyond these limits, they are painted again.
    constexpr float minMagnification = .55f, maxMagnification = 1.5f;
    const float magnification = tileSize * pixelsPerUnit / InnerPixels;  // on the screen, compared with the canvas
    if (magnification <= minMagnification || magnification >= maxMagnification) return false;
    return std::ranges::all_of(tiles, [](const GroundTile& tile) { return Renderer::IsStillInAtlas(tile.Canvas); });
}

Rect GroundTiles::GetTileAreaWithBorder(int column, int row) const {
    return GetTileArea(column, row).Expanded(tileSize * BorderPixels / InnerPixels);
}

std::vector<const GroundTile*> GroundTiles::FindOrPaint(const std::vector<GroundTileContent>& contents) {
    std::vector<const GroundTile*> found;
    std::vector<const GroundTileContent*> missing;
    for (const GroundTileContent& content : contents) {
        GroundTile* tile = FindPaintedTile(content);
        if (tile) {
            MarkAsNeeded(*tile);
            found.push_back(tile);
        } else {
            missing.push_back(&content);
        }
    }
    // Paint only now, because each new tile replaces one that is not marked as needed. The found tiles stay where they
    // are, even if Paint() adds a canvas, because `tiles` is a deque.
    for (const GroundTileContent* content : missing) found.push_back(&Paint(*content));
    return found;
}

void GroundTiles::PaintOneInAdvance(const std::vector<GroundTileContent>& contents) {
    for (const GroundTileContent& content : contents) {
        if (!HasReplaceableTile()) return;
        GroundTile* tile = FindPaintedTile(content);
        if (!tile) {
            Paint(content);
            return;
        }
        MarkAsNeeded(*tile);  // so that a later tile does not replace it
    }
}

GroundTile* GroundTiles::FindPaintedTile(const GroundTileContent& content) {
    const auto tile = std::ranges::find(tiles, content, &GroundTile::Content);
    return tile == tiles.end() ? nullptr : &*tile;
}

bool GroundTiles::HasReplaceableTile() const {
    return std::ranges::any_of(tiles, [this](const GroundTile& tile) { return tile.LastFrame < frame; });
}

const GroundTile& GroundTiles::Paint(const GroundTileContent& content) {
    if (!HasReplaceableTile()) AddCanvas();
    GroundTile& tile = *std::ranges::min_element(tiles, {}, &GroundTile::LastFrame);
    tile.Content = content;
    MarkAsNeeded(tile);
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
    // The upper left corner of the tile moves to the origin. Then the tile is scaled to its size on the canvas, and
    // moves away from the border.
    const float canvasScale = InnerPixels / area.W;
    const Transform moveToOrigin = Transform::Create(Point() - area.MinCorner().ToVec());
    const Transform scaleToCanvas = Transform::Create({BorderPixels, BorderPixels}, {canvasScale, canvasScale});
    const Renderer::CanvasScope canvas(tile.Canvas, tile.InnerArea.Expanded(BorderPixels),
                                       scaleToCanvas * moveToOrigin);
    for (const auto& [theme, part] : tile.Content.Pieces) {
        const Renderer::ClipScope clip(FromWorldToReferencePixels(part));
        PaintGround(*theme, part);
    }
}
