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
    Box* box = Screens::FindTopmostBoxAt(position);
    Scroll* horizontalView = nullptr;
    for (Object* object = box ? &box->Owner() : nullptr; object; object = object->Parent()) {
        Scroll* view = object->GetComponent<Scroll>();
        if (!view || !view->IsActive() || view->GetMaxOffset() <= 0) continue;
        if (!view->Across) return view;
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
    bool isAnimating = animation.View == view && Time::NowIncludingPauses() < animation.EndTime;
    auto* pages = dynamic_cast<MagneticScroll*>(view);
    if (pages && isAnimating) return;
    float start = isAnimating ? animation.TargetOffset : view->GetOffset();
    float target = std::clamp(start + notches * PixelsPerNotch, 0.f, view->GetMaxOffset());
    animation = {view, target, Time::NowIncludingPauses() + AnimationSeconds};
    if (pages) TurnPage(*pages, notches > 0 ? 1 : -1);
    else view->ScrollTo(target, AnimationSeconds);
}
