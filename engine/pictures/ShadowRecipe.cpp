#include "engine/pictures/ShadowRecipe.h"

#include <algorithm>
#include <ranges>
#include <span>

namespace {
// The visible part of a row of pixels.
struct VisibleRow {
    float Left, Right;
};
struct VisibleRows {
    int Top = 0;  // number of empty rows above
    std::vector<VisibleRow> Rows;
};

// Returns all rows from the first to the last visible one.
VisibleRows FindVisibleRows(const Bitmap& bitmap) {
    constexpr float minAlpha = .5f;
    auto isVisible = [](const Pixel& pixel) { return pixel.a >= minAlpha; };
    VisibleRows result;
    int emptyRows = 0;
    for (int y = 0; y < bitmap.H; y++, emptyRows++) {
        const auto row = std::span(bitmap.Pixels).subspan(size_t(y) * bitmap.W, bitmap.W);
        const auto first = std::ranges::find_if(row, isVisible);
        if (first == row.end()) continue;
        const auto last = std::ranges::find_if(row | std::views::reverse, isVisible);
        const VisibleRow visible{float(first - row.begin()), float(last.base() - row.begin())};
        if (result.Rows.empty()) result.Top = y;
        else result.Rows.insert(result.Rows.end(), emptyRows, visible);  // a gap, such as below a flame
        result.Rows.push_back(visible);
        emptyRows = -1;
    }
    return result;
}

// Returns the average of the rows around `index`. The shape narrows above the first row, which rounds its corners.
VisibleRow GetSmoothRow(const std::vector<VisibleRow>& rows, int index) {
    constexpr int radius = 8;
    const float middle = (rows.front().Left + rows.front().Right) / 2;
    VisibleRow sum{};
    for (int i = index - radius; i <= index + radius; i++) {
        const VisibleRow row = i < 0 ? VisibleRow{middle, middle} : rows[std::min(size_t(i), rows.size() - 1)];
        sum = {sum.Left + row.Left, sum.Right + row.Right};
    }
    constexpr float count = 2 * radius + 1;
    return {sum.Left / count, sum.Right / count};
}

// Moves the borders closer to the foot where the row is wider.
VisibleRow ReduceOverhang(const VisibleRow& row, const VisibleRow& foot) {
    constexpr float remainingShare = .55f;
    return {foot.Left + (row.Left - foot.Left) * (row.Left < foot.Left ? remainingShare : 1),
            foot.Right + (row.Right - foot.Right) * (row.Right > foot.Right ? remainingShare : 1)};
}

// `top` is the number of empty rows above, and `zoom` the number of rows per pixel of the picture.
PictureRecipe CreateShadowRecipe(const std::vector<VisibleRow>& rows, int top, float zoom, float pictureWidth) {
    constexpr int rowStep = 3;
    constexpr float gridSize = 100;  // of sketches
    const int height = int(rows.size());
    PictureRecipe recipe;
    recipe.Size = {pictureWidth, (top + height) / zoom};
    recipe.Sketch = .1f;
    PictureRecipe& shape = recipe.Layers.emplace_back();
    shape.Fill = Color();
    shape.Flat = true;
    std::vector<Point>& corners = shape.Corners.Points;
    std::vector<Point> rightSide;
    for (int y = 0; y < height + rowStep; y += rowStep) {
        const int rowIndex = std::min(y, height);
        const VisibleRow row = ReduceOverhang(GetSmoothRow(rows, rowIndex), rows.back());
        auto toGrid = [&](float x) {
            return Point{x / zoom / recipe.Size.X * gridSize, (top + rowIndex) / zoom / recipe.Size.Y * gridSize};
        };
        corners.push_back(toGrid(row.Left));
        rightSide.push_back(toGrid(row.Right));
    }
    corners.insert(corners.end(), rightSide.rbegin(), rightSide.rend());
    corners.push_back(corners.front());
    return recipe;
}
}  // namespace

void ReplaceWithShadow(PictureRecipe& recipe, const Bitmap& renderedPicture, float zoom) {
    const VisibleRows visible = FindVisibleRows(renderedPicture);
    if (!visible.Rows.empty()) recipe = CreateShadowRecipe(visible.Rows, visible.Top, zoom, recipe.Size.X);
}
