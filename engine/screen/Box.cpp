#include "engine/screen/Box.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Time.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Visual.h"

COMPONENT(Box)

namespace {
constexpr float endless = 1e6f;
long pass = 0;  // of the layout; what a box wants is worked out once in each

bool IsSet(float length) { return !std::isnan(length); }
float Or(float length, float otherwise) { return IsSet(length) ? length : otherwise; }
Vec Larger(Vec a, Vec b) { return {std::max(a.X, b.X), std::max(a.Y, b.Y)}; }
// What has no size gets no gap and no field of a grid either.
bool TakesRoom(Vec size) { return size.X > 0 || size.Y > 0; }

// Where something stands between two sides, and how long it is.
struct Span {
    float Start, Length;
};
Span Between(float near, float far, float offset, float wanted, bool isFixed, float room) {
    if (IsSet(near) && IsSet(far)) {
        float length = isFixed ? wanted : room - near - far;
        return {near + (room - near - far - length) / 2 + Or(offset, 0), length};
    }
    if (IsSet(near)) return {near, wanted};
    if (IsSet(far)) return {room - far - wanted, wanted};
    return {(room - wanted) / 2 + Or(offset, 0), wanted};
}
}  // namespace

Vec LeanOf(Side side) {
    static constexpr Vec leans[] = {{.5f, .5f}, {0, .5f}, {1, .5f}, {.5f, 0}, {.5f, 1}, {0, 0}, {1, 0}, {0, 1}, {1, 1}};
    return leans[int(side)];
}

bool FromText(std::string_view text, Padding& to) {
    std::vector<float> sides;
    if (!ReadValue(Value(std::string(text)), sides)) return false;
    if (sides.size() == 1) {
        to = {sides[0], sides[0], sides[0], sides[0]};
        return true;
    }
    if (sides.size() == 2) {
        to = {sides[0], sides[1], sides[0], sides[1]};
        return true;
    }
    if (sides.size() == 4) {
        to = {sides[0], sides[1], sides[2], sides[3]};
        return true;
    }
    return false;
}
std::string ToText(const Padding& p) {
    std::string text;
    for (float side : {p.Left, p.Top, p.Right, p.Bottom})
        text += (text.empty() ? "" : ",") + Value(ShortestDouble(side)).ToText();
    return text;
}

Time::Pace PaceOf(const Object& o) { return o.Get<Box>() ? Time::RealPace() : Time::GamePace(); }

void Box::OnEnable() {
    laid = false;
    shownAt = Time::Real();
    Settle();
}

const std::vector<Visual*>& Box::Visuals() {
    if (auto& all = Owner().Components(); components != all.size()) {
        components = all.size();
        visuals.clear();
        for (auto& c : all)
            if (auto* v = c->As<Visual>()) visuals.push_back(v);
        std::stable_partition(visuals.begin(), visuals.end(), [](Visual* v) { return !v->IsInFront(); });
    }
    return visuals;
}

Vec Box::Extent() {
    if (!laid) Refresh();
    return extent;
}
Vec Box::Content() {
    if (!laid) Refresh();
    return content;
}

void Box::Refresh() {
    pass++;
    Box* top = this;
    for (Object* o = &Owner(); o; o = o->Parent())
        if (Box* above = o->Get<Box>()) top = above;
    if (top->Get<Screen>()) {
        top->Arrange(Screen::Size());
    } else if (top->Owner().GetAbove<Screen>()) {
        top->Anchor(Screen::Size());
    } else {
        top->Arrange(top->Wanted(endless));
    }
}

bool Box::IsAnchored() const {
    if (Fill) return true;
    for (float length : {Left, Right, Top, Bottom, X, Y})
        if (IsSet(length)) return true;
    return false;
}

// How big it would be where there is so much room from left to right.
Vec Box::Wanted(float room) {
    if (IsSet(W) && IsSet(H)) return Size;
    if (wanted.Pass == pass && wanted.Room == room) return wanted.Size;
    Vec pad = Pad.Size(), inner{Or(W, room) - pad.X, Or(H, endless) - pad.Y};
    Vec holds = Sum(Items(inner));
    for (Visual* v : Visuals()) holds = Larger(holds, v->Wants(inner.X));
    wanted = {pass, room, {Or(W, holds.X + pad.X), std::min(Or(H, holds.Y + pad.Y), MaxH)}};
    return wanted.Size;
}

