// The guide of the tutorial. It darkens the screen except for the spotlight on one object, and a chat box explains this
// object. If the player has to press a button, a hand points at it, and all other input is blocked. The button is then
// covered by the guide's own tap area. GuidedTouch.cpp passes the touches on to the button, and GuideLayout.cpp places
// all parts.
#include "ui/tutorial/Guide.h"

#include "engine/base/Time.h"
#include "engine/screen/Screen.h"
#include "panels/SceneRoot.h"

COMPONENT(Guide);

namespace {
constexpr float UnlockDelay = 1;  // seconds until the guide unlocks the screen if the button cannot be reached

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

void Guide::SetInputLocked(bool isLocked) {
    if (isLocked == InputBlocker().IsSelfActive()) return;
    InputBlocker().SetActive(isLocked);
    backButtonHold = isLocked ? SceneRoot::GetCurrent()->AndroidBackButton.Disable() : ScopedHold();
}
