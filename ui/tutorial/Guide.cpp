// The guide of the tutorial. It darkens the screen except for the spotlight on one object, and a chat box explains this
// object. If the player has to press a button, a hand points at it, and the screen is locked until the player has
// pressed it. GuidedTouch.cpp passes the touches on to the button.
#include "ui/tutorial/Guide.h"

#include "engine/base/Time.h"
#include "engine/screen/Screen.h"
#include "panels/SceneRoot.h"

COMPONENT(Guide);

namespace {
constexpr float UnlockDelay = 1;   // seconds until the guide unlocks the screen if there is no target
constexpr float Margin = 12;       // pixels around the highlighted area
constexpr float HandHeight = 230;  // height of the hand, in pixels
constexpr float ChatHeight = 420;  // height of the chat box with the moon, in pixels

// Returns the offset of an area from the center of the screen.
Vec GetOffsetFromCenter(const Rect& area) { return area.Center().ToVec() - Screen::Size() / 2; }

Rect GetVisibleBounds(const Object& object) {
    auto visibleBox = Screens::FindVisibleUiBox(object);
    return visibleBox ? visibleBox->GetScreenBounds() : Rect{};
}
}  // namespace

Routine Guide::PointAtButtonUntilPressed(Hint hint) {
    hasPlayerTapped = false;
    float timeWithoutTarget = 0;
    while (!hasPlayerTapped) {
        Object* button = hint.FindTarget();
        const std::optional<Rect> reachableArea = FindTappableArea(button);
        timeWithoutTarget = reachableArea ? 0 : timeWithoutTarget + Time::Step;
        SetInputLocked(timeWithoutTarget < UnlockDelay);
        if (reachableArea) PointAtButton(*button, *reachableArea, hint);
        else HideHint();
        co_await NextStep();
    }
}

void Guide::PointAtButton(Object& button, const Rect& buttonArea, const Hint& hint) {
    target = button.GetComponent<Button>();
    PointHandAt(buttonArea);
    const Rect highlightedArea = hint.FindLitObject ? GetVisibleBounds(*hint.FindLitObject()) : buttonArea;
    ShowMessage(hint.Term, highlightedArea);
}

void Guide::HighlightAndExplain(const Hint& hint) {
    SetInputLocked(true);
    ShowMessage(hint.Term, GetVisibleBounds(*hint.FindTarget()));
}

Routine Guide::ShowExplanationUntilTap(Hint hint) {
    hasPlayerTapped = false;
    objTap2Continue->SetActive(true);
    while (!hasPlayerTapped) {
        HighlightAndExplain(hint);
        co_await NextStep();
    }
    objTap2Continue->SetActive(false);
    HideHint();
}

void Guide::HideAndUnlockInput() {
    HideHint();
    SetInputLocked(false);
}

// Covers the button with an area that receives its taps. The hand belongs to this area. It is below the button, or
// above it if there is not enough space.
void Guide::PointHandAt(const Rect& buttonArea) {
    const Rect screenArea{0, 0, Screen::Size().X, Screen::Size().Y};
    const Rect tapArea = buttonArea.Expanded(Margin).Intersection(screenArea);
    const Vec offset = GetOffsetFromCenter(tapArea);
    spot->Owner().SetActive(true);
    spot->X = offset.X;
    spot->Y = offset.Y;
    spot->Size = tapArea.Size();
    const bool hasSpaceBelow = buttonArea.Center().Y + HandHeight <= Screen::Size().Y;
    hand->Scale.Y = hasSpaceBelow ? 1 : -1;
}

// Called in each step, because the highlighted object can move. Shows the chat box above or below the object, where
// there is more space, and leaves room for the hand.
void Guide::ShowMessage(const std::string& translationKey, const Rect& highlightedArea) {
    spotlight->SetTarget(highlightedArea.Expanded(Margin));
    const bool isNewMessage = !boxChat->Owner().IsSelfActive();
    if (isNewMessage) txtMessage->SetTerm(translationKey);
    boxChat->Owner().SetActive(true);
    const float distance = std::max(highlightedArea.H / 2, HandHeight) + ChatHeight / 2;
    const float areaY = GetOffsetFromCenter(highlightedArea).Y;
    const bool isInLowerHalf = areaY > 0;
    boxChat->Y = isInLowerHalf ? areaY - distance : areaY + distance;
}

void Guide::HideHint() {
    spotlight->SetTarget({});
    spot->Owner().SetActive(false);
    boxChat->Owner().SetActive(false);
}

void Guide::SetInputLocked(bool isLocked) {
    if (isLocked == lock->IsSelfActive()) return;
    lock->SetActive(isLocked);
    backButtonHold = isLocked ? SceneRoot::GetCurrent()->AndroidBackButton.Disable() : ScopedHold();
}