// What stands in the row, column or grid, or in the middle, and how big each of it is.
std::vector<Box::Item> Box::Items(Vec room) {
    std::vector<Item> items;
    float used = 0, shares = 0;
    for (auto& child : Owner().Children()) {
        Box* b = child->IsOn() ? child->Get<Box>() : nullptr;
        if (!b || b->IsAnchored()) continue;
        items.push_back({b, b->Wanted(room.X)});
        if (b->Grow > 0 && (Row || Column)) shares += b->Grow;
        else used += Column ? items.back().Size.Y : items.back().Size.X;
    }
    if (shares == 0) return items;
    float left = (Column ? room.Y : room.X) - used - Gap * float(items.size() - 1);
    for (auto& [b, size] : items) {
        if (b->Grow <= 0) continue;
        float share = std::max(0.f, left * b->Grow / shares);
        if (Column && room.Y < endless / 2) size.Y = share;
        if (!Column && room.X < endless / 2) size = {share, b->Wanted(share).Y};
    }
    return items;
}

// How big all of it is together.
Vec Box::Sum(const std::vector<Item>& items) const {
    Vec sum, largest;
    int count = 0;  // of those that take room
    for (auto& item : items) {
        sum += item.Size;
        largest = Larger(largest, item.Size);
        count += TakesRoom(item.Size);
    }
    if (!count) return {};
    if (Grid) {
        int columns = std::min(Grid, count), rows = (count + Grid - 1) / Grid;
        return {largest.X * columns + Gap * (columns - 1), largest.Y * rows + Gap * (rows - 1)};
    }
    if (Column) return {largest.X, sum.Y + Gap * (count - 1)};
    if (Row) return {sum.X + Gap * (count - 1), largest.Y};
    return largest;
}

void Box::Arrange(Vec size) {
    extent = size;
    laid = true;
    Vec room = size - Pad.Size();
    auto items = Items(room);
    content = Sum(items);
    Line(items, room);
    for (auto& child : Owner().Children())
        if (Box* b = child->IsOn() ? child->Get<Box>() : nullptr; b && b->IsAnchored()) b->Anchor(size);
}

// Puts the items where they belong.
void Box::Line(const std::vector<Item>& items, Vec room) {
    Vec lean = LeanOf(Align);
    Point start = Point{Pad.Left, Pad.Top} + (room - content).Times(lean) - Shift;
    Vec cell;
    int left = 0, column = 0;  // of those that take room
    for (auto& item : items) {
        cell = Larger(cell, item.Size);
        left += TakesRoom(item.Size);
    }
    Point at = start;
    for (auto& [b, size] : items) {
        bool counts = TakesRoom(size);
        if (Grid) {
            b->Put(at + (cell - size) / 2, size, extent);
            if (!counts) continue;
            left--;
            at.X += cell.X + Gap;
            if (++column % Grid != 0) continue;
            at = {start.X, at.Y + cell.Y + Gap};
            if (left < Grid) at.X += float(Grid - left) * (cell.X + Gap) * lean.X;
        } else if (Column) {
            b->Put({start.X + (content.X - size.X) * lean.X, at.Y}, size, extent);
            if (counts) at.Y += size.Y + Gap;
        } else if (Row) {
            b->Put({at.X, start.Y + (content.Y - size.Y) * lean.Y}, size, extent);
            if (counts) at.X += size.X + Gap;
        } else {
            b->Put(start + (content - size).Times(lean), size, extent);
        }
    }
}

// Takes the place that it names itself, measured from the sides of what it stands in.
void Box::Anchor(Vec within) {
    float none = Fill ? 0 : Unset;
    float left = Or(Left, none), right = Or(Right, none), top = Or(Top, none), bottom = Or(Bottom, none);
    Vec size = Wanted(within.X - Or(left, 0) - Or(right, 0));
    Span across = Between(left, right, X, size.X, IsSet(W), within.X);
    Span down = Between(top, bottom, Y, size.Y, IsSet(H), within.Y);
    if (across.Length > MaxW) across = {across.Start + (across.Length - MaxW) / 2, MaxW};
    Put({across.Start, down.Start}, {across.Length, down.Length}, within);
}

// `corner` is the upper left one, seen from that of what it stands in.
void Box::Put(Point corner, Vec size, Vec within) {
    Vec away = corner + size / 2 - Point() - within / 2;
    if (Owner().Position == placed) Owner().Position = placed = {away.X, -away.Y};
    Arrange(size);
}
