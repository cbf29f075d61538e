#include "engine/pictures/RectPacker.h"

// Whether the rectangle fits into the row without wasting much height.
bool RectPacker::FitsIntoRow(const Row& row, int width, int height) const {
    int minHeight = row.Height * 3 / 4 - 4;
    return height <= row.Height && height > minHeight && row.UsedWidth + width <= side;
}

// Reserves space on a page. Returns nullopt if the page is too full.
std::optional<RectPacker::PagePosition> RectPacker::AllocateOnPage(int page, int width, int height) {
    Page& rows = pages[page];
    for (Row& row : rows) {
        if (!FitsIntoRow(row, width, height)) continue;
        PagePosition place{page, row.UsedWidth, row.Y};
        row.UsedWidth += width;
        return place;
    }
    int newRowY = rows.empty() ? 0 : rows.back().Y + rows.back().Height;
    bool hasRoomForNewRow = newRowY + height <= side;
    if (!hasRoomForNewRow) return std::nullopt;
    rows.push_back({.Y = newRowY, .Height = height, .UsedWidth = width});
    return PagePosition{page, 0, newRowY};
}

RectPacker::PagePosition RectPacker::AllocateRect(int width, int height) {
    for (int page = 0; page < int(pages.size()); page++) {
        std::optional<PagePosition> place = AllocateOnPage(page, width, height);
        if (place) return *place;
    }
    pages.emplace_back();
    int newPage = int(pages.size()) - 1;
    return AllocateOnPage(newPage, width, height).value();  // an empty page has room for every rectangle
}

std::vector<int> RectPacker::GetUsedPages() const {
    std::vector<int> usedPages;
    for (int page = 0; page < int(pages.size()); page++)
        if (!pages[page].empty()) usedPages.push_back(page);
    return usedPages;
}
