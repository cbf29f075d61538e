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

// Returns the innermost vertical view at this position that can scroll. If there is none, returns the innermost
// horizontal view. Returns nullptr if there is no view at all.
Scroll* FindViewAt(Point position) {
    Box* touchedBox = Screens::FindTopmostBoxAt(position);
    if (!touchedBox) return nullptr;
    Scroll* horizontalView = nullptr;
    for (Object* object = &touchedBox->Owner(); object; object = object->Parent()) {
        Scroll* view = object->GetComponent<Scroll>();
        const bool canScroll = view && view->IsActive() && view->GetMaxOffset() > 0;
        if (!canScroll) continue;
        const bool isVertical = !view->Across;
        if (isVertical) return view;
        if (!horizontalView) horizontalView = view;
    }
    return horizontalView;
}

bool IsAnimating(const Scroll& view) {
    return animation.View == &view && Time::NowIncludingPauses() < animation.EndTime;
}

void ScrollBy(Scroll& view, float distance) {
    const float startOffset = IsAnimating(view) ? animation.TargetOffset : view.GetOffset();
    const float targetOffset = std::clamp(startOffset + distance, 0.f, view.GetMaxOffset());
    animation = {.View = view, .TargetOffset = targetOffset, .EndTime = Time::NowIncludingPauses() + AnimationSeconds};
    view.ScrollTo(targetOffset, AnimationSeconds);
}

// Shows the next or previous page. Does nothing while a page is turning.
void TurnPage(MagneticScroll& view, int direction) {
    if (IsAnimating(view)) return;
    animation = {.View = view, .EndTime = Time::NowIncludingPauses() + AnimationSeconds};
    const int previousPage = view.GetPageIndex();
    view.ShowPage(previousPage + direction);
    if (view.GetPageIndex() != previousPage) view.Turned();
}
}  // namespace

void MouseWheel::ScrollAt(Point position, float notches) {
    Scroll* view = FindViewAt(position);
    if (!view || notches == 0) return;
    if (auto* pagedView = dynamic_cast<MagneticScroll*>(view)) TurnPage(*pagedView, notches > 0 ? 1 : -1);
    else ScrollBy(*view, notches * PixelsPerNotch);
}
