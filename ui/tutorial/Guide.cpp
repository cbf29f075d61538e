// The guide of the tutorial. It darkens the screen except for the spotlight on one object, and a chat box explains this
// object. If the player has to press a button, a hand points at it, and all other input is blocked. The button is then
// covered by the guide's own tap area. GuidedTouch.cpp passes the touches on to the button.
#include "ui/tutorial/Guide.h"

#include "engine/base/Time.h"
#include "engine/screen/Screen.h"
#include "panels/SceneRoot.h"

COMPONENT(Guide);

namespace {
constexpr float UnlockDelay = 1;   // seconds until the guide unlocks the screen if the button cannot be reached
constexpr float Margin = 12;       // pixels around the highlighted area
constexpr float HandHeight = 230;  // height of the hand, in pixels
constexpr float ChatHeight = 420;  // height of the chat box with the moon, in pixels

// Returns the offset of an area from the center of the screen.
Vec GetOffsetFromCenter(const Rect& area) { return area.Center().ToVec() - Screen::Size() / 2; }

// Returns an empty area if the object is missing or invisible.
Rect GetVisibleBounds(const Object* object) {
    const auto visibleBox = object ? Screens::FindVisibleUiBox(*object) : std::nullopt;
    return visibleBox ? visibleBox->GetScreenBounds() : Rect{};
}
}  // namespace

// Blocks all other input, but not if the button stays unreachable, because the player would then be stuck. When the
// player presses the button, OnClick() hides the hint and sets `hasPlayerTapped`.
Routine Guide::PointAtButtonUntilPressed(Hint hint) {
    hasPlayerTapped = false;
    float timeWithoutButton = 0;
    while (!hasPlayerTapped) {
        const bool isReachable = PointAtButtonIfReachable(hint);
        timeWithoutButton = isReachable ? 0 : timeWithoutButton + Time::Step;
        SetInputLocked(timeWithoutButton < UnlockDelay);
        co_await NextStep();
    }
}

bool Guide::PointAtButtonIfReachable(const Hint& hint) {
    Object* button = hint.FindTarget();
    const std::optional<Rect> buttonArea = FindTappableArea(button);
    if (!buttonArea) {
        HideHint();
        return false;
    }
    target = button->GetComponent<Button>();
    PointHandAt(*buttonArea);
    ShowMessage(hint.Term, hint.FindLitObject ? GetVisibleBounds(hint.FindLitObject()) : *buttonArea);
    return true;
}

void Guide::HighlightAndExplain(const Hint& hint) {
    SetInputLocked(true);
    ShowMessage(hint.Term, GetVisibleBounds(hint.FindTarget()));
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

// Covers the button with the tap area. The hand belongs to this area. It is below the button, or above it if there is
// not enough space.
void Guide::PointHandAt(const Rect& buttonArea) {
    const Rect screenArea{0, 0, Screen::Size().X, Screen::Size().Y};
    const Rect tapArea = buttonArea.Expanded(Margin).Intersection(screenArea);
    const Vec offset = GetOffsetFromCenter(tapArea);
    TapArea().Owner().SetActive(true);
    TapArea().X = offset.X;
    TapArea().Y = offset.Y;
    TapArea().Size = tapArea.Size();
    const bool hasSpaceBelow = buttonArea.Center().Y + HandHeight <= Screen::Size().Y;
    hand->Scale.Y = hasSpaceBelow ? 1 : -1;
}

// Called in each step, because the highlighted object can move. Shows the chat box above or below the object, where
// there is more space. Always leaves room for a hand, so that the chat box has the same distance in all hints.
void Guide::ShowMessage(const std::string& translationKey, const Rect& highlightedArea) {
    spotlight->SetTarget(highlightedArea.Expanded(Margin));
    if (translationKey != shownTerm) txtMessage->SetTerm(translationKey);
    shownTerm = translationKey;
    boxChat->Owner().SetActive(true);
    const float distance = std::max(highlightedArea.H / 2, HandHeight) + ChatHeight / 2;
    const float areaY = GetOffsetFromCenter(highlightedArea).Y;
    const bool isInLowerHalf = areaY > 0;
    boxChat->Y = isInLowerHalf ? areaY - distance : areaY + distance;
}

void Guide::HideHint() {
    spotlight->SetTarget({});
    TapArea().Owner().SetActive(false);
    boxChat->Owner().SetActive(false);
}

void Guide::SetInputLocked(bool isLocked) {
    if (isLocked == InputBlocker().IsSelfActive()) return;
    InputBlocker().SetActive(isLocked);
    backButtonHold = isLocked ? SceneRoot::GetCurrent()->AndroidBackButton.Disable() : ScopedHold();
}
