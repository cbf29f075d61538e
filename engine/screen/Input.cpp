#include "engine/screen/Input.h"

#include <map>
#include <set>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/screen/AppearanceTimes.h"
#include "engine/screen/Reaction.h"
#include "engine/screen/Screen.h"
#include "engine/screen/TapHistory.h"
#include "engine/screen/TextField.h"
#include "engine/screen/Touch.h"
#include "engine/screen/VisibilityTracker.h"

namespace {
constexpr float MoveTolerance = 20;  // distance in pixels that a finger can move unintentionally

struct Touch {
    ::Finger Finger;
    Ref<Touchable> Target;  // receives the events of the finger
    double StartTime = Time::RealTimeNow();
    Rect InitialTargetArea;        // screen area of the target when the touch started
    Point InitialTargetPosition;   // position of the target when the touch started, without scaling animations
    Point MovementStart;           // the finger moves as soon as its distance from here exceeds the tolerance
    double LastMovementTime = -1;  // real time of the last movement
    bool IsUnintendedTap = false;  // result of Input::IsUnintendedTap() when the touch started
};

std::map<int, Touch> touches;  // current touches by finger ID
std::set<Key> keysDown, keysPressed;

// Each touchable object is also a component.
Component& ToComponent(Touchable* touchable) { return dynamic_cast<Component&>(*touchable); }
Object& GetOwner(Touchable* touchable) { return ToComponent(touchable).Owner(); }
Touchable* FindParent(Touchable* touchable) { return Screens::FindTouchableInParents(GetOwner(touchable).Parent()); }

struct HitResult {
    Box* HitBox;
    Touchable* Target;
};

HitResult FindHit(Point position) {
    Box* box = Screens::FindTopmostBoxAt(position);
    return {box, Screens::FindTouchableInParents(box ? &box->Owner() : nullptr)};
}

bool IsMoving(const Touch& touch) { return Time::RealTimeNow() < touch.LastMovementTime + Reaction::GlanceTime; }

// Whether the finger holds a joystick away from its center, or scrolls a list.
bool IsSteeringOrScrolling(const Touch& touch) { return touch.Target->IsHeldFirmly() || IsMoving(touch); }

bool IsTouched(const Touchable* target) {
    return std::ranges::any_of(touches, [target](auto& entry) { return entry.second.Target == target; });
}

// Whether a finger steers the joystick or scrolls the list.
bool IsSteeredOrScrolled(const Touchable* joystickOrList) {
    for (auto& [id, touch] : touches)
        if (touch.Target == joystickOrList && IsSteeringOrScrolling(touch)) return true;
    return false;
}

// Detaches resting fingers from a joystick or list, so that another finger can steer or scroll. Returns false and
// changes nothing if one of the fingers is already steering or scrolling.
bool TryToDetachRestingFingers(const Touchable* joystickOrList) {
    if (IsSteeredOrScrolled(joystickOrList)) return false;
    for (auto& [id, touch] : touches)
        if (touch.Target == joystickOrList) touch.Target = {};
    return true;
}

// Whether the finger is still on its target. Returns false if something covers the target, or if the target has moved
// away, for example because the mouse wheel has scrolled it.
bool IsOnTarget(const Touch& touch) {
    Object& target = GetOwner(touch.Target);
    return touch.InitialTargetArea.Contains(touch.Finger.Position) && !Screens::IsCovered(target) &&
           Distance(VisibilityTracker::GetUnscaledScreenPosition(target), touch.InitialTargetPosition) <=
               VisibilityTracker::MoveTolerance;
}

// Catches and logs exceptions from touch handlers, so that the game can continue.
template <class F>
void CallSafely(const F& callback) {
    try {
        callback();
    } catch (const std::exception& e) {
        LogException("A touch", e);
    }
}

// Ends the touch for its target without a click.
void CancelTouch(Touchable& target, const Finger& finger) { target.OnFingerUp(finger, false); }

// Returns the nearest parent that takes the finger over from its target, or nullptr.
Touchable* FindParentThatTakesOver(const Touch& touch) {
    Touchable* parent = FindParent(touch.Target);
    while (parent && !parent->ShouldCaptureFinger(touch.Finger)) parent = FindParent(parent);
    return parent;
}

// Lets a parent of the target take the finger over if it wants to. For example, a list takes a finger over from a
// button to scroll.
void LetParentTakeOver(Touch& touch) {
    Touchable* previousTarget = touch.Target;
    if (!previousTarget) return;
    Touchable* parent = FindParentThatTakesOver(touch);
    if (!parent) return;
    touch.Target = TryToDetachRestingFingers(parent) ? parent : nullptr;
    CancelTouch(*previousTarget, touch.Finger);
    if (touch.Target) parent->OnFingerDown(touch.Finger);
}

// Whether `target` is a button that is covered by another object. Returns false for joysticks and lists, because they
// continue to receive touches while they are covered.
bool IsCoveredButton(Touchable* target) {
    const bool isJoystickOrList = target->AcceptsTouchImmediately();
    return !isJoystickOrList && Screens::IsCovered(GetOwner(target));
}

// Detaches the finger if its target is disabled or covered. Does not notify a disabled target, because the target has
// already reset itself in OnDisable().
void DetachFromHiddenTarget(Touch& touch) {
    Touchable* target = touch.Target;
    const bool isDisabled = !ToComponent(target).IsActive();
    const bool isCovered = !isDisabled && IsCoveredButton(target);
    if (isDisabled || isCovered) touch.Target = {};
    if (isCovered) CallSafely([&] { CancelTouch(*target, touch.Finger); });
}

// Attaches a detached finger to a joystick or list that has appeared under it. Lists accept only moving fingers.
void AttachToNewTarget(Touch& touch) {
    Touchable* target = Input::FindTouchableAt(touch.Finger.Position);
    if (!target || !target->AcceptsTouchImmediately()) return;
    const bool isFreeJoystick = target->ReactsToHold() && !IsTouched(target);
    const bool canUseTarget = isFreeJoystick || (IsMoving(touch) && TryToDetachRestingFingers(target));
    if (!canUseTarget) return;
    touch.Target = target;
    CallSafely([&] { target->OnFingerDown(touch.Finger); });
}

// Returns the component that receives a new finger at this position, or nullptr. Lists and joysticks that already
// follow a finger ignore the new one until it moves.
Touchable* FindTargetForNewFinger(Point position) {
    Touchable* target = Input::FindTouchableAt(position);
    const bool followsOtherFinger = target && target->AcceptsTouchImmediately() && IsTouched(target);
    return followsOtherFinger ? nullptr : target;
}

// Stores the current position of the target. If the target moves away from this position, the touch does not click it.
void StoreTargetPosition(Touch& touch) {
    const Object& target = GetOwner(touch.Target);
    if (auto visibleBox = Screens::FindVisibleUiBox(target))
        touch.InitialTargetArea = visibleBox->GetScreenBounds().Expanded(MoveTolerance);
    touch.InitialTargetPosition = VisibilityTracker::GetUnscaledScreenPosition(target);
}

Touch StartTouch(int fingerId, Point position) {
    static int touchCount = 0;
    touchCount++;
    Touch touch{.Finger = {.Id = fingerId, .TouchNumber = touchCount, .Start = position, .Position = position},
                .Target = FindTargetForNewFinger(position),
                .MovementStart = position,
                .IsUnintendedTap = Input::IsUnintendedTap(position)};
    if (touch.Target) StoreTargetPosition(touch);
    return touch;
}

// Whether the player has had time to notice the box, and to stop a tap that was meant for something else.
bool HadTimeToReact(const Box& box) {
    const double earliestReactionTime = box.GetLastEnabledTime() + Reaction::GlanceTime + Reaction::TapReactionTime;
    return Time::RealTimeNow() >= earliestReactionTime;
}
}  // namespace

