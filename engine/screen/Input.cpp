#include "engine/screen/Input.h"

#include <map>
#include <set>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/screen/Reaction.h"
#include "engine/screen/Screen.h"
#include "engine/screen/TapHistory.h"
#include "engine/screen/TextField.h"
#include "engine/screen/Touch.h"
#include "engine/screen/VisibilityTracker.h"

namespace {
constexpr float MoveTolerance = 20;  // distance in pixels that a finger can move unintentionally
constexpr float SteerDistance = 40;  // distance in pixels from the start at which a finger steers a joystick

struct Touch {
    ::Finger Finger;
    Ref<Touchable> Target;  // receives the events of the finger
    double StartTime = Time::NowIncludingPauses();
    Rect TargetArea;                      // screen area of the target when the touch started
    Point UnscaledTargetPosition;         // position of the target when the touch started, without scaling animations
    Point LastIntentionalPosition;        // updated by movements that exceed the tolerance
    double LastIntentionalMoveTime = -1;  // real time of the last such movement
    bool IsUnintended = false;            // result of Input::IsUnintendedTap() when the touch started
};

std::map<int, Touch> touches;  // current touches by finger ID
std::set<Key> keysDown, keysPressed;

Object& GetOwner(Touchable* touchable) { return dynamic_cast<Component&>(*touchable).Owner(); }
Touchable* FindParent(Touchable* touchable) { return Screens::FindTouchableInParents(GetOwner(touchable).Parent()); }

struct HitResult {
    Box* HitBox;
    Touchable* Target;
};

HitResult FindHit(Point position) {
    Box* box = Screens::FindTopmostBoxAt(position);
    return {box, Screens::FindTouchableInParents(box ? &box->Owner() : nullptr)};
}

bool IsMoving(const Touch& touch) {
    return Time::NowIncludingPauses() < touch.LastIntentionalMoveTime + Reaction::GlanceTime;
}

// Whether the finger scrolls a list, or holds a joystick away from its center.
bool IsControllingTarget(const Touch& touch) {
    const float distance = Distance(touch.Finger.Start, touch.Finger.Position);
    const bool isHoldingJoystick = touch.Target->ReactsToHold() && distance > SteerDistance;
    return isHoldingJoystick || IsMoving(touch);
}

bool IsTouched(const Touchable* target) {
    return std::ranges::any_of(touches, [target](auto& entry) { return entry.second.Target == target; });
}

// Detaches all fingers from a list or joystick, so that another finger can control it. Returns false and changes
// nothing if one of these fingers controls the list or joystick.
bool TryToDetachFingers(const Touchable* target) {
    const auto isControlling = [target](const auto& entry) {
        const Touch& touch = entry.second;
        return touch.Target == target && IsControllingTarget(touch);
    };
    if (std::ranges::any_of(touches, isControlling)) return false;
    for (auto& [id, touch] : touches)
        if (touch.Target == target) touch.Target = {};
    return true;
}

// Whether the finger is still on its target. Returns false if something covers the target, or if the target has moved
// away, for example because the mouse wheel has scrolled it.
bool IsOnTarget(const Touch& touch) {
    Object& target = GetOwner(touch.Target);
    return touch.TargetArea.Contains(touch.Finger.Position) && !Screens::IsCovered(target) &&
           Distance(VisibilityTracker::GetUnscaledScreenPosition(target), touch.UnscaledTargetPosition) <=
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
    while (parent && !parent->ShouldTakeOverFinger(touch.Finger)) parent = FindParent(parent);
    return parent;
}

// Lets a parent of the target take the finger over if it wants to. For example, a list takes a finger over from a
// button to scroll.
void LetParentTakeOver(Touch& touch) {
    Touchable* previousTarget = touch.Target;
    if (!previousTarget) return;
    Touchable* parent = FindParentThatTakesOver(touch);
    if (!parent) return;
    touch.Target = TryToDetachFingers(parent) ? parent : nullptr;
    CancelTouch(*previousTarget, touch.Finger);
    if (touch.Target) parent->OnFingerDown(touch.Finger);
}

// Whether something covers the target, so that the touch must end. Joysticks and lists keep their fingers while they
// are covered.
bool IsEndedByCover(Touchable* target) {
    const bool keepsFingerWhileCovered = target->AcceptsTouchImmediately();
    return !keepsFingerWhileCovered && Screens::IsCovered(GetOwner(target));
}

// Detaches the finger if its target is disabled or covered.
void DetachFromHiddenTarget(Touch& touch) {
    Touchable* target = touch.Target;
    const bool wasNotifiedByOnDisable = !dynamic_cast<Component&>(*target).IsActive();
    if (wasNotifiedByOnDisable) {
        touch.Target = {};
    } else if (IsEndedByCover(target)) {
        touch.Target = {};
        CallSafely([&] { CancelTouch(*target, touch.Finger); });
    }
}

// Attaches a detached finger to a joystick or list that has appeared under it. Lists accept only moving fingers.
void AttachToNewTarget(Touch& touch) {
    Touchable* target = Input::FindTouchableAt(touch.Finger.Position);
    if (!target || !target->AcceptsTouchImmediately()) return;
    const bool isFreeJoystick = target->ReactsToHold() && !IsTouched(target);
    const bool canControlTarget = isFreeJoystick || (IsMoving(touch) && TryToDetachFingers(target));
    if (!canControlTarget) return;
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

Touch StartTouch(int fingerId, Point position) {
    Touch touch{.Finger = {.Id = fingerId, .Start = position, .Position = position},
                .Target = FindTargetForNewFinger(position),
                .LastIntentionalPosition = position,
                .IsUnintended = Input::IsUnintendedTap(position)};
    if (Touchable* target = touch.Target) {
        if (auto visibleBox = Screens::FindVisibleBox(GetOwner(target)))
            touch.TargetArea = visibleBox->GetScreenBounds().Expanded(MoveTolerance);
        touch.UnscaledTargetPosition = VisibilityTracker::GetUnscaledScreenPosition(GetOwner(target));
    }
    return touch;
}
}  // namespace

Touchable* Input::FindTouchableAt(Point position) {
    auto [box, target] = FindHit(position);
    if (target && VisibilityTracker::WasSeenLongEnough(*box, position)) return target;
    while (target && !target->AcceptsTouchImmediately()) target = FindParent(target);
    return target;
}

bool Input::IsUnintendedTap(Point position) {
    auto [box, button] = FindHit(position);
    const bool isIrreversible = button && button->IsClickIrreversible();
    if (!isIrreversible) return false;

    const bool isPriceHiddenByOverlay = button->HasPrice() && Screens::HasOverlayAt(position);
    if (isPriceHiddenByOverlay) return true;

    const double earliestReactionTime = box->GetLastEnabledTime() + Reaction::GlanceTime + Reaction::TapReactionTime;
    const bool hadTimeToReact = Time::NowIncludingPauses() >= earliestReactionTime;
    if (!hadTimeToReact) return true;

    const double noticedSince = VisibilityTracker::GetNoticedSince(GetOwner(button));
    return !TapHistory::IsDeliberateTap(position, noticedSince, button->HasPrice());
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
    const bool isIntentionalMove = Distance(touch.LastIntentionalPosition, position) > MoveTolerance;
    if (isIntentionalMove) {
        touch.LastIntentionalPosition = position;
        touch.LastIntentionalMoveTime = Time::NowIncludingPauses();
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
    const bool isClick = target && isTap && !touch.IsUnintended && IsOnTarget(touch);
    if (isTap) {
        TapHistory::AddTap({.Position = touch.Finger.Position,
                            .StartTime = touch.StartTime,
                            .HasClickedButton = isClick,
                            .HasMadePurchase = isClick && target->HasPrice()});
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
