/*
 * Records the touch-blocking boxes of one moment, so that a pixel can later be matched with the
 * component a touch would have reached.
 */
#include "engine/screen/ScreenSnapshot.h"

#include "engine/base/Time.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Touch.h"
#include "engine/screen/VisibilityTracker.h"

ScreenSnapshot ScreenSnapshot::Take() {
    ScreenSnapshot snapshot{.Time = Time::RealTimeNow()};
    for (const VisibleBox& visibleBox : Screens::GetVisibleUiBoxes()) {
        if (!Screens::BlocksTouches(*visibleBox.SourceBox)) continue;
        const Object& object = visibleBox.SourceBox->Owner();
        // Keeps the order from back to front, on which FindTarget() relies.
        snapshot.Boxes.push_back({.SourceBox = visibleBox.SourceBox,
                                  .TouchTarget = Screens::FindTouchableInParents(&object),
                                  .ToScreen = visibleBox.ToScreen,
                                  .ClipArea = visibleBox.ClipArea,
                                  .Size = visibleBox.SourceBox->GetLayoutSize(),
                                  .RestPosition = VisibilityTracker::GetUnscaledScreenPosition(object)});
    }
    return snapshot;
}

bool ScreenSnapshot::BoxRecord::Contains(Point pixel) const {
    // The inverse transform yields a position relative to the box center, so the layout size fits
    // even a scaled box.
    return ClipArea.Contains(pixel) && Rect::FromCenter({}, Size).Contains(ToScreen.ApplyInverse(pixel));
}

const Touchable* ScreenSnapshot::FindTarget(Point pixel) const {
    const auto topmostBox = std::ranges::find_if(Boxes.rbegin(), Boxes.rend(),
                                                 [pixel](const BoxRecord& box) { return box.Contains(pixel); });
    // A box without a touch target still hides those behind it, giving nullptr.
    return topmostBox == Boxes.rend() ? nullptr : topmostBox->TouchTarget;
}
