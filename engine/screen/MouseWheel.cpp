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

void TurnPage(MagneticScroll& pages, int direction) {
    int previousPage = pages.GetPageIndex();
    pages.ShowPage(previousPage + direction);
    if (pages.GetPageIndex() != previousPage) pages.Turned();
}
}  // namespace

void MouseWheel::ScrollAt(Point position, float notches) {
    Scroll* view = FindViewAt(position);
    if (!view || notches == 0) return;
    const bool isAnimating = animation.View == view && Time::NowIncludingPauses() < animation.EndTime;
    auto* pages = dynamic_cast<MagneticScroll*>(view);
    const bool isPageTurning = pages && isAnimating;
    if (isPageTurning) return;

    const float startOffset = isAnimating ? animation.TargetOffset : view->GetOffset();
    const float targetOffset = std::clamp(startOffset + notches * PixelsPerNotch, 0.f, view->GetMaxOffset());
    animation = {.View = view, .TargetOffset = targetOffset, .EndTime = Time::NowIncludingPauses() + AnimationSeconds};
    if (pages) TurnPage(*pages, notches > 0 ? 1 : -1);
    else view->ScrollTo(targetOffset, AnimationSeconds);
}
