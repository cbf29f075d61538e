#pragma once
#include <limits>

#include "engine/base/Time.h"
#include "engine/world/Object.h"

class Visual;

// Returns the clock that animates an object. Objects with a Box use real time, so they continue while the game is
// paused. All others use game time.
Time::ClockReading GetAnimationTime(const Object& object);

// The alignment of content inside a larger area.
ENUM(Side, Center, Left, Right, Top, Bottom, TopLeft, TopRight, BottomLeft, BottomRight)

// Returns the fractions of the free space that are to the left of the content and above it: {.5, .5} for `Center`.
Vec GetNormalizedAnchor(Side side);

// The space between the edges of a box and its content. Templates write "16" for all sides, "56,12" for the horizontal
// and vertical sides, or "left,top,right,bottom".
struct Padding {
    float Left = 0, Top = 0, Right = 0, Bottom = 0;
    Vec GetTotalSize() const { return {Left + Right, Top + Bottom}; }
    // Returns `area` without the padding.
    Rect GetInnerArea(const Rect& area) const {
        return {area.X + Left, area.Y + Top, area.W - Left - Right, area.H - Top - Bottom};
    }
};
bool FromText(std::string_view text, Padding& result);
std::string ToText(const Padding& value);

// The size and position of an object on a screen. Each object of a *.ui template has a box. All lengths are in pixels
// of the reference screen (1080 x 1920):
// - `left`, `right`, `top` and `bottom` are the distances between the edges of the box and the same edges of its
//   parent. Negative distances place an edge outside of the parent.
// - `x` and `y` move the box to the right and down from the center of its parent.
//
// Examples:
//
//     top    strip left=0 right=0 top=0 h=120    # at the top of the parent, and as wide as the parent
//     dot    right=-8 top=-8                     # 8 pixels beyond the upper right corner of the parent
//     btn    x=-200 y=430                        # to the left of the parent's center, and below it
//     btns   row gap=10                          # arranges its children side by side
//
// If none of these distances and offsets is set, the parent places the box in its row, column or grid. A parent without
// a row, column or grid aligns the box with its own `Align`.
class Box : public Component {
public:
    static constexpr float Unset = std::numeric_limits<float>::quiet_NaN();

    float Left = Unset, Right = Unset, Top = Unset, Bottom = Unset;  // distances from the edges of the parent
    float X = Unset, Y = Unset;                                      // offset from the center of the parent
    bool Fill = false;                                               // treats unset distances from the edges as 0
    Vec Size{Unset, Unset};                                          // unset = the size of the content
    float &W = Size.X, &H = Size.Y;
    float MaxH = std::numeric_limits<float>::infinity();  // limits the height of the content
    // Maximum width. A wider box is shortened by the same length on its left and right side. Has an effect only if the
    // template sets the position of the box, for example with `left` or `x`.
    float MaxW = std::numeric_limits<float>::infinity();
    bool Row = false, Column = false;
    int Grid = 0;  // number of columns; `Align` also applies to an incomplete last row
    float Gap = 0;
    Padding Pad;
    Side Align = Side::Center;
    float Grow = 0;      // share of the free space in the parent's row or column
    int Order = 0;       // drawing order on the whole screen, also for the children; 0 = the parent's order
    bool Touch = false;  // blocks touches even if nothing is drawn
    bool Mask = false;   // clips the children
    float Alpha = 1;     // opacity of the box and its children
    bool Grey = false;   // draws the box and its children in grey
    FIELDS(Left, Right, Top, Bottom, X, Y, Fill, Size, W, H, MaxH, MaxW, Row, Column, Grid, Gap, Pad, Align, Grow,
           Order, Touch, Mask, Alpha, Grey)

    // Return the size of the box and of its arranged children in the last layout. The layout is updated in each frame.
    // If the box has never been laid out, these functions update the layout immediately.
    Vec GetLayoutSize();
    Vec GetContentSize();
    // Updates the layout of the whole screen immediately. Call it after a change if the new sizes are needed in the
    // same step.
    void UpdateLayout();
    // Lets the layout position this box again. The layout ignores a box that something else has moved, such as a tween,
    // until this call or until the object is enabled again.
    void ResumeAutomaticLayout() { layoutPosition = Owner().Position; }

    bool IsClosing = false;  // whether the closing animation is running; the box is still drawn but ignores touches

    // Returns the value that Time::RealTimeNow() had when the box was last enabled.
    double GetLastEnabledTime() const { return lastEnabledTime; }

    // Distance by which the content is scrolled to the left and upwards.
    Vec ScrollOffset;

    // Returns the visuals of this object in drawing order.
    const std::vector<Visual*>& GetVisuals();

protected:
    void OnEnable() override;

private:
    struct Item {
        Box* Child;
        Vec Size;
    };
    Box& FindOutermostBox();
    bool HasExplicitPosition() const;
    Vec MeasureSize(float availableWidth);
    std::vector<Item> MeasureChildren(Vec availableSize);
    void ResizeGrowingItems(std::vector<Item>& items, Vec availableSize) const;
    static Vec GetLargestSize(const std::vector<Item>& items);
    static int CountVisibleItems(const std::vector<Item>& items);
    Vec GetCombinedSize(const std::vector<Item>& items) const;
    Vec GetGridSize(Vec cellSize, int itemCount) const;
    void SetSizeAndArrangeChildren(Vec size);
    void ArrangeItems(const std::vector<Item>& items, Vec availableSize);
    void ArrangeColumn(const std::vector<Item>& items, Point contentTopLeft, float horizontalAlignment);
    void ArrangeRow(const std::vector<Item>& items, Point contentTopLeft, float verticalAlignment);
    void ArrangeStack(const std::vector<Item>& items, Point contentTopLeft, Vec alignment);
    void ArrangeGrid(const std::vector<Item>& items, Point contentTopLeft, float lastRowAlignment);
    void PlaceInParent(Vec parentSize);
    void PlaceAt(Point topLeft, Vec size, Vec parentSize);

    Vec layoutSize, contentSize;
    Point layoutPosition;  // position in the last layout; differs if something else has moved the object
    bool isLaidOut = false;
    double lastEnabledTime = 0;
    std::vector<Visual*> visuals;     // cached result of GetVisuals()
    size_t cachedComponentCount = 0;  // number of components when `visuals` was updated
    // The cached result of MeasureSize().
    struct {
        long LayoutPass = 0;
        float AvailableWidth = 0;
        Vec Size;
    } measured;
};
