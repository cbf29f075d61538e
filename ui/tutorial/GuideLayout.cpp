// Where the guide of the tutorial places its parts: the hand, the spotlight and the chat box.
#include "engine/screen/Screen.h"
#include "ui/tutorial/Guide.h"

namespace {
constexpr float Margin = 12;       // pixels around the highlighted area
constexpr float HandHeight = 230;  // height of the hand, in pixels
constexpr float ChatHeight = 420;  // height of the chat box with the moon, in pixels

// Returns the offset of an area from the center of the screen.
Vec GetOffsetFromCenter(const Rect& area) { return area.Center().ToVec() - Screen::Size() / 2; }
}  // namespace

// Covers the button with the tap area. The hand belongs to this area, and is below the button. If there is not enough
// space, mirrors the hand, so that it points down from above, beside the label of a tab.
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
    constexpr Vec besideLabel{.4f, -.46f};  // from the center, relative to the size of the button
    const Vec fingertip = hasSpaceBelow ? Vec{} : besideLabel.ScaledBy(buttonArea.Size());
    hand->GetComponent<Box>()->X = fingertip.X;
    hand->GetComponent<Box>()->Y = fingertip.Y;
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