Touchable* Input::FindTouchableAt(Point position) {
    auto [box, target] = FindHit(position);
    if (target && VisibilityTracker::HasPlayerHadTimeToSee(*box, position)) return target;
    while (target && !target->AcceptsTouchImmediately()) target = FindParent(target);
    return target;
}

bool Input::IsUnintendedTap(Point position) {
    auto [box, button] = FindHit(position);
    const bool isIrreversible = button && button->IsClickIrreversible();
    if (!isIrreversible) return false;

    const bool isPriceHiddenByOverlay = button->DoesClickSpendCurrency() && Screens::HasOverlayAt(position);
    if (isPriceHiddenByOverlay || !HadTimeToReact(*box)) return true;

    const double noticedSince = AppearanceTimes::GetTimePlayerNoticedButton(GetOwner(button));
    const bool belongsToEarlierTaps =
        !TapHistory::IsDeliberateTap(position, noticedSince, button->DoesClickSpendCurrency());
    return belongsToEarlierTaps;
}

void Input::HandleFingerDown(int id, Point position) {
    HandleFingerUp(id);
    touches[id] = StartTouch(id, position);
    Touch& touch = touches[id];
    CallSafely([&] {
        if (Touchable* target = touch.Target) target->OnFingerDown(touch.Finger);
        LetParentTakeOver(touch);
    });
}

