#include "engine/screen/MouseWheel.h"

#include "engine/base/Time.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Scroll.h"

namespace {
constexpr float PixelsANotch = 180;
constexpr float GlideSeconds = .15f;

// Where the last notches are still taking a view: the next ones go on from there.
struct {
    Ref<Scroll> View;
    float To = 0;
    double Until = 0;
} glide;

// The nearest view that moves up and down and has somewhere to go; else the nearest that moves at all.
Scroll* ViewAt(Point at) {
    Box* box = Screens::FindBoxAt(at);
    Scroll* across = nullptr;
    for (Object* o = box ? &box->Owner() : nullptr; o; o = o->Parent()) {
        Scroll* view = o->Get<Scroll>();
        if (!view || !view->IsActive() || view->GetMaxOffset() <= 0) continue;
        if (!view->Across) return view;
        if (!across) across = view;
    }
    return across;
}

void TurnPage(MagneticScroll& pages, int by) {
    int before = pages.GetPage();
    pages.ShowPage(before + by);
    if (pages.GetPage() != before) pages.Turned();
}
}  // namespace

void MouseWheel::ScrollAt(Point position, float notches) {
    Scroll* view = ViewAt(position);
    if (!view || notches == 0) return;
    bool isGliding = glide.View == view && Time::RealNow() < glide.Until;
    float to =
        std::clamp((isGliding ? glide.To : view->GetOffset()) + notches * PixelsANotch, 0.f, view->GetMaxOffset());
    auto* pages = dynamic_cast<MagneticScroll*>(view);
    if (pages && isGliding) return;
    glide = {view, to, Time::RealNow() + GlideSeconds};
    if (pages) TurnPage(*pages, notches > 0 ? 1 : -1);
    else view->ScrollTo(to, GlideSeconds);
}
