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
bool DetachRestingFingers(const Touchable* target) {
    for (auto& [id, touch] : touches) {
        if (touch.Target != target) continue;
        float distance = Distance(touch.Finger.Start, touch.Finger.Position);
        bool isSteering = target->ReactsToHold() && distance > SteerDistance;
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

// Offers the finger to the parents of its target until one of them takes it over. For example, a list takes it over to
// scroll.
void OfferToParents(Touch& touch) {
    Touchable* target = touch.Target;
    if (!target) return;
    for (Touchable* parent = FindParent(target); parent; parent = FindParent(parent))
        if (parent->ShouldTakeOverFinger(touch.Finger)) {
            touch.Target = DetachRestingFingers(parent) ? parent : nullptr;
            target->OnFingerUp(touch.Finger, false);
            if (touch.Target) parent->OnFingerDown(touch.Finger);
            return;
        }
}

// Detaches the finger if its target is disabled or covered. Joysticks and lists keep their fingers while they are
// covered.
void DetachFromHiddenTarget(Touch& touch) {
    bool isEnabled = dynamic_cast<Component&>(*touch.Target.Get()).IsActive();
    if (!isEnabled) touch.Target = {};
    if (!touch.Target || touch.Target->AcceptsTouchImmediately() || !Screens::IsCovered(GetOwner(touch.Target))) return;
    CallSafely([&] { std::exchange(touch.Target, {})->OnFingerUp(touch.Finger, false); });
}

// Attaches a detached finger to a joystick or list that has appeared under it. Lists accept only moving fingers.
void AttachToNewTarget(Touch& touch) {
    Touchable* target = Input::FindTouchableAt(touch.Finger.Position);
    if (!target || !target->AcceptsTouchImmediately()) return;
    bool isFreeJoystick = target->ReactsToHold() && !IsTouched(target);
    if (!isFreeJoystick && !(IsMoving(touch) && DetachRestingFingers(target))) return;
    touch.Target = target;
    CallSafely([&] { target->OnFingerDown(touch.Finger); });
}
}  // namespace

Touchable* Input::FindTouchableAt(Point position) {
    auto [box, target] = FindHit(position);
    if (target && VisibilityTracker::WasSeenLongEnough(*box, position)) return target;
    while (target && !target->AcceptsTouchImmediately()) target = FindParent(target);
    return target;
}

bool Input::IsTooEarlyToTap(Point position) {
    auto [box, target] = FindHit(position);
    if (!target || !target->IsClickIrreversible()) return false;
    if (target->HasPrice() && Screens::HasOverlayAt(position)) return true;
    bool hasJustOpened =
        Time::NowIncludingPauses() < box->GetLastEnabledTime() + Reaction::GlanceTime + Reaction::TapReactionTime;
    if (hasJustOpened) return true;
    double visibleSince = VisibilityTracker::GetVisibleSince(GetOwner(target));
    return !TapHistory::IsDeliberateTap(position, visibleSince, target->HasPrice());
}

void Input::HandleFingerDown(int id, Point position) {
    HandleFingerUp(id);
    Touchable* target = FindTouchableAt(position);
    if (target && target->AcceptsTouchImmediately() && IsTouched(target)) target = nullptr;
    Touch& touch = touches[id] = {.Finger = {id, position, position},
                                  .Target = target,
                                  .LastPosition = position,
                                  .IsTooEarly = IsTooEarlyToTap(position)};
    if (target) {
        if (auto visibleBox = Screens::FindVisibleBox(GetOwner(target)))
            touch.TargetArea = visibleBox->GetScreenBounds().Inset(-MoveTolerance);
        touch.TargetPosition = VisibilityTracker::GetUnscaledScreenPosition(GetOwner(target));
    }
    CallSafely([&] {
        if (target) target->OnFingerDown(touch.Finger);
        OfferToParents(touch);
    });
}

void Input::HandleFingerMove(int id, Point position) {
    auto found = touches.find(id);
    if (found == touches.end()) return;
    Touch& touch = found->second;
    touch.Finger.Position = position;
    if (Distance(touch.LastPosition, position) > MoveTolerance) {
        touch.LastPosition = position;
        touch.LastMoveTime = Time::NowIncludingPauses();
    }
    CallSafely([&] {
        OfferToParents(touch);
        if (Touchable* target = touch.Target) target->OnFingerMove(touch.Finger);
    });
}

void Input::HandleFingerUp(int id) {
    auto found = touches.find(id);
    if (found == touches.end()) return;
    Touch touch = found->second;
    touches.erase(found);
    Touchable* target = touch.Target;
    bool isTap = Distance(touch.Finger.Start, touch.Finger.Position) <= TapHistory::MaxTapDistance;
    bool isClick = target && isTap && !touch.IsTooEarly && IsOnTarget(touch);
    if (isTap) TapHistory::AddTap(touch.Finger.Position, touch.StartTime, isClick, isClick && target->HasPrice());
    if (target) CallSafely([&] { target->OnFingerUp(touch.Finger, isClick); });
}

void Input::ReleaseFingersAndKeys() {
    for (auto& [id, touch] : std::exchange(touches, {}))
        CallSafely([&] {
            if (Touchable* target = touch.Target) target->OnFingerUp(touch.Finger, false);
        });
    keysDown.clear();
}

void Input::HandleKeyDown(Key key) {
    if (TextField* field = TextField::GetFocused()) {
        if (key == Key::Backspace) return CallSafely([&] { field->EraseLastGlyph(); });
        if (key == Key::Enter) return CallSafely([&] { field->Done(); });
    }
    bool isRepeat = !keysDown.insert(key).second;
    if (!isRepeat) keysPressed.insert(key);
}
void Input::HandleKeyUp(Key key) { keysDown.erase(key); }
bool Input::WasKeyPressed(Key key) { return keysPressed.contains(key); }
bool Input::IsKeyDown(Key key) { return keysDown.contains(key); }
void Input::TypeText(std::string_view text) {
    if (TextField* field = TextField::GetFocused()) CallSafely([&] { field->TypeText(text); });
}
void Input::EndStep() {
    keysPressed.clear();
    for (auto& [id, touch] : touches)
        if (touch.Target) DetachFromHiddenTarget(touch);
        else AttachToNewTarget(touch);
}