void Input::HandleFingerMove(int id, Point position) {
    const auto entry = touches.find(id);
    if (entry == touches.end()) return;
    Touch& touch = entry->second;
    touch.Finger.Position = position;
    const bool hasMoved = Distance(touch.MovementStart, position) > MoveTolerance;
    if (hasMoved) {
        touch.MovementStart = position;
        touch.LastMovementTime = Time::RealTimeNow();
    }
    CallSafely([&] {
        LetParentTakeOver(touch);
        if (Touchable* target = touch.Target) target->OnFingerMove(touch.Finger);
    });
}

void Input::HandleFingerUp(int id) {
    const auto entry = touches.find(id);
    if (entry == touches.end()) return;
    const Touch touch = entry->second;
    touches.erase(entry);

    Touchable* target = touch.Target;
    const bool isTap = Distance(touch.Finger.Start, touch.Finger.Position) <= TapHistory::MaxTapDistance;
    const bool isClick = target && isTap && !touch.IsUnintendedTap && IsOnTarget(touch);
    if (isTap) {
        TapHistory::AddTap({.Position = touch.Finger.Position,
                            .StartTime = touch.StartTime,
                            .HasClickedButton = isClick,
                            .HasTriggeredPurchase = isClick && target->DoesClickSpendCurrency()});
    }
    if (target) CallSafely([&] { target->OnFingerUp(touch.Finger, isClick); });
}

void Input::ReleaseFingersAndKeys() {
    std::map<int, Touch> endedTouches;
    endedTouches.swap(touches);
    for (auto& [id, touch] : endedTouches) {
        CallSafely([&] {
            if (Touchable* target = touch.Target) CancelTouch(*target, touch.Finger);
        });
    }
    keysDown.clear();
}

void Input::HandleKeyDown(Key key) {
    TextField* field = TextField::GetFocused();
    if (field && key == Key::Backspace) {
        CallSafely([&] { field->EraseLastGlyph(); });
    } else if (field && key == Key::Enter) {
        CallSafely([&] { field->Done(); });
    } else {
        const bool isRepeat = !keysDown.insert(key).second;
        if (!isRepeat) keysPressed.insert(key);
    }
}
void Input::HandleKeyUp(Key key) { keysDown.erase(key); }
bool Input::WasKeyPressed(Key key) { return keysPressed.contains(key); }
bool Input::IsKeyDown(Key key) { return keysDown.contains(key); }
void Input::TypeText(std::string_view text) {
    if (TextField* field = TextField::GetFocused()) CallSafely([&] { field->TypeText(text); });
}
void Input::EndStep() {
    keysPressed.clear();
    for (auto& [id, touch] : touches) {
        if (touch.Target) DetachFromHiddenTarget(touch);
        else AttachToNewTarget(touch);
    }
}
