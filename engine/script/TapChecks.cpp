// Whether a tap at a position would work.
#include "engine/script/Hands.h"

#include "engine/screen/Button.h"
#include "engine/screen/Input.h"
#include "engine/screen/IsInSubtree.h"
#include "engine/script/Names.h"

std::string Script::GetReasonTapWouldFail(const VisibleBox& box) {
    const Point center = box.GetCenter();
    const Rect screen{0, 0, Screen::Size().X, Screen::Size().Y};
    const bool isOnScreen = box.ClipArea.Contains(center) && screen.Contains(center);
    if (!isOnScreen) return "it is outside of the screen";

    if (Box* touchedBox = Screens::FindTopmostBoxAt(center)) {
        const Object& touchedObject = touchedBox->Owner();
        const bool isCovered = !AreNested(touchedObject, box.SourceBox->Owner());
        if (isCovered) return "it is covered by " + GetObjectPath(touchedObject);
        auto* button = touchedObject.FindComponentInParents<Button>();
        const bool isDisabled = button && (!button->Interactable || !button->IsActive());
        if (isDisabled) return "it is disabled";
    }
    return GetReasonTapWouldFailAt(center);
}

std::string Script::GetReasonTapWouldFailAt(Point position) {
    Box* touchedBox = Screens::FindTopmostBoxAt(position);
    if (!touchedBox) return "nothing reacts to a touch there";
    const bool wasSeen = Input::FindTouchableAt(position) == Screens::FindTouchableInParents(&touchedBox->Owner());
    if (!wasSeen) return "the player cannot have seen it yet";
    return Input::IsUnintendedTap(position) ? "it has just appeared, and ignores the next taps" : "";
}

VisibleBox Script::GetBoxWithTappableCenter(VisibleBox box) {
    constexpr float cornerDistance = 10;
    Rect bounds = box.GetScreenBounds();
    bool isFullScreen = bounds.W >= Screen::Size().X && bounds.H >= Screen::Size().Y;
    if (isFullScreen && !GetReasonTapWouldFail(box).empty())
        box.ToScreen.Origin = {cornerDistance, Screen::Size().Y - cornerDistance};
    return box;
}
