#pragma once
#include <deque>
#include <vector>

#include "engine/view/GroundTheme.h"

// A part of a ground on a tile, in world units.
struct GroundPiece {
    const GroundTheme* Theme;
    Rect Area;
    bool operator==(const GroundPiece&) const = default;
};

// A square part of the world. Column and row are its position, counted in tiles.
struct GroundTileContent {
    int Column = 0, Row = 0;
    std::vector<GroundPiece> Pieces;  // from bottom to top
    bool operator==(const GroundTileContent&) const = default;
};

// A painted tile, which is a small part of a canvas.
struct GroundTile {
    GroundTileContent Content;
    AtlasRegion Canvas;
    Rect InnerArea;  // position on the canvas in pixels, without the border that also shows the neighboring tiles

    long LastFrame = -1;  // frame in which the tile was last needed
};

// All tiles that have been painted so far, including those that are no longer visible. A new tile replaces the one that
// was not needed for the longest time.
class GroundTiles {
public:
    // Starts a frame. `pixelsPerUnit` is the number of physical pixels per world unit. Deletes all tiles if they have
    // the wrong resolution, or if the renderer has cleared their canvases.
    void StartFrame(float pixelsPerUnit);

    // Returns the width and height of a tile in world units.
    float GetTileSize() const { return tileSize; }
    Rect GetTileArea(int column, int row) const { return {column * tileSize, row * tileSize, tileSize, tileSize}; }
    Rect GetTileAreaWithBorder(int column, int row) const;

    // Returns a tile for each content, and paints those that are missing. The tiles stay valid until the next frame.
    std::vector<const GroundTile*> FindOrPaint(const std::vector<GroundTileContent>& contents);
    // Paints the first missing tile, so that a moving hero does not need many new tiles in the same frame. Does nothing
    // if the tile would need another canvas.
    void PaintOneInAdvance(const std::vector<GroundTileContent>& contents);

private:
    bool AreTilesUsable(float pixelsPerUnit) const;
    // Returns nullptr if no tile shows this content.
    GroundTile* FindPaintedTile(const GroundTileContent& content);
    // Prevents that Paint() replaces this tile in the current frame.
    void MarkAsNeeded(GroundTile& tile) const { tile.LastFrame = frame; }
    const GroundTile& Paint(const GroundTileContent& content);
    // Whether Paint() can replace a tile that this frame does not need.
    bool HasReplaceableTile() const;
    void AddCanvas();
    void PaintPieces(const GroundTile& tile) const;

    std::deque<GroundTile> tiles;  // a deque, so that pointers stay valid when a canvas is added
    float tileSize = 1;            // in world units; adapted to the resolution by StartFrame()
    long frame = 0;
};
