#include "engine/screen/Box.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Time.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Visual.h"

COMPONENT(Box)

namespace {
constexpr float Unlimited = 1e6f;
long layoutPass = 0;  // number of the current layout pass; measured sizes are cached until the next one

bool IsSet(float length) { return !std::isnan(length); }
float GetOr(float length, float defaultValue) { return IsSet(length) ? length : defaultValue; }
Vec GetMax(Vec a, Vec b) { return {std::max(a.X, b.X), std::max(a.Y, b.Y)}; }
// Whether a child takes up space in a row, column or grid. Empty children get no gap and no cell.
bool TakesSpace(Vec size) { return size.X > 0 || size.Y > 0; }

// The position and length of a box along one axis.
struct Span {
    float Start, Length;
};
// Returns the span of a box inside its parent. `near` and `far` are the distances from the parent's edges.
Span ResolveSpan(float near, float far, float offset, float contentLength, bool isFixed, float parentLength) {
    if (IsSet(near) && IsSet(far)) {
        float length = isFixed ? contentLength : parentLength - near - far;
        return {near + (parentLength - near - far - length) / 2 + GetOr(offset, 0), length};
    }
    if (IsSet(near)) return {near, contentLength};
    if (IsSet(far)) return {parentLength - far - contentLength, contentLength};
    return {(parentLength - contentLength) / 2 + GetOr(offset, 0), contentLength};
}

// Returns the box of an enabled child that takes part in the layout, or nullptr.
Box* FindActiveBox(const Object& child) { return child.IsSelfActive() ? child.GetComponent<Box>() : nullptr; }
}  // namespace

Vec GetAlignmentFractions(Side side) {
    static constexpr Vec fractions[] = {{.5f, .5f}, {0, .5f}, {1, .5f}, {.5f, 0}, {.5f, 1},
                                        {0, 0},     {1, 0},   {0, 1},   {1, 1}};
    return fractions[int(side)];
}

bool FromText(std::string_view text, Padding& result) {
    std::vector<float> sides;
    if (!ReadValue(Value(std::string(text)), sides)) return false;
    if (sides.size() == 1) result = {sides[0], sides[0], sides[0], sides[0]};
    else if (sides.size() == 2) result = {sides[0], sides[1], sides[0], sides[1]};
    else if (sides.size() == 4) result = {sides[0], sides[1], sides[2], sides[3]};
    else return false;
    return true;
}
std::string ToText(const Padding& value) {
    std::string text;
    for (float side : {value.Left, value.Top, value.Right, value.Bottom})
        text += (text.empty() ? "" : ",") + Value(RoundToShortestDecimal(side)).ToText();
    return text;
}

Time::ClockReading GetAnimationClock(const Object& object) {
    return object.GetComponent<Box>() ? Time::GetRealClock() : Time::GetGameClock();
}

void Box::OnEnable() {
    isLaidOut = false;
    shownTime = Time::NowIncludingPauses();
    ResumeAutomaticLayout();
}

const std::vector<Visual*>& Box::GetVisuals() {
    auto& components = Owner().Components();
    if (cachedComponentCount == components.size()) return visuals;
    cachedComponentCount = components.size();
    visuals.clear();
    for (auto& component : components)
        if (auto* visual = component->As<Visual>()) visuals.push_back(visual);
    std::stable_partition(visuals.begin(), visuals.end(), [](Visual* visual) { return !visual->IsDrawnInFront(); });
    return visuals;
}

Vec Box::GetLayoutSize() {
    if (!isLaidOut) UpdateLayout();
    return layoutSize;
}
Vec Box::GetContentSize() {
    if (!isLaidOut) UpdateLayout();
    return contentSize;
}

void Box::UpdateLayout() {
    layoutPass++;
    Box* root = this;
    for (Object* object = &Owner(); object; object = object->Parent())
        if (Box* box = object->GetComponent<Box>()) root = box;
    if (root->GetComponent<Screen>()) {
        root->SetSizeAndArrangeChildren(Screen::Size());
    } else if (root->Owner().FindComponentInParents<Screen>()) {
        root->PlaceInParent(Screen::Size());
    } else {
        root->SetSizeAndArrangeChildren(root->MeasureSize(Unlimited));
    }
}

bool Box::HasExplicitPosition() const {
    if (Fill) return true;
    for (float length : {Left, Right, Top, Bottom, X, Y})
        if (IsSet(length)) return true;
    return false;
}

// Returns the size that the box needs if the available width in its parent is `availableWidth`.
Vec Box::MeasureSize(float availableWidth) {
    if (IsSet(W) && IsSet(H)) return Size;
    if (measured.LayoutPass == layoutPass && measured.AvailableWidth == availableWidth) return measured.Size;
    Vec padding = Pad.GetTotalSize();
    Vec availableSize{GetOr(W, availableWidth) - padding.X, GetOr(H, Unlimited) - padding.Y};
    Vec content = GetCombinedSize(MeasureChildren(availableSize));
    for (Visual* visual : GetVisuals()) content = GetMax(content, visual->GetPreferredSize(availableSize.X));
    Vec size{GetOr(W, content.X + padding.X), std::min(GetOr(H, content.Y + padding.Y), MaxH)};
    measured = {layoutPass, availableWidth, size};
    return size;
}

