#pragma once
#include <vector>

// Finds places for rectangles side by side on square pages. They lie in rows, each as high as the first one in it.
class Packing {
public:
    struct Place {
        int Page, X, Y;
    };

    explicit Packing(int side) : side(side) {}

    // A free place for a rectangle that is no larger than a page. Begins another page when no other has room.
    Place Take(int w, int h);
    // The pages that hold any.
    std::vector<int> Used() const;
    void Clear(int page) { pages[page].clear(); }

private:
    struct Row {
        int Y, Height, Used;
    };
    using Page = std::vector<Row>;

    bool Suits(const Row& row, int w, int h) const;

    int side;
    std::vector<Page> pages;
};
