// The guide of the tutorial. It darkens the screen except for one object, explains this object, and can lock the
// screen until the player has tapped it. The guide covers the whole screen, so it passes touches on to the button
// below it.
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
    guideBox.IsClosing = true;  // closing panels ignore touches
    Box* touchedBox = Screens::FindTopmostBoxAt(pixel);
    guideBox.IsClosing = false;
    return touchedBox;
}

// Shows the hand below the target, or above it if there is not enough space.
void Guide::PointHandAt(const Rect& targetArea) {
    const Rect screenArea{0, 0, Screen::Size().X, Screen::Size().Y};
    PlaceTapArea(targetArea.Expanded(Margin).Intersection(screenArea));  // also moves the hand
    const bool hasSpaceBelow = targetArea.Center().Y + HandHeight <= Screen::Size().Y;
    hand->Scale.Y = hasSpaceBelow ? 1 : -1;
}

void Guide::PlaceTapArea(const Rect& targetArea) {
    const Vec offset = GetOffsetFromCenter(targetArea);
    spot->Owner().SetActive(true);
    spot->X = offset.X;
    spot->Y = offset.Y;
    spot->Size = targetArea.Size();
}

// Shows the chat box above or below the highlighted area, where there is more space. Leaves room for the hand.
void Guide::ShowMessage(const std::string& translationKey, const Rect& highlightedArea) {
    spotlight->SetTarget(highlightedArea.Expanded(Margin));
    if (!boxChat->Owner().IsSelfActive()) txtMessage->SetTerm(translationKey);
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
