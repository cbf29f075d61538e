#include "ui/tutorial/Guide.h"

#include "engine/base/Time.h"
#include "engine/screen/Screen.h"
#include "panels/SceneRoot.h"

COMPONENT(Guide)

namespace {
constexpr float UnlockDelay = 1;   // seconds until the guide unlocks the screen if there is no target
constexpr float Margin = 12;       // pixels around the highlighted area
constexpr float HandHeight = 230;  // height of the hand, in pixels
constexpr float ChatHeight = 420;  // height of the chat box with the moon, in pixels

// Returns the offset of an area from the center of the screen.
Vec GetOffsetFromCenter(const Rect& area) { return area.Center().ToVec() - Screen::Size() / 2; }

Rect GetVisibleBounds(const Object& object) {
    auto visibleBox = Screens::FindVisibleBox(object);
    return visibleBox ? visibleBox->GetScreenBounds() : Rect{};
}
}  // namespace

Routine Guide::PointAtButtonUntilPressed(Hint hint) {
    isTapped = false;
    float timeWithoutTarget = 0;
    while (!isTapped) {
        Object* object = hint.FindTarget();
        std::optional<Rect> area = FindReachableArea(object);
        timeWithoutTarget = area ? 0 : timeWithoutTarget + Time::Step;
        SetScreenLocked(timeWithoutTarget < UnlockDelay);
        if (area) {
            target = object->GetComponent<Button>();
            ShowHand(*area);
            ShowMessage(hint.Term, hint.FindLitObject ? GetVisibleBounds(*hint.FindLitObject()) : *area);
        } else {
            HideHint();
        }
        co_await NextStep();
    }
}

void Guide::ShowExplanation(const Hint& hint) {
    SetScreenLocked(true);
    ShowMessage(hint.Term, GetVisibleBounds(*hint.FindTarget()));
}

Routine Guide::ShowExplanationUntilTap(Hint hint) {
    isTapped = false;
    objTap2Continue->SetActive(true);
    while (!isTapped) {
        ShowExplanation(hint);
        co_await NextStep();
    }
    objTap2Continue->SetActive(false);
    HideHint();
}

void Guide::HideAndUnlockScreen() {
    HideHint();
    SetScreenLocked(false);
}

void Guide::OnDown() {
    if (target) target->OnFingerDown({});
}

void Guide::OnUp() {
    if (target) target->OnFingerUp({}, false);
}

void Guide::OnClick() {
    if (!target) return;
    isTapped = true;
    HideHint();
    target->ClickIfEnabled();
}

// Returns the bounds of an object if the player could touch it without the guide, or nullopt otherwise.
std::optional<Rect> Guide::FindReachableArea(Object* object) {
    auto visibleBox = object ? Screens::FindVisibleBox(*object) : std::nullopt;
    if (!visibleBox) return {};
    GetComponent<Box>()->IsClosing = true;
    Box* touchedBox = Screens::FindTopmostBoxAt(visibleBox->ToScreen.Origin);
    GetComponent<Box>()->IsClosing = false;
    if (!touchedBox || touchedBox->Owner().FindComponentInParents<Button>() != object->GetComponent<Button>())
        return {};
    return visibleBox->GetScreenBounds();
}

// Shows the hand below the target, or above it if there is not enough space.
void Guide::ShowHand(const Rect& target) {
    Rect area = target.Inset(-Margin).Intersection({0, 0, Screen::Size().X, Screen::Size().Y});
    spot->Owner().SetActive(true);
    spot->X = GetOffsetFromCenter(area).X;
    spot->Y = GetOffsetFromCenter(area).Y;
    spot->Size = area.Size();
    hand->Scale.Y = target.Center().Y + HandHeight > Screen::Size().Y ? -1 : 1;
}

// Shows the chat box above or below the highlighted area, where there is more space. Leaves room for the hand.
void Guide::ShowMessage(const std::string& translationKey, const Rect& highlightedArea) {
    spotlight->SetTarget(highlightedArea.Inset(-Margin));
    if (!boxChat->Owner().IsSelfActive()) txtMessage->SetTerm(translationKey);
    boxChat->Owner().SetActive(true);
    float distance = std::max(highlightedArea.H / 2, HandHeight) + ChatHeight / 2;
    float centerY = GetOffsetFromCenter(highlightedArea).Y;
    boxChat->Y = centerY > 0 ? centerY - distance : centerY + distance;
}

void Guide::HideHint() {
    spotlight->SetTarget({});
    spot->Owner().SetActive(false);
    boxChat->Owner().SetActive(false);
}

void Guide::SetScreenLocked(bool isLocked) {
    if (isLocked == lock->IsSelfActive()) return;
    lock->SetActive(isLocked);
    backButtonHold = isLocked ? SceneRoot::GetCurrent()->AndroidBackButton.Disable() : Hold();
}
