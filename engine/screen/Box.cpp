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

void InvalidateMeasuredSizes() { layoutPass++; }
// Whether a length was derived from a real size, and not from `Unlimited` minus some paddings.
bool IsLimited(float length) { return length < Unlimited / 2; }
bool IsSet(float length) { return !std::isnan(length); }
float GetOr(float length, float defaultValue) { return IsSet(length) ? length : defaultValue; }
Vec GetMax(Vec a, Vec b) { return {std::max(a.X, b.X), std::max(a.Y, b.Y)}; }
// Whether a child takes up space in a row, column or grid. Empty children get no gap and no cell.
bool TakesSpace(Vec size) { return size.X > 0 || size.Y > 0; }

// The position and length of a box along one axis.
struct Span {
    float Start, Length;
};

// The settings that place a box along one axis. Distances and offset can be unset.
struct AxisSettings {
    float StartDistance, EndDistance;  // distances from the parent's edges
    float CenterOffset;                // offset from the center of the space between these distances
    bool IsLengthFixed;                // false if a box with both distances fills the space between them

    float GetAvailableLength(float parentLength) const {
        return parentLength - GetOr(StartDistance, 0) - GetOr(EndDistance, 0);
    }
};

// Returns the position and length of a box along one axis of its parent. If only `StartDistance` or only `EndDistance`
// is set, the box keeps this distance from the edge of the parent. Otherwise, the box is centered in the available
// space and then moved by `CenterOffset`.
Span GetSpanInParent(const AxisSettings& settings, float measuredLength, float parentLength) {
    const bool hasStart = IsSet(settings.StartDistance);
    const bool hasEnd = IsSet(settings.EndDistance);
    if (hasStart && !hasEnd) return {settings.StartDistance, measuredLength};
    if (hasEnd && !hasStart) return {parentLength - settings.EndDistance - measuredLength, measuredLength};

    const float availableLength = settings.GetAvailableLength(parentLength);
    const bool fillsAvailableSpace = hasStart && hasEnd && !settings.IsLengthFixed;
    const float length = fillsAvailableSpace ? availableLength : measuredLength;
    const float centeredStart = GetOr(settings.StartDistance, 0) + (availableLength - length) / 2;
    return {centeredStart + GetOr(settings.CenterOffset, 0), length};
}

// Shortens the span at both ends if it is longer than `maxLength`.
Span LimitLength(Span span, float maxLength) {
    const float excessLength = span.Length - maxLength;
    if (excessLength > 0) return {span.Start + excessLength / 2, maxLength};
    return span;
}

void SortInDrawingOrder(std::vector<Visual*>& visuals) {
    const auto isDrawnBehind = [](const Visual* visual) { return !visual->IsDrawnInFront(); };
    std::ranges::stable_partition(visuals, isDrawnBehind);
}

// Returns the box of an enabled child that takes part in the layout, or nullptr.
Box* FindActiveBox(const Object& child) { return child.IsSelfActive() ? child.GetComponent<Box>() : nullptr; }
}  // namespace

