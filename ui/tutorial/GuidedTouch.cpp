// How the player presses a button while the guide covers the whole screen. The guide passes the touches on to the
// button, but only if the player could press it without the guide.
#include "engine/screen/Screen.h"
#include "ui/tutorial/Guide.h"

void Guide::OnDown() {
    if (target) target->OnFingerDown({});
}

void Guide::OnUp() {
    if (target) target->OnFingerUp({}, false);
}

void Guide::OnClick() {
    if (!target) return;
    hasPlayerTapped = true;
    HideHint();
    target->ClickIfEnabled();
}

// Returns the bounds of an object if nothing except for the guide covers it, or nullopt otherwise.
std::optional<Rect> Guide::FindTappableArea(Object* object) {
    if (!object) return std::nullopt;
    const std::optional<VisibleBox> visibleBox = Screens::FindVisibleUiBox(*object);
    if (!visibleBox) return std::nullopt;
    const Box* touchedBox = FindBoxBehindGuide(visibleBox->ToScreen.Origin);
    const bool isReachable =
        touchedBox && touchedBox->Owner().FindComponentInParents<Button>() == object->GetComponent<Button>();
    return isReachable ? std::optional(visibleBox->GetScreenBounds()) : std::nullopt;
}

// Returns the topmost box that would receive a touch at this position without the guide, or nullptr.
Box* Guide::FindBoxBehindGuide(Point pixel) {
    Box& guideBox = *GetComponent<Box>();
    guideBox.IsClosing = true;  // the search skips closing panels, because they ignore touches
    Box* touchedBox = Screens::FindTopmostBoxAt(pixel);
    guideBox.IsClosing = false;
    return touchedBox;
}
