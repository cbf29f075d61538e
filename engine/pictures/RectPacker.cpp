#include "engine/pictures/RectPacker.h"

// Whether the rectangle fits into the row without wasting much height.
bool RectPacker::FitsIntoRow(const Row& row, int width, int height) const {
    return height <= row.Height && height > row.Height * 3 / 4 - 4 && row.UsedWidth + width <= side;
}

RectPacker::Place RectPacker::Allocate(int width, int height) {
    for (int page = 0;; page++) {
        if (page == int(pages.size())) pages.emplace_back();
        Page& rows = pages[page];
        for (Row& row : rows) {
            if (!FitsIntoRow(row, width, height)) continue;
            int x = row.UsedWidth;
            row.UsedWidth += width;
            return {page, x, row.Y};
        }
        int y = rows.empty() ? 0 : rows.back().Y + rows.back().Height;
        if (y + height > side) continue;
        rows.push_back({y, height, width});
        return {page, 0, y};
    }
}

std::vector<int> RectPacker::GetUsedPages() const {
    std::vector<int> used;
    for (int page = 0; page < int(pages.size()); page++)
        if (!pages[page].empty()) used.push_back(page);
    return used;
}
