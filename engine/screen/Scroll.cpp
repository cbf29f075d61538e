#include "engine/screen/Scroll.h"

#include "engine/base/Time.h"

COMPONENT(Scroll)
COMPONENT(MagneticScroll, Scroll)

namespace {
constexpr float DragThreshold = 24;    // distance in pixels that a finger moves before the view scrolls
constexpr float RestTolerance = .01f;  // distance in pixels from the limits at which a view rests
constexpr float StopSpeed = 10;        // speed in pixels per second below which a view stops
constexpr float CatchSpeed = 100;      // speed above which a touch only stops the view, without pressing a button in it
constexpr float SwipeSpeed = 300;      // speed above which a drag turns the page
}  // namespace

void Scroll::OnWake() {
    GetView().Mask = true;
    GetView().Align = Across ? Side::Left : Side::Top;
}

Scroll::OffsetRange Scroll::GetOffsetRange() {
    Vec viewSize = GetView().GetLayoutSize() - GetView().Pad.GetTotalSize();
    return {0, std::max(0.f, ProjectOntoScrollAxis(GetView().GetContentSize() - viewSize))};
}

void Scroll::SetOffset(float newOffset) {
    offset = newOffset;
    GetView().ScrollOffset = Across ? Vec{offset, 0} : Vec{0, offset};
    GetView().UpdateLayout();
}

void Scroll::ScrollTo(float target, float duration) {
    GetView().UpdateLayout();  // the caller may have just added content
    auto [min, max] = GetOffsetRange();
    target = std::clamp(target, min, max);
    animation.Stop();
    speed = 0;
    isDragged = false;  // a finger that still touches the view has to start a new drag
    if (duration <= 0) return SetOffset(target);
    animation = Animate(Owner(), {.Seconds = duration, .Curve = Ease::OutCubic, .RealTime = true},
                        [this, start = offset, target](float t) { SetOffset(Lerp(start, target, t)); });
}

float Scroll::GetOffsetToCenter(const Object& child) {
    Vec position;
    for (const Object* object = &child; object && object != &Owner(); object = object->Parent())
        position += {object->Position.X, -object->Position.Y};
    return ProjectOntoScrollAxis(position) + offset;
}

void Scroll::ScrollIntoView(const Object& child, float duration) {
    GetView().UpdateLayout();
    Box* box = child.GetComponent<Box>();
    float viewLength = ProjectOntoScrollAxis(GetView().GetLayoutSize());
    float childLength = box ? ProjectOntoScrollAxis(box->GetLayoutSize()) : 0;
    float centeredOffset = GetOffsetToCenter(child);
    // The maximum distance of the child from the center of the view.
    float maxDistance = std::max(0.f, (viewLength - childLength) / 2);
    ScrollTo(std::clamp(offset, centeredOffset - maxDistance, centeredOffset + maxDistance), duration);
}

void Scroll::ScrollChildToStart(const Object& child, float margin, float duration) {
    GetView().UpdateLayout();
    float viewLength = ProjectOntoScrollAxis(GetView().GetLayoutSize());
    float childLength = ProjectOntoScrollAxis(child.GetComponent<Box>()->GetLayoutSize());
    ScrollTo(GetOffsetToCenter(child) + (viewLength - childLength) / 2 - margin, duration);
}

void Scroll::OnFingerDown(const Finger& finger) {
    animation.Stop();
    speed = 0;
    isDragged = true;
    dragStartOffset = previousOffset = offset;
    dragStart = finger.Position;
}

void Scroll::OnFingerMove(const Finger& finger) {
    if (!animation.IsDone()) return;
    if (!isDragged) return OnFingerDown(finger);
    constexpr float overscrollResistance = 3;  // beyond the limits, the content moves more slowly than the finger
    auto [min, max] = GetOffsetRange();
    float target = dragStartOffset - ProjectOntoScrollAxis(finger.Position - dragStart);
    float limitedTarget = std::clamp(target, min, max);
    SetOffset(limitedTarget + (target - limitedTarget) / overscrollResistance);
}

void Scroll::OnFingerUp(const Finger&, bool) {
    bool wasDragged = std::exchange(isDragged, false);  // false if ScrollTo() was called during the touch
    if (!wasDragged) return;
    constexpr float slowFrame = .1f;  // seconds; on a slow device, a whole swipe can happen between two steps
    float lastSpeed = (offset - previousOffset) / slowFrame;
    if (std::fabs(lastSpeed) > std::fabs(speed)) speed = lastSpeed;
    SnapAfterDrag();
}