// Returns the children that have no position of their own, with their sizes.
std::vector<Box::Item> Box::MeasureChildren(Vec availableSize) {
    std::vector<Item> items;
    float usedLength = 0, totalGrow = 0;
    for (auto& child : Owner().Children()) {
        Box* box = FindActiveBox(*child);
        if (!box || box->HasExplicitPosition()) continue;
        items.push_back({box, box->MeasureSize(availableSize.X)});
        if (box->Grow > 0 && (Row || Column)) totalGrow += box->Grow;
        else usedLength += Column ? items.back().Size.Y : items.back().Size.X;
    }
    if (totalGrow == 0) return items;
    float availableLength = Column ? availableSize.Y : availableSize.X;
    float freeLength = availableLength - usedLength - Gap * float(items.size() - 1);
    bool isLimited = availableLength < Unlimited / 2;
    for (auto& [box, size] : items) {
        if (box->Grow <= 0 || !isLimited) continue;
        float length = std::max(0.f, freeLength * box->Grow / totalGrow);
        if (Column) size.Y = length;
        else size = {length, box->MeasureSize(length).Y};
    }
    return items;
}

// Returns the total size of all items, including gaps.
Vec Box::GetCombinedSize(const std::vector<Item>& items) const {
    Vec sum, largest;
    int count = 0;  // number of items that are not empty
    for (auto& item : items) {
        sum += item.Size;
        largest = GetMax(largest, item.Size);
        count += TakesSpace(item.Size);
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

void Box::SetSizeAndArrangeChildren(Vec size) {
    layoutSize = size;
    isLaidOut = true;
    Vec availableSize = size - Pad.GetTotalSize();
    auto items = MeasureChildren(availableSize);
    contentSize = GetCombinedSize(items);
    ArrangeItems(items, availableSize);
    for (auto& child : Owner().Children()) {
        Box* box = FindActiveBox(*child);
        if (box && box->HasExplicitPosition()) box->PlaceInParent(size);
    }
}

// Places the items in a row, column or grid, or all at the same position.
void Box::ArrangeItems(const std::vector<Item>& items, Vec availableSize) {
    Vec alignment = GetAlignmentFractions(Align);
    Point start = Point{Pad.Left, Pad.Top} + (availableSize - contentSize).ScaledBy(alignment) - ScrollOffset;
    if (Grid) return ArrangeGrid(items, start, alignment.X);
    Point position = start;
    for (auto& [box, size] : items) {
        bool takesSpace = TakesSpace(size);
        if (Column) {
            box->PlaceAt({start.X + (contentSize.X - size.X) * alignment.X, position.Y}, size, layoutSize);
            if (takesSpace) position.Y += size.Y + Gap;
        } else if (Row) {
            box->PlaceAt({position.X, start.Y + (contentSize.Y - size.Y) * alignment.Y}, size, layoutSize);
            if (takesSpace) position.X += size.X + Gap;
        } else {
            box->PlaceAt(start + (contentSize - size).ScaledBy(alignment), size, layoutSize);
        }
    }
}

void Box::ArrangeGrid(const std::vector<Item>& items, Point start, float alignment) {
    Vec cellSize;
    int remainingCount = 0;  // items that are not empty and have no position yet
    for (auto& item : items) {
        cellSize = GetMax(cellSize, item.Size);
        remainingCount += TakesSpace(item.Size);
    }
    Point position = start;
    int placedCount = 0;
    for (auto& [box, size] : items) {
        box->PlaceAt(position + (cellSize - size) / 2, size, layoutSize);
        if (!TakesSpace(size)) continue;
        remainingCount--;
        placedCount++;
        position.X += cellSize.X + Gap;
        bool isRowComplete = placedCount % Grid == 0;
        if (!isRowComplete) continue;
        position = {start.X, position.Y + cellSize.Y + Gap};
        bool isNextRowIncomplete = remainingCount < Grid;
        if (isNextRowIncomplete) position.X += float(Grid - remainingCount) * (cellSize.X + Gap) * alignment;
    }
}

// Places a box that has a position of its own.
void Box::PlaceInParent(Vec parentSize) {
    float defaultDistance = Fill ? 0 : Unset;
    float left = GetOr(Left, defaultDistance), right = GetOr(Right, defaultDistance);
    float top = GetOr(Top, defaultDistance), bottom = GetOr(Bottom, defaultDistance);
    Vec size = MeasureSize(parentSize.X - GetOr(left, 0) - GetOr(right, 0));
    Span horizontal = ResolveSpan(left, right, X, size.X, IsSet(W), parentSize.X);
    Span vertical = ResolveSpan(top, bottom, Y, size.Y, IsSet(H), parentSize.Y);
    if (horizontal.Length > MaxW) horizontal = {horizontal.Start + (horizontal.Length - MaxW) / 2, MaxW};
    PlaceAt({horizontal.Start, vertical.Start}, {horizontal.Length, vertical.Length}, parentSize);
}

// Sets the size and position of the box. `corner` is its upper left corner, relative to the upper left corner of the
// parent.
void Box::PlaceAt(Point topLeft, Vec size, Vec parentSize) {
    Vec centerOffset = topLeft + size / 2 - Point() - parentSize / 2;
    bool wasMovedByOthers = Owner().Position != layoutPosition;
    if (!wasMovedByOthers) Owner().Position = layoutPosition = {centerOffset.X, -centerOffset.Y};
    SetSizeAndArrangeChildren(size);
}
