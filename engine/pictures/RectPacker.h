#pragma once
#include <optional>
#include <vector>

// Packs rectangles into square pages. Each page consists of rows, and the first rectangle in a row defines its height.
class RectPacker {
public:
    struct PagePosition {
        int Page, X, Y;
    };

    explicit RectPacker(int pageSideLength) : side(pageSideLength) {}

    // Reserves space for a rectangle, which must not be larger than a page. Adds a page if necessary.
    PagePosition AllocateRect(int width, int height);
    // Returns the indexes of all pages that are not empty.
    std::vector<int> GetUsedPages() const;
    void ClearPage(int pageIndex) { pages[pageIndex].clear(); }

private:
    struct Row {
        int Y, Height, UsedWidth;
    };
    using Page = std::vector<Row>;

    bool FitsIntoRow(const Row& row, int width, int height) const;
    std::optional<PagePosition> AllocateOnPage(int page, int width, int height);

    int side;
    std::vector<Page> pages;
};