Vec GetNormalizedAnchor(Side side) {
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

Time::ClockReading GetAnimationTime(const Object& object) {
    return object.GetComponent<Box>() ? Time::GetRealClock() : Time::GetGameClock();
}

void Box::OnEnable() {
    isLaidOut = false;
    lastEnabledTime = Time::RealTimeNow();
    ResumeAutomaticLayout();
}

const std::vector<Visual*>& Box::GetVisuals() {
    // Objects never lose components, so the cached visuals are complete if the number of components is unchanged.
    const auto& neverRemovedComponents = Owner().Components();
    const bool isCacheComplete = neverRemovedComponents.size() == cachedComponentCount;
    if (isCacheComplete) return visuals;
    cachedComponentCount = neverRemovedComponents.size();
    visuals.clear();
    for (auto& component : neverRemovedComponents)
        if (auto* visual = component->As<Visual>()) visuals.push_back(visual);
    SortInDrawingOrder(visuals);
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

// Returns the outermost box that contains this box. Returns this box itself if its parents have no boxes.
Box& Box::FindOutermostBox() {
    Box* outermost = this;
    for (Object* object = Owner().Parent(); object; object = object->Parent())
        if (Box* box = object->GetComponent<Box>()) outermost = box;
    return *outermost;
}

void Box::UpdateLayout() {
    InvalidateMeasuredSizes();
    Box& outermostBox = FindOutermostBox();
    const bool isWholeScreen = outermostBox.GetComponent<Screen>();
    const bool isOnScreen = outermostBox.Owner().FindComponentInParents<Screen>();
    if (isWholeScreen) {
        outermostBox.SetSizeAndArrangeChildren(Screen::Size());
    } else if (isOnScreen) {
        outermostBox.PlaceInParent(Screen::Size());
    } else {
        const Vec contentSize = outermostBox.MeasureSize(Unlimited);
        outermostBox.SetSizeAndArrangeChildren(contentSize);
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
    const bool hasFixedSize = IsSet(Size.X) && IsSet(Size.Y);
    if (hasFixedSize) return Size;
    const bool wasMeasuredInThisPass = measured.LayoutPass == layoutPass && measured.AvailableWidth == availableWidth;
    if (wasMeasuredInThisPass) return measured.Size;

    const Vec padding = Pad.GetTotalSize();
    const Vec innerSize = Vec{GetOr(Size.X, availableWidth), GetOr(Size.Y, Unlimited)} - padding;
    Vec content = GetCombinedSize(MeasureChildren(innerSize));
    for (Visual* visual : GetVisuals()) content = GetMax(content, visual->GetPreferredSize(innerSize.X));
    const Vec paddedContent = content + padding;
    const Vec size{GetOr(Size.X, paddedContent.X), std::min(GetOr(Size.Y, paddedContent.Y), MaxH)};
    measured = {.LayoutPass = layoutPass, .AvailableWidth = availableWidth, .Size = size};
    return size;
}

// Returns the children without an explicit position, with their sizes. This box arranges them in its row, column or
// grid, or on top of each other.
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
    const bool canItemsGrow = totalGrow > 0 && IsLimited(availableLength);
    if (!canItemsGrow) return;

    const auto willTakeSpace = [](const Item& item) { return item.Child->Grow > 0 || TakesSpace(item.Size); };
    const auto gapCount = std::ranges::count_if(items, willTakeSpace) - 1;
    const float freeLength = availableLength - usedLength - Gap * float(gapCount);
    for (auto& [box, size] : items) {
        if (box->Grow <= 0) continue;
        const float length = std::max(0.f, freeLength * box->Grow / totalGrow);
        if (Column) {
            size.Y = length;
        } else {
            const float heightAfterWrapping = box->MeasureSize(length).Y;
            size = {length, heightAfterWrapping};
        }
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
    const bool isGrid = Grid != 0;
    if (isGrid) return GetGridSize(largest, visibleCount);

    Vec total;
    for (const Item& item : items)
        if (TakesSpace(item.Size)) total += item.Size;
    const float totalGap = Gap * (visibleCount - 1);
    if (Column) return {largest.X, total.Y + totalGap};
    if (Row) return {total.X + totalGap, largest.Y};
    return largest;
}

Vec Box::GetGridSize(Vec cellSize, int itemCount) const {
    const int columnCount = std::min(Grid, itemCount);
    const int rowCount = (itemCount + Grid - 1) / Grid;
    return {cellSize.X * columnCount + Gap * (columnCount - 1), cellSize.Y * rowCount + Gap * (rowCount - 1)};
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
    const Vec alignment = GetNormalizedAnchor(Align);
    const Point start = Point{Pad.Left, Pad.Top} + (availableSize - contentSize).ScaledBy(alignment) - ScrollOffset;
    if (Grid) ArrangeGrid(items, start, alignment.X);
    else if (Column) ArrangeColumn(items, start, alignment.X);
    else if (Row) ArrangeRow(items, start, alignment.Y);
    else ArrangeStack(items, start, alignment);
}

void Box::ArrangeColumn(const std::vector<Item>& items, Point contentTopLeft, float horizontalAlignment) {
    float top = contentTopLeft.Y;
    for (auto& [box, size] : items) {
        const float left = contentTopLeft.X + (contentSize.X - size.X) * horizontalAlignment;
        box->PlaceAt({left, top}, size, layoutSize);
        if (TakesSpace(size)) top += size.Y + Gap;
    }
}

void Box::ArrangeRow(const std::vector<Item>& items, Point contentTopLeft, float verticalAlignment) {
    float left = contentTopLeft.X;
    for (auto& [box, size] : items) {
        const float top = contentTopLeft.Y + (contentSize.Y - size.Y) * verticalAlignment;
        box->PlaceAt({left, top}, size, layoutSize);
        if (TakesSpace(size)) left += size.X + Gap;
    }
}

// Places the items on top of each other.
void Box::ArrangeStack(const std::vector<Item>& items, Point contentTopLeft, Vec alignment) {
    for (auto& [box, size] : items) {
        const Point topLeft = contentTopLeft + (contentSize - size).ScaledBy(alignment);
        box->PlaceAt(topLeft, size, layoutSize);
    }
}

void Box::ArrangeGrid(const std::vector<Item>& items, Point contentTopLeft, float lastRowAlignment) {
    const int maxItemsPerRow = Grid;
    const Vec cellSize = GetLargestSize(items);
    int remainingCount = CountVisibleItems(items);
    const int longestRow = std::min(remainingCount, maxItemsPerRow);
    const auto getLeftOfNextRow = [&] {
        const int missingItems = std::max(0, longestRow - remainingCount);
        return contentTopLeft.X + float(missingItems) * (cellSize.X + Gap) * lastRowAlignment;
    };

    Point cellPosition{getLeftOfNextRow(), contentTopLeft.Y};
    int itemsInRow = 0;
    for (auto& [box, size] : items) {
        const Vec centering = (cellSize - size) / 2;
        box->PlaceAt(cellPosition + centering, size, layoutSize);
        if (!TakesSpace(size)) continue;
        remainingCount--;
        itemsInRow++;
        cellPosition.X += cellSize.X + Gap;
        const bool isRowComplete = itemsInRow == maxItemsPerRow;
        if (isRowComplete) {
            cellPosition = {getLeftOfNextRow(), cellPosition.Y + cellSize.Y + Gap};
            itemsInRow = 0;
        }
    }
}

// Places a box whose position is set by its distances from the parent's edges or by its offset from the parent's
// center.
void Box::PlaceInParent(Vec parentSize) {
    const float distanceIfUnset = Fill ? 0 : Unset;
    const AxisSettings horizontal{.StartDistance = GetOr(Left, distanceIfUnset),
                                  .EndDistance = GetOr(Right, distanceIfUnset),
                                  .CenterOffset = X,
                                  .IsLengthFixed = IsSet(Size.X)};
    const AxisSettings vertical{.StartDistance = GetOr(Top, distanceIfUnset),
                                .EndDistance = GetOr(Bottom, distanceIfUnset),
                                .CenterOffset = Y,
                                .IsLengthFixed = IsSet(Size.Y)};
    const float availableWidth = horizontal.GetAvailableLength(parentSize.X);
    const Vec sizeWithinMaxHeight = MeasureSize(availableWidth);
    const Span horizontalSpan = LimitLength(GetSpanInParent(horizontal, sizeWithinMaxHeight.X, parentSize.X), MaxW);
    const Span verticalSpan = GetSpanInParent(vertical, sizeWithinMaxHeight.Y, parentSize.Y);
    PlaceAt({horizontalSpan.Start, verticalSpan.Start}, {horizontalSpan.Length, verticalSpan.Length}, parentSize);
}

// Sets the size and position of the box. `topLeft` is the upper left corner of the box, relative to the upper left
// corner of the parent.
void Box::PlaceAt(Point topLeft, Vec size, Vec parentSize) {
    Vec centerOffset = topLeft + size / 2 - Point() - parentSize / 2;
    bool wasMovedByOthers = Owner().Position != layoutPosition;
    if (!wasMovedByOthers) Owner().Position = layoutPosition = {centerOffset.X, -centerOffset.Y};
    SetSizeAndArrangeChildren(size);
}
