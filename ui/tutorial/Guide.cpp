#include "ui/tutorial/Guide.h"

#include "engine/base/Time.h"
#include "engine/screen/Screen.h"
#include "panels/SceneRoot.h"

COMPONENT(Guide)

namespace {
constexpr float Patience = 1;    // seconds for which the lock waits for a target
constexpr float Margin = 12;     // pixels of light around it
constexpr float HandRoom = 230;  // pixels that the hand takes beside its fingertip
constexpr float ChatRoom = 420;  // and the chat box with the one who speaks

// How far something is from the middle of the screen.
Vec OffCenter(const Rect& area) { return area.Center().ToVec() - Screen::Size() / 2; }

Rect BoundsOf(const Object& object) {
    auto seen = Screens::FindVisibleBox(object);
    return seen ? seen->GetScreenBounds() : Rect{};
}
}  // namespace

Routine Guide::PointUntilPressed(Hint hint) {
    isTapped = false;
    for (float missed = 0; !isTapped; co_await NextStep()) {
        Object* object = hint.FindTarget();
        std::optional<Rect> area = FindReachableArea(object);
        missed = area ? 0 : missed + Time::Step;
        SetLocked(missed < Patience);
        if (area) {
            target = object->Get<Button>();
            ShowHand(*area);
            ShowMessage(hint.Term, hint.FindLitObject ? BoundsOf(*hint.FindLitObject()) : *area);
        } else {
            HideHint();
        }
    }
}

void Guide::Explain(const Hint& hint) {
    SetLocked(true);
    ShowMessage(hint.Term, BoundsOf(*hint.FindTarget()));
}

Routine Guide::ExplainUntilTap(Hint hint) {
    isTapped = false;
    objTap2Continue->SetActive(true);
    for (; !isTapped; co_await NextStep()) Explain(hint);
    objTap2Continue->SetActive(false);
    HideHint();
}

void Guide::ReturnControl() {
    HideHint();
    SetLocked(false);
}

void Guide::OnDown() {
    if (target) target->OnDown({});
}

void Guide::OnUp() {
    if (target) target->OnUp({}, false);
}

void Guide::OnClick() {
    if (!target) return;
    isTapped = true;
    HideHint();
    target->Press();
}

// Where a finger would reach that object if the guide were not there; nothing if it would not.
std::optional<Rect> Guide::FindReachableArea(Object* object) {
    auto seen = object ? Screens::FindVisibleBox(*object) : std::nullopt;
    if (!seen) return {};
    Get<Box>()->IsClosing = true;
    Box* hit = Screens::FindBoxAt(seen->ToScreen.Origin);
    Get<Box>()->IsClosing = false;
    if (!hit || hit->Owner().FindInParents<Button>() != object->Get<Button>()) return {};
    return seen->GetScreenBounds();
}

// The hand comes from below, unless the screen ends there.
void Guide::ShowHand(const Rect& target) {
    Rect area = target.Inset(-Margin).Intersection({0, 0, Screen::Size().X, Screen::Size().Y});
    spot->Owner().SetActive(true);
    spot->X = OffCenter(area).X;
    spot->Y = OffCenter(area).Y;
    spot->Size = area.Size();
    hand->Scale.Y = target.Center().Y + HandRoom > Screen::Size().Y ? -1 : 1;
}

// The chat box stands on the side where there is more room, clear of the hand.
void Guide::ShowMessage(const std::string& term, const Rect& highlightedArea) {
    spotlight->SetTarget(highlightedArea.Inset(-Margin));
    if (!boxChat->Owner().IsSelfActive()) txtMessage->SetTerm(term);
    boxChat->Owner().SetActive(true);
    float distance = std::max(highlightedArea.H / 2, HandRoom) + ChatRoom / 2;
    float middle = OffCenter(highlightedArea).Y;
    boxChat->Y = middle > 0 ? middle - distance : middle + distance;
}

void Guide::HideHint() {
    spotlight->SetTarget({});
    spot->Owner().SetActive(false);
    boxChat->Owner().SetActive(false);
}

void Guide::SetLocked(bool isLocked) {
    if (isLocked == lock->IsSelfActive()) return;
    lock->SetActive(isLocked);
    backButtonHold = isLocked ? SceneRoot::GetCurrent()->AndroidBackButton.Disable() : Hold();
}
