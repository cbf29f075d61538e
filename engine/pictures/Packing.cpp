#include "engine/pictures/Packing.h"

// Whether there is room, and little of it is lost above a rectangle of that height.
bool Packing::Suits(const Row& row, int w, int h) const {
    return h <= row.Height && h > row.Height * 3 / 4 - 4 && row.Used + w <= side;
}

Packing::Place Packing::Take(int w, int h) {
    for (int page = 0;; page++) {
        if (page == int(pages.size())) pages.emplace_back();
        Page& rows = pages[page];
        for (Row& row : rows) {
            if (!Suits(row, w, h)) continue;
            int x = row.Used;
            row.Used += w;
            return {page, x, row.Y};
        }
        int y = rows.empty() ? 0 : rows.back().Y + rows.back().Height;
        if (y + h > side) continue;
        rows.push_back({y, h, w});
        return {page, 0, y};
    }
}

std::vector<int> Packing::Used() const {
    std::vector<int> used;
    for (int page = 0; page < int(pages.size()); page++)
        if (!pages[page].empty()) used.push_back(page);
    return used;
}
