#include "engine/screen/MouseWheel.h"

#include "engine/base/Time.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Scroll.h"

namespace {
constexpr float PixelsPerNotch = 180;
constexpr float AnimationSeconds = .15f;

// The current scroll animation. Further wheel notches continue from its target.
struct {
    Ref<Scroll> View;
    float TargetOffset = 0;
    double EndTime = 0;
} animation;

enum class ScrollAxis { Horizontal, Vertical };

bool CanScroll(Scroll& view, ScrollAxis axis) {
    const ScrollAxis viewAxis = view.Across ? ScrollAxis::Horizontal : ScrollAxis::Vertical;
    return viewAxis == axis && view.IsActive() && view.GetMaxOffset() > 0;
}

// Searches the object and its parents. Returns nullptr if none of them can scroll along this axis.
Scroll* FindInnermostScrollView(Object& touchedObject, ScrollAxis axis) {
    for (Object* object = &touchedObject; object; object = object->Parent()) {
        Scroll* view = object->GetComponent<Scroll>();
        if (view && CanScroll(*view, axis)) return view;
    }
    return nullptr;
}

// Returns the view that the mouse wheel scrolls at this position, or nullptr. Prefers vertical views, even if a
// horizontal view is closer to the touched object.
Scroll* FindScrollViewAt(Point position) {
    Box* touchedBox = Screens::FindTopmostBoxAt(position);
    if (!touchedBox) return nullptr;
    Scroll* verticalView = FindInnermostScrollView(touchedBox->Owner(), ScrollAxis::Vertical);
    return verticalView ? verticalView : FindInnermostScrollView(touchedBox->Owner(), ScrollAxis::Horizontal);
}

bool IsAnimating(const Scroll& view) { return animation.View == &view && Time::RealTimeNow() < animation.EndTime; }

void ScrollBy(Scroll& view, float distance) {
    const float startOffset = IsAnimating(view) ? animation.TargetOffset : view.GetOffset();
    const float targetOffset = std::clamp(startOffset + distance, 0.f, view.GetMaxOffset());
    animation = {.View = view, .TargetOffset = targetOffset, .EndTime = Time::RealTimeNow() + AnimationSeconds};
    view.ScrollTo(targetOffset, AnimationSeconds);
}

// Shows the next or previous page. Does nothing while a page is turning.
void TurnPage(MagneticScroll& view, int direction) {
    if (IsAnimating(view)) return;
    animation = {.View = view, .EndTime = Time::RealTimeNow() + AnimationSeconds};
    const int previousPage = view.GetPageIndex();
    view.ShowPage(previousPage + direction);
    if (view.GetPageIndex() != previousPage) view.Turned();
}
}  // namespace

void MouseWheel::ScrollAt(Point position, float notches) {
    Scroll* view = FindScrollViewAt(position);
    if (!view || notches == 0) return;
    if (auto* pagedView = dynamic_cast<MagneticScroll*>(view)) TurnPage(*pagedView, notches > 0 ? 1 : -1);
    else ScrollBy(*view, notches * PixelsPerNotch);
}
