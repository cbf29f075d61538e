#pragma once
#include <vector>

// Finds places for rectangles side by side on square pages. They lie in rows, each as high as the first one in it.
class RectPacker {
public:
    struct Place {
        int Page, X, Y;
    };

    explicit RectPacker(int side) : side(side) {}

    // A free place for a rectangle that is no larger than a page. Begins another page when no other has room.
    Place Allocate(int width, int height);
    // The pages that hold any.
    std::vector<int> GetUsedPages() const;
    void ClearPage(int page) { pages[page].clear(); }

private:
    struct Row {
        int Y, Height, Used;
    };
    using Page = std::vector<Row>;

    bool Fits(const Row& row, int width, int height) const;

    int side;
    std::vector<Page> pages;
};
