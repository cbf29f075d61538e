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

    long LastFrame = -1;  // frame in which the tile was last visible
};

// All tiles that have been painted so far, including those that are no longer visible. A new tile replaces the one that
// was invisible for the longest time.
class GroundTiles {
public:
    // Starts a frame. `pixelsPerUnit` is the number of physical pixels per world unit. Deletes all tiles if they have
    // the wrong resolution, or if the renderer has cleared their canvases.
    void StartFrame(float pixelsPerUnit);

    // Returns the width and height of a tile in world units.
    float GetTileSize() const { return tileSize; }
    Rect GetTileArea(int column, int row) const { return {column * tileSize, row * tileSize, tileSize, tileSize}; }
    Rect GetTileAreaWithBorder(int column, int row) const;

    // Finds the tile with this content, and keeps it for this frame. Returns nullptr if it is not painted yet.
    const GroundTile* FindAndKeep(const GroundTileContent& content);
    // Paints a tile, and keeps it for this frame. Pointers to tiles stay valid until the next frame.
    const GroundTile& Paint(GroundTileContent content);
    // Whether Paint() can replace a tile that is not kept, so that it needs no further canvas.
    bool HasReplaceableTile() const;

private:
    void AddCanvas();
    void PaintPieces(const GroundTile& tile) const;

    std::deque<GroundTile> tiles;
    float tileSize = 1;
    long frame = 0;
};
