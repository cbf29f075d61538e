// A map of the layers that are visible on a ground. It consists of small cells. Layers are slow to compute, and
// hundreds of figures ask for them in each frame. So the cells are computed in blocks and then kept:
//
//     world     endless
//     block     2 × 2 world units, 8 × 8 cells; computed when a figure enters it for the first time
//     cell      .25 × .25 world units; contains the number of a layer
#include "engine/view/GroundLayerMap.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <map>
#include <tuple>

#include "engine/view/FreeGround.h"
#include "engine/view/GroundPainter.h"

namespace {
constexpr int CellsPerSide = 8;  // of a block
constexpr float CellSize = .25f, BlockSize = CellSize * CellsPerSide;

// Returns the highest layer at the exact position. `area` is a part of the world around it.
int ComputeVisibleLayer(const GroundTheme& theme, const Rect& area, std::span<const GroundObject> objects,
                        Point position) {
    const int highestSurface = GroundLayer(theme, 0, area, objects).GetHighestLayerAt(position);
    for (int i = int(theme.Layers.size()) - 1; i > highestSurface; i--) {
        const auto* decoration = std::get_if<GroundTheme::Decoration>(&theme.Layers[i]);
        const bool isPond = decoration && decoration->LiquidColor.A > 0;
        if (isPond && FreeGround::IsInPicture({theme, size_t(i), area, objects}, *decoration, position)) return i;
    }
    return highestSurface;
}

class Block {
public:
    Block(const GroundTheme& theme, int column, int row) : corner{column * BlockSize, row * BlockSize} {
        const Rect area{corner.X, corner.Y, BlockSize, BlockSize};
        const std::vector<GroundObject> objects = FindGroundObjectsAround(theme, area);
        for (int y = 0; y < CellsPerSide; y++)
            for (int x = 0; x < CellsPerSide; x++) {
                const Point cellCenter = corner + Vec{x + .5f, y + .5f} * CellSize;
                layers[y][x] = std::int8_t(ComputeVisibleLayer(theme, area, objects, cellCenter));
            }
    }

    int GetLayerAt(Point position) const {
        const Vec cell = (position - corner) / CellSize;
        return layers[std::clamp(int(cell.Y), 0, CellsPerSide - 1)][std::clamp(int(cell.X), 0, CellsPerSide - 1)];
    }

private:
    Point corner;  // the lower left one, in the world
    std::array<std::array<std::int8_t, CellsPerSide>, CellsPerSide> layers;
};
}  // namespace

int FindVisibleGroundLayer(const GroundTheme& theme, Point position) {
    static std::map<std::tuple<const GroundTheme*, int, int>, Block> blocks;
    constexpr size_t maxBlockCount = 4000;  // about 500 KB
    const int column = int(std::floor(position.X / BlockSize)), row = int(std::floor(position.Y / BlockSize));
    const std::tuple key{&theme, column, row};
    auto known = blocks.find(key);
    if (known == blocks.end()) {
        if (blocks.size() >= maxBlockCount) blocks.clear();
        known = blocks.emplace(key, Block(theme, column, row)).first;
    }
    return known->second.GetLayerAt(position);
}
