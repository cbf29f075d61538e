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
    // The target's position when the touch started. Animations that scale it do not end the touch.
    Rect TargetArea;
    Point TargetPosition;
    Point LastPosition;        // updated by movements that exceed the tolerance
    double LastMoveTime = -1;  // real time of the last such movement
    bool IsTooEarly = false;   // whether the touch is too early to be a tap, see Input::IsTooEarlyToTap()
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

bool IsMoving(const Touch& touch) { return Time::NowIncludingPauses() < touch.LastMoveTime + Reaction::GlanceTime; }

bool IsTouched(const Touchable* target) {
    return std::ranges::any_of(touches, [target](auto& entry) { return entry.second.Target == target; });
}

// Detaches all fingers from a list or joystick, so that another finger can control it. Returns false if one of these
// fingers is moving, or holds a joystick away from its center.
bool TryToDetachFingers(const Touchable* target) {
    for (auto& [id, touch] : touches) {
        if (touch.Target != target) continue;
        const float distance = Distance(touch.Finger.Start, touch.Finger.Position);
        const bool isSteering = target->ReactsToHold() && distance > SteerDistance;
        if (isSteering || IsMoving(touch)) return false;
        touch.Target = {};
    }
    return true;
}

// Whether the finger is still on its target. Returns false if something covers the target, or if the target has moved
// away, for example because the mouse wheel has scrolled it.
bool IsOnTarget(const Touch& touch) {
    Object& target = GetOwner(touch.Target);
    return touch.TargetArea.Contains(touch.Finger.Position) && !Screens::IsCovered(target) &&
           Distance(VisibilityTracker::GetUnscaledScreenPosition(target), touch.TargetPosition) <=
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

// Offers the finger to the parents of its target. For example, a list takes it over to scroll.
void OfferToParents(Touch& touch) {
    Touchable* previousTarget = touch.Target;
    if (!previousTarget) return;
    Touchable* parent = FindParentThatTakesOver(touch);
    if (!parent) return;
    touch.Target = TryToDetachFingers(parent) ? parent : nullptr;
    CancelTouch(*previousTarget, touch.Finger);
    if (touch.Target) parent->OnFingerDown(touch.Finger);
}

// Detaches the finger if its target is disabled or covered. Joysticks and lists keep their fingers while they are
// covered.
void DetachFromHiddenTarget(Touch& touch) {
    Touchable* target = touch.Target;
    const bool isEnabled = dynamic_cast<Component&>(*target).IsActive();
    if (!isEnabled) {
        touch.Target = {};
        return;
    }
    const bool isBlocked = !target->AcceptsTouchImmediately() && Screens::IsCovered(GetOwner(target));
    if (!isBlocked) return;
    touch.Target = {};
    CallSafely([&] { CancelTouch(*target, touch.Finger); });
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
                .LastPosition = position,
                .IsTooEarly = Input::IsTooEarlyToTap(position)};
    if (Touchable* target = touch.Target) {
        if (auto visibleBox = Screens::FindVisibleBox(GetOwner(target)))
            touch.TargetArea = visibleBox->GetScreenBounds().Inset(-MoveTolerance);
        touch.TargetPosition = VisibilityTracker::GetUnscaledScreenPosition(GetOwner(target));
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

bool Input::IsTooEarlyToTap(Point position) {
    auto [box, button] = FindHit(position);
    const bool isIrreversible = button && button->IsClickIrreversible();
    if (!isIrreversible) return false;
    const bool isPurchaseUnderOverlay = button->HasPrice() && Screens::HasOverlayAt(position);
    if (isPurchaseUnderOverlay) return true;
    const double clickableSince = box->GetLastEnabledTime() + Reaction::GlanceTime + Reaction::TapReactionTime;
    const bool hasJustOpened = Time::NowIncludingPauses() < clickableSince;
    if (hasJustOpened) return true;
    const double visibleSince = VisibilityTracker::GetVisibleSince(GetOwner(button));
    return !TapHistory::IsDeliberateTap(position, visibleSince, button->HasPrice());
}

void Input::HandleFingerDown(int id, Point position) {
    HandleFingerUp(id);
    touches[id] = StartTouch(id, position);
    Touch& touch = touches[id];
    CallSafely([&] {
        if (Touchable* target = touch.Target) target->OnFingerDown(touch.Finger);
        OfferToParents(touch);
    });
}

void Input::HandleFingerMove(int id, Point position) {
    const auto entry = touches.find(id);
    if (entry == touches.end()) return;
    Touch& touch = entry->second;
    touch.Finger.Position = position;
    const bool isIntentional = Distance(touch.LastPosition, position) > MoveTolerance;
    if (isIntentional) {
        touch.LastPosition = position;
        touch.LastMoveTime = Time::NowIncludingPauses();
    }
    CallSafely([&] {
        OfferToParents(touch);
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
    const bool isClick = target && isTap && !touch.IsTooEarly && IsOnTarget(touch);
    const bool isPurchase = isClick && target->HasPrice();
    if (isTap) TapHistory::AddTap(touch.Finger.Position, touch.StartTime, isClick, isPurchase);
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