// Whether to take over a finger from a child. True if the finger moves along the scroll axis, or has touched a view
// that is still moving.
bool Scroll::ShouldTakeOverFinger(const Finger& finger) {
    Vec movement = finger.GetMovement();
    float along = std::fabs(ProjectOntoScrollAxis(movement)), across = std::fabs(Across ? movement.Y : movement.X);
    return std::fabs(speed) > CatchSpeed || (along > DragThreshold && along > across);
}

void Scroll::Update() {
    if (isDragged) {
        constexpr float smoothing = .4f;
        speed = Lerp(speed, (offset - previousOffset) / Time::Step, smoothing);
        previousOffset = offset;
        return;
    }
    if (!animation.IsDone()) return;
    if (std::fabs(speed) < StopSpeed) speed = 0;
    auto [min, max] = GetOffsetRange();
    float limitedOffset = std::clamp(offset, min, max);
    if (speed == 0 && std::fabs(offset - limitedOffset) < RestTolerance) return;
    // Slow down, and return to the limits if the view has moved beyond them.
    constexpr float friction = .95f, overscrollFriction = .6f, returnFactor = .2f;
    bool isInside = offset == limitedOffset;
    speed *= isInside ? friction : overscrollFriction;
    float target = offset + speed * Time::Step;
    SetOffset(isInside ? target : Lerp(target, limitedOffset, returnFactor));
}

void MagneticScroll::OnWake() {
    Across = true;
    Scroll::OnWake();
    GetView().Align = Side::Center;  // keeps the current page in the center when the view gets wider
}

Object* MagneticScroll::GetPageContainer() const {
    for (auto& child : Owner().Children())
        if (Box* box = child->GetComponent<Box>(); box && box->Row) return child.get();
    return &Owner();
}

int MagneticScroll::GetPageCount() { return int(GetPageContainer()->Children().size()); }

Scroll::OffsetRange MagneticScroll::GetOffsetRange() {
    auto& pages = GetPageContainer()->Children();
    if (pages.empty()) return {0, 0};
    return {GetOffsetToCenter(*pages.front()), GetOffsetToCenter(*pages.back())};
}

void MagneticScroll::Update() {
    int previousPageCount = std::exchange(pageCount, GetPageCount());
    if (pageCount != previousPageCount) ShowPage(page, 0);
    Scroll::Update();
    if (Fades) UpdatePageOpacity();
}

void MagneticScroll::UpdatePageOpacity() {
    // Distances from the center at which the fading starts and ends, as fractions of the distance between two pages.
    constexpr float fadeStart = .5f, fadeEnd = .95f;
    auto& pages = GetPageContainer()->Children();
    if (pages.size() < 2) return;
    float pageDistance = GetOffsetToCenter(*pages[1]) - GetOffsetToCenter(*pages[0]);
    for (auto& page : pages) {
        float distance = std::fabs(GetOffsetToCenter(*page) - GetOffset()) / pageDistance;
        page->GetComponent<Box>()->Alpha = std::clamp((fadeEnd - distance) / (fadeEnd - fadeStart), 0.f, 1.f);
    }
}

void MagneticScroll::ShowPage(int pageIndex, float duration) {
    GetView().UpdateLayout();
    auto& pages = GetPageContainer()->Children();
    if (pages.empty()) return;
    page = std::clamp(pageIndex, 0, int(pages.size()) - 1);
    ScrollTo(GetOffsetToCenter(*pages[page]), duration);
}

// Shows the nearest page. A fast swipe turns the page even if it was short.
void MagneticScroll::SnapAfterDrag() {
    int nearest = page, previousPage = page;
    auto& pages = GetPageContainer()->Children();
    auto getDistance = [&](int index) { return std::fabs(GetOffsetToCenter(*pages[index]) - GetOffset()); };
    for (int i = 0; i < int(pages.size()); i++)
        if (getDistance(i) < getDistance(nearest)) nearest = i;
    if (nearest == page && std::fabs(speed) > SwipeSpeed) nearest += speed > 0 ? 1 : -1;
    ShowPage(nearest);
    if (page != previousPage) Turned();
}
