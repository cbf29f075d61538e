#include "engine/screen/Box.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Time.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Visual.h"

COMPONENT(Box);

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
    const bool isCacheValid = cachedComponentCount == components.size();
    if (isCacheValid) return visuals;
    cachedComponentCount = components.size();
    visuals.clear();
    for (auto& component : components)
        if (auto* visual = component->As<Visual>()) visuals.push_back(visual);
    std::ranges::stable_partition(visuals, [](Visual* visual) { return !visual->IsDrawnInFront(); });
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

// Returns the highest box among this box and its parents.
Box& Box::FindRootBox() {
    Box* root = this;
    for (Object* object = Owner().Parent(); object; object = object->Parent())
        if (Box* box = object->GetComponent<Box>()) root = box;
    return *root;
}

void Box::UpdateLayout() {
    layoutPass++;
    Box& root = FindRootBox();
    if (root.GetComponent<Screen>()) {
        root.SetSizeAndArrangeChildren(Screen::Size());
    } else if (root.Owner().FindComponentInParents<Screen>()) {
        root.PlaceInParent(Screen::Size());
    } else {
        const Vec contentSize = root.MeasureSize(Unlimited);
        root.SetSizeAndArrangeChildren(contentSize);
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
    const bool hasFixedSize = IsSet(W) && IsSet(H);
    if (hasFixedSize) return Size;
    const bool isCached = measured.LayoutPass == layoutPass && measured.AvailableWidth == availableWidth;
    if (isCached) return measured.Size;

    const Vec padding = Pad.GetTotalSize();
    const Vec availableSize{GetOr(W, availableWidth) - padding.X, GetOr(H, Unlimited) - padding.Y};
    Vec content = GetCombinedSize(MeasureChildren(availableSize));
    for (Visual* visual : GetVisuals()) content = GetMax(content, visual->GetPreferredSize(availableSize.X));
    const Vec size{GetOr(W, content.X + padding.X), std::min(GetOr(H, content.Y + padding.Y), MaxH)};
    measured = {.LayoutPass = layoutPass, .AvailableWidth = availableWidth, .Size = size};
    return size;
}

// Returns the children that have no position of their own, with their sizes.
std::vector<Box::Item> Box::MeasureChildren(Vec availableSize) {
    std::vector<Item> items;
    for (auto& child : Owner().Children()) {
        Box* box = FindActiveBox(*child);
        const bool isArrangedByParent = box && !box->HasExplicitPosition();
        if (isArrangedByParent) items.push_back({box, box->MeasureSize(availableSize.X)});
    }
    if (Row || Column) ResizeGrowingItems(items, availableSize);
    return items;
}

// Distributes the free length of a row or column among the items that grow.
void Box::ResizeGrowingItems(std::vector<Item>& items, Vec availableSize) const {
    float usedLength = 0, totalGrow = 0;
    for (auto& [box, size] : items) {
        if (box->Grow > 0) totalGrow += box->Grow;
        else usedLength += Column ? size.Y : size.X;
    }
    const float availableLength = Column ? availableSize.Y : availableSize.X;
    const bool isLengthLimited = availableLength < Unlimited / 2;
    if (totalGrow == 0 || !isLengthLimited) return;

    const float freeLength = availableLength - usedLength - Gap * float(items.size() - 1);
    for (auto& [box, size] : items) {
        if (box->Grow <= 0) continue;
        const float length = std::max(0.f, freeLength * box->Grow / totalGrow);
        if (Column) size.Y = length;
        else size = {length, box->MeasureSize(length).Y};
    }
}

Vec Box::GetLargestSize(const std::vector<Item>& items) {
    Vec largest;
    for (const Item& item : items) largest = GetMax(largest, item.Size);
    return largest;
}

// Returns the number of items that take up space.
int Box::CountVisibleItems(const std::vector<Item>& items) {
    return int(std::ranges::count_if(items, TakesSpace, &Item::Size));
}

// Returns the total size of all items, including gaps.
Vec Box::GetCombinedSize(const std::vector<Item>& items) const {
    const int visibleCount = CountVisibleItems(items);
    if (visibleCount == 0) return {};
    const Vec largest = GetLargestSize(items);
    if (Grid) {
        const int columnCount = std::min(Grid, visibleCount);
        const int rowCount = (visibleCount + Grid - 1) / Grid;
        return {largest.X * columnCount + Gap * (columnCount - 1), largest.Y * rowCount + Gap * (rowCount - 1)};
    }
    Vec total;
    for (const Item& item : items) total += item.Size;
    if (Column) return {largest.X, total.Y + Gap * (visibleCount - 1)};
    if (Row) return {total.X + Gap * (visibleCount - 1), largest.Y};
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

void Box::ArrangeItems(const std::vector<Item>& items, Vec availableSize) {
    const Vec alignment = GetAlignmentFractions(Align);
    const Point start = Point{Pad.Left, Pad.Top} + (availableSize - contentSize).ScaledBy(alignment) - ScrollOffset;
    if (Grid) ArrangeGrid(items, start, alignment.X);
    else ArrangeRowOrColumn(items, start, alignment);
}

// Places the items in a row or column, or all at the same position.
void Box::ArrangeRowOrColumn(const std::vector<Item>& items, Point start, Vec alignment) {
    Point nextPosition = start;
    for (auto& [box, size] : items) {
        Point topLeft = start + (contentSize - size).ScaledBy(alignment);
        if (Column) topLeft.Y = nextPosition.Y;
        else if (Row) topLeft.X = nextPosition.X;
        box->PlaceAt(topLeft, size, layoutSize);
        if (TakesSpace(size)) nextPosition += size + Vec{Gap, Gap};
    }
}

void Box::ArrangeGrid(const std::vector<Item>& items, Point start, float alignment) {
    const Vec cellSize = GetLargestSize(items);
    int remainingCount = CountVisibleItems(items);
    int filledColumns = 0;  // number of filled cells in the current row
    Point position = start;
    for (auto& [box, size] : items) {
        box->PlaceAt(position + (cellSize - size) / 2, size, layoutSize);
        if (!TakesSpace(size)) continue;
        remainingCount--;
        filledColumns++;
        position.X += cellSize.X + Gap;
        const bool isRowComplete = filledColumns == Grid;
        if (isRowComplete) {
            const int emptyColumns = std::max(0, Grid - remainingCount);  // number of empty cells in the next row
            const float indentation = float(emptyColumns) * (cellSize.X + Gap) * alignment;
            position = {start.X + indentation, position.Y + cellSize.Y + Gap};
            filledColumns = 0;
        }
    }
}

// Places a box that has a position of its own.
void Box::PlaceInParent(Vec parentSize) {
    const float defaultDistance = Fill ? 0 : Unset;
    const float left = GetOr(Left, defaultDistance), right = GetOr(Right, defaultDistance);
    const float top = GetOr(Top, defaultDistance), bottom = GetOr(Bottom, defaultDistance);
    const float availableWidth = parentSize.X - GetOr(left, 0) - GetOr(right, 0);
    const Vec size = MeasureSize(availableWidth);
    Span horizontal = ResolveSpan(left, right, X, size.X, IsSet(W), parentSize.X);
    const Span vertical = ResolveSpan(top, bottom, Y, size.Y, IsSet(H), parentSize.Y);
    const float excessWidth = horizontal.Length - MaxW;
    if (excessWidth > 0) horizontal = {horizontal.Start + excessWidth / 2, MaxW};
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
