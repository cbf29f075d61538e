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

Vec GetAlignmentFractions(Side side) {
    static constexpr Vec leans[] = {{.5f, .5f}, {0, .5f}, {1, .5f}, {.5f, 0}, {.5f, 1}, {0, 0}, {1, 0}, {0, 1}, {1, 1}};
    return leans[int(side)];
}

bool FromText(std::string_view text, Padding& result) {
    std::vector<float> sides;
    if (!ReadValue(Value(std::string(text)), sides)) return false;
    if (sides.size() == 1) {
        result = {sides[0], sides[0], sides[0], sides[0]};
        return true;
    }
    if (sides.size() == 2) {
        result = {sides[0], sides[1], sides[0], sides[1]};
        return true;
    }
    if (sides.size() == 4) {
        result = {sides[0], sides[1], sides[2], sides[3]};
        return true;
    }
    return false;
}
std::string ToText(const Padding& value) {
    std::string text;
    for (float side : {value.Left, value.Top, value.Right, value.Bottom})
        text += (text.empty() ? "" : ",") + Value(ToShortestDouble(side)).ToText();
    return text;
}

Time::ClockReading GetClockFor(const Object& object) {
    return object.Get<Box>() ? Time::GetRealClock() : Time::GetGameClock();
}

void Box::OnEnable() {
    laid = false;
    shownAt = Time::RealNow();
    ReturnToLayout();
}

const std::vector<Visual*>& Box::GetVisuals() {
    if (auto& all = Owner().Components(); components != all.size()) {
        components = all.size();
        visuals.clear();
        for (auto& c : all)
            if (auto* v = c->As<Visual>()) visuals.push_back(v);
        std::stable_partition(visuals.begin(), visuals.end(), [](Visual* v) { return !v->IsDrawnInFront(); });
    }
    return visuals;
}

Vec Box::GetLayoutSize() {
    if (!laid) UpdateLayout();
    return extent;
}
Vec Box::GetContentSize() {
    if (!laid) UpdateLayout();
    return content;
}

void Box::UpdateLayout() {
    pass++;
    Box* top = this;
    for (Object* o = &Owner(); o; o = o->Parent())
        if (Box* above = o->Get<Box>()) top = above;
    if (top->Get<Screen>()) {
        top->ArrangeChildren(Screen::Size());
    } else if (top->Owner().FindInParents<Screen>()) {
        top->PlaceByAnchors(Screen::Size());
    } else {
        top->ArrangeChildren(top->MeasureSize(endless));
    }
}

bool Box::IsAnchored() const {
    if (Fill) return true;
    for (float length : {Left, Right, Top, Bottom, X, Y})
        if (IsSet(length)) return true;
    return false;
}

// How big it would be where there is so much room from left to right.
Vec Box::MeasureSize(float availableWidth) {
    if (IsSet(W) && IsSet(H)) return Size;
    if (wanted.Pass == pass && wanted.Room == availableWidth) return wanted.Size;
    Vec pad = Pad.GetTotalSize(), inner{Or(W, availableWidth) - pad.X, Or(H, endless) - pad.Y};
    Vec holds = SumSizes(MeasureChildren(inner));
    for (Visual* v : GetVisuals()) holds = Larger(holds, v->GetPreferredSize(inner.X));
    wanted = {pass, availableWidth, {Or(W, holds.X + pad.X), std::min(Or(H, holds.Y + pad.Y), MaxH)}};
    return wanted.Size;
}

// What stands in the row, column or grid, or in the middle, and how big each of it is.
std::vector<Box::Item> Box::MeasureChildren(Vec availableSize) {
    std::vector<Item> items;
    float used = 0, shares = 0;
    for (auto& child : Owner().Children()) {
        Box* b = child->IsSelfActive() ? child->Get<Box>() : nullptr;
        if (!b || b->IsAnchored()) continue;
        items.push_back({b, b->MeasureSize(availableSize.X)});
        if (b->Grow > 0 && (Row || Column)) shares += b->Grow;
        else used += Column ? items.back().Size.Y : items.back().Size.X;
    }
    if (shares == 0) return items;
    float left = (Column ? availableSize.Y : availableSize.X) - used - Gap * float(items.size() - 1);
    for (auto& [b, size] : items) {
        if (b->Grow <= 0) continue;
        float share = std::max(0.f, left * b->Grow / shares);
        if (Column && availableSize.Y < endless / 2) size.Y = share;
        if (!Column && availableSize.X < endless / 2) size = {share, b->MeasureSize(share).Y};
    }
    return items;
}

// How big all of it is together.
Vec Box::SumSizes(const std::vector<Item>& items) const {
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

void Box::ArrangeChildren(Vec size) {
    extent = size;
    laid = true;
    Vec room = size - Pad.GetTotalSize();
    auto items = MeasureChildren(room);
    content = SumSizes(items);
    ArrangeLine(items, room);
    for (auto& child : Owner().Children())
        if (Box* b = child->IsSelfActive() ? child->Get<Box>() : nullptr; b && b->IsAnchored()) b->PlaceByAnchors(size);
}

// Puts the items where they belong.
void Box::ArrangeLine(const std::vector<Item>& items, Vec availableSize) {
    Vec lean = GetAlignmentFractions(Align);
    Point start = Point{Pad.Left, Pad.Top} + (availableSize - content).ScaledBy(lean) - ScrollOffset;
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
            b->PlaceAt(at + (cell - size) / 2, size, extent);
            if (!counts) continue;
            left--;
            at.X += cell.X + Gap;
            if (++column % Grid != 0) continue;
            at = {start.X, at.Y + cell.Y + Gap};
            if (left < Grid) at.X += float(Grid - left) * (cell.X + Gap) * lean.X;
        } else if (Column) {
            b->PlaceAt({start.X + (content.X - size.X) * lean.X, at.Y}, size, extent);
            if (counts) at.Y += size.Y + Gap;
        } else if (Row) {
            b->PlaceAt({at.X, start.Y + (content.Y - size.Y) * lean.Y}, size, extent);
            if (counts) at.X += size.X + Gap;
        } else {
            b->PlaceAt(start + (content - size).ScaledBy(lean), size, extent);
        }
    }
}

// Takes the place that it names itself, measured from the sides of what it stands in.
void Box::PlaceByAnchors(Vec parentSize) {
    float none = Fill ? 0 : Unset;
    float left = Or(Left, none), right = Or(Right, none), top = Or(Top, none), bottom = Or(Bottom, none);
    Vec size = MeasureSize(parentSize.X - Or(left, 0) - Or(right, 0));
    Span across = Between(left, right, X, size.X, IsSet(W), parentSize.X);
    Span down = Between(top, bottom, Y, size.Y, IsSet(H), parentSize.Y);
    if (across.Length > MaxW) across = {across.Start + (across.Length - MaxW) / 2, MaxW};
    PlaceAt({across.Start, down.Start}, {across.Length, down.Length}, parentSize);
}

// `corner` is the upper left one, seen from that of what it stands in.
void Box::PlaceAt(Point corner, Vec size, Vec parentSize) {
    Vec away = corner + size / 2 - Point() - parentSize / 2;
    if (Owner().Position == placed) Owner().Position = placed = {away.X, -away.Y};
    ArrangeChildren(size);
}
