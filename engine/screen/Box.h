#pragma once
#include <limits>

#include "engine/base/Time.h"
#include "engine/world/Object.h"

class Visual;

// The clock that an object lives by, with all that it brings forth: what is on a screen goes on while the game stands
// still, and what is in the world stands still with it.
Time::ClockReading GetClockFor(const Object& object);

// Where things stand when there is room to spare.
ENUM(Side, Center, Left, Right, Top, Bottom, TopLeft, TopRight, BottomLeft, BottomRight)

// How much of it lies to the left and above.
Vec GetAlignmentFractions(Side side);

// Room around what a box holds: "16" on all sides, "56,12" beside and above, or "left,top,right,bottom".
struct Padding {
    float Left = 0, Top = 0, Right = 0, Bottom = 0;
    Vec GetTotalSize() const { return {Left + Right, Top + Bottom}; }
    // What it leaves of an area.
    Rect GetInnerArea(const Rect& area) const {
        return {area.X + Left, area.Y + Top, area.W - Left - Right, area.H - Top - Bottom};
    }
};
bool FromText(std::string_view text, Padding& result);
std::string ToText(const Padding& value);

// The place of an object on a screen, in pixels of the 1080 x 1920 reference screen, counted to the right and down.
// Every object of a *.ui template has one.
//
//     top    strip left=0 right=0 top=0 h=120    # between two sides of what it stands in
//     dot    right=-8 top=-8                     # at a corner, as big as what it holds
//     btn    x=-200 y=430                        # so far from the middle
//     btns   row gap=10                          # holds others side by side
//
// Without any of these it takes its place in the row, column or grid above it, or the middle.
class Box : public Component {
public:
    static constexpr float Unset = std::numeric_limits<float>::quiet_NaN();

    float Left = Unset, Right = Unset, Top = Unset, Bottom = Unset;  // distances to the sides of what it stands in
    float X = Unset, Y = Unset;                                      // from the middle instead
    bool Fill = false;                                               // all there is; the distances default to 0
    Vec Size{Unset, Unset};                                          // if unset, as much as it holds
    float &W = Size.X, &H = Size.Y;
    float MaxH = std::numeric_limits<float>::infinity();  // it grows no higher, whatever it holds
    float MaxW = std::numeric_limits<float>::infinity();  // and no wider between two sides, but stays in their middle
    bool Row = false, Column = false;
    int Grid = 0;  // so many columns; a last row that is not full leans as Align says
    float Gap = 0;
    Padding Pad;
    Side Align = Side::Center;
    float Grow = 0;      // its share of the room that is left in a row or column
    int Order = 0;       // above or below everything else on the screen; 0: as the tree says
    bool Touch = false;  // stops fingers though nothing is seen
    bool Mask = false;   // cuts off what hangs over
    float Alpha = 1;     // of all it holds
    bool Grey = false;   // all it holds
    FIELDS(Left, Right, Top, Bottom, X, Y, Fill, Size, W, H, MaxH, MaxW, Row, Column, Grid, Gap, Pad, Align, Grow,
           Order, Touch, Mask, Alpha, Grey)

    // Its size and what it holds, both as last laid out. That happens before every look at the screen, and inside the
    // call for a box that was never laid out.
    Vec GetLayoutSize();
    Vec GetContentSize();
    // Lays the whole screen out now, after changes that somebody measures at once.
    void UpdateLayout();
    // A box that others move, a tween or a new parent, stays where it was put. This gives it back to the layout, as
    // switching it off and on does.
    void ReturnToLayout() { placed = Owner().Position; }

    bool IsClosing = false;  // is still seen, but does not count any more

    // The real time at which it was last switched on.
    double GetShownTime() const { return shownAt; }

    // How far what it holds is scrolled away, to the right and down.
    Vec ScrollOffset;

    // What it shows itself, the undermost first.
    const std::vector<Visual*>& GetVisuals();

protected:
    void OnEnable() override;

private:
    struct Item {
        Box* Child;
        Vec Size;
    };
    bool IsAnchored() const;
    Vec MeasureSize(float availableWidth);
    std::vector<Item> MeasureChildren(Vec availableSize);
    Vec SumSizes(const std::vector<Item>& items) const;
    void ArrangeChildren(Vec size);
    void ArrangeLine(const std::vector<Item>& items, Vec availableSize);
    void PlaceByAnchors(Vec parentSize);
    void PlaceAt(Point corner, Vec size, Vec parentSize);

    Vec extent, content;
    Point placed;
    bool laid = false;
    double shownAt = 0;
    std::vector<Visual*> visuals;
    size_t components = 0;  // when the visuals were last looked for
    struct {
        long Pass = 0;
        float Room = 0;
        Vec Size;
    } wanted;
};
