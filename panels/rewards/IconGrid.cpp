#include "panels/rewards/IconGrid.h"

#include <algorithm>

IconGrid FitIconsIntoArea(int iconCount, Vec iconSize, Vec area, int normalColumnCount, float gap) {
    constexpr float minScale = .5f;
    const auto getHeight = [=](const IconGrid& grid) {
        const int rowCount = (iconCount + grid.ColumnCount - 1) / grid.ColumnCount;
        return iconSize.Y * grid.Scale * float(rowCount) + gap * float(rowCount - 1);
    };
    IconGrid grid{.ColumnCount = normalColumnCount};
    while (getHeight(grid) > area.Y) {
        const int nextCount = grid.ColumnCount + 1;
        const float widthForIcons = area.X - gap * float(nextCount - 1);
        const float nextScale = widthForIcons / (iconSize.X * float(nextCount));
        if (nextScale < minScale) break;  // the player has to scroll
        grid = {.ColumnCount = nextCount, .Scale = std::min(grid.Scale, nextScale)};
    }
    return grid;
}
