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
constexpr float Slack = 20;  // pixels by which a finger may miss what it has gone down on
constexpr float Held = 40;   // pixels from which on a stick is held out

struct Touching {
    ::Finger Finger;
    Ref<Touchable> Holder;
    double Down = Time::RealNow();
    // Of the holder when it was touched: what sinks under a finger is not left by it.
    Rect Area;
    Point Stand;
    Point Mark;          // where it was when it last moved by more than it trembles
    double Pulled = -1;  // the real time of that
    bool TooSoon = false;
};

std::map<int, Touching> fingers;
std::set<Key> keysDown, wentDown;

Object& OwnerOf(Touchable* t) { return dynamic_cast<Component&>(*t).Owner(); }
Touchable* Above(Touchable* t) { return Screens::FindTouchable(OwnerOf(t).Parent()); }

struct Aim {
    Box* Hit;
    Touchable* Holder;
};

Aim AimAt(Point at) {
    Box* box = Screens::FindBoxAt(at);
    return {box, Screens::FindTouchable(box ? &box->Owner() : nullptr)};
}

bool IsPulling(const Touching& touching) { return Time::RealNow() < touching.Pulled + Reaction::GlanceTime; }

bool IsHeld(const Touchable* holder) {
    return std::ranges::any_of(fingers, [holder](auto& finger) { return finger.second.Holder == holder; });
}

// A list or a stick follows one finger at a time: the first, until another one pulls while that rests. False: it does
// not rest. Who holds a stick out steers, however still his thumb is.
bool TakeLead(const Touchable* holder) {
    for (auto& [id, other] : fingers) {
        if (other.Holder != holder) continue;
        bool isSteering = holder->ReactsToHold() && Distance(other.Finger.Start, other.Finger.Position) > Held;
        if (isSteering || IsPulling(other)) return false;
        other.Holder = {};
    }
    return true;
}

// What another finger has just opened over it parts the two, and so does a wheel that moves it away.
bool IsStillOn(const Touching& touching) {
    Object& holder = OwnerOf(touching.Holder);
    return touching.Area.Contains(touching.Finger.Position) && !Screens::IsCovered(holder) &&
           Distance(VisibilityTracker::GetRestPosition(holder), touching.Stand) <= VisibilityTracker::MoveTolerance;
}

// An error in what a touch sets off ends that alone.
template <class F>
void Guard(const F& call) {
    try {
        call();
    } catch (const std::exception& e) {
        LogException("A touch", e);
    }
}

// Gives the finger to something around its holder that wants it.
void OfferAbove(Touching& touching) {
    Touchable* holder = touching.Holder;
    if (!holder) return;
    for (Touchable* t = Above(holder); t; t = Above(t))
        if (t->TakesOver(touching.Finger)) {
            touching.Holder = TakeLead(t) ? t : nullptr;
            holder->OnUp(touching.Finger, false);
            if (touching.Holder) t->OnDown(touching.Finger);
            return;
        }
}

// It stays parted from what was covered, even when that lies bare again. What is gone has let go of it.
void LetGoOfCovered(Touching& touching) {
    if (!dynamic_cast<Component&>(*touching.Holder.Get()).IsActive()) touching.Holder = {};
    if (!touching.Holder || touching.Holder->AcceptsTouchBeforeSeen() || !Screens::IsCovered(OwnerOf(touching.Holder)))
        return;
    Guard([&] { std::exchange(touching.Holder, {})->OnUp(touching.Finger, false); });
}

// A thumb that waits on the glass steers as soon as there is something to steer. A list it has to pull.
void TakeUp(Touching& touching) {
    Touchable* holder = Input::FindTouchableAt(touching.Finger.Position);
    if (!holder || !holder->AcceptsTouchBeforeSeen()) return;
    bool isFree = holder->ReactsToHold() && !IsHeld(holder);
    if (!isFree && !(IsPulling(touching) && TakeLead(holder))) return;
    touching.Holder = holder;
    Guard([&] { holder->OnDown(touching.Finger); });
}
}  // namespace

Touchable* Input::FindTouchableAt(Point position) {
    auto [box, holder] = AimAt(position);
    if (holder && VisibilityTracker::WasSeenLongEnough(*box, position)) return holder;
    while (holder && !holder->AcceptsTouchBeforeSeen()) holder = Above(holder);
    return holder;
}

bool Input::IsTooEarlyToTap(Point position) {
    auto [box, holder] = AimAt(position);
    if (!holder || !holder->IsIrreversible()) return false;
    if (holder->HasPrice() && Screens::HasOverlayAt(position)) return true;
    bool hasJustOpened = Time::RealNow() < box->GetShownTime() + Reaction::GlanceTime + Reaction::TapReactionTime;
    return hasJustOpened || !TapHistory::IsDeliberateTap(position, VisibilityTracker::GetVisibleSince(OwnerOf(holder)),
                                                         holder->HasPrice());
}

void Input::FingerDown(int id, Point position) {
    FingerUp(id);
    Touchable* there = FindTouchableAt(position);
    if (there && there->AcceptsTouchBeforeSeen() && IsHeld(there)) there = nullptr;
    Touching& touching = fingers[id] = {
        .Finger = {id, position, position}, .Holder = there, .Mark = position, .TooSoon = IsTooEarlyToTap(position)};
    if (Touchable* holder = touching.Holder) {
        if (auto seen = Screens::FindVisibleBox(OwnerOf(holder))) touching.Area = seen->GetScreenBounds().Inset(-Slack);
        touching.Stand = VisibilityTracker::GetRestPosition(OwnerOf(holder));
    }
    Guard([&] {
        if (Touchable* holder = touching.Holder) holder->OnDown(touching.Finger);
        OfferAbove(touching);
    });
}

void Input::FingerMove(int id, Point position) {
    auto found = fingers.find(id);
    if (found == fingers.end()) return;
    Touching& touching = found->second;
    touching.Finger.Position = position;
    if (Distance(touching.Mark, position) > Slack) {
        touching.Mark = position;
        touching.Pulled = Time::RealNow();
    }
    Guard([&] {
        OfferAbove(touching);
        if (Touchable* holder = touching.Holder) holder->OnMove(touching.Finger);
    });
}

void Input::FingerUp(int id) {
    auto found = fingers.find(id);
    if (found == fingers.end()) return;
    Touching touching = found->second;
    fingers.erase(found);
    Touchable* holder = touching.Holder;
    bool isTap = Distance(touching.Finger.Start, touching.Finger.Position) <= TapHistory::MaxTapDistance;
    bool isHere = holder && isTap && !touching.TooSoon && IsStillOn(touching);
    if (isTap) TapHistory::AddTap(touching.Finger.Position, touching.Down, isHere, isHere && holder->HasPrice());
    if (holder) Guard([&] { holder->OnUp(touching.Finger, isHere); });
}

void Input::ReleaseAll() {
    for (auto& [id, touching] : std::exchange(fingers, {}))
        Guard([&] {
            if (Touchable* holder = touching.Holder) holder->OnUp(touching.Finger, false);
        });
    keysDown.clear();
}

void Input::KeyDown(Key key) {
    if (TextField* field = TextField::GetFocused()) {
        if (key == Key::Backspace) return Guard([&] { field->EraseLastGlyph(); });
        if (key == Key::Enter) return Guard([&] { field->Done(); });
    }
    if (keysDown.insert(key).second) wentDown.insert(key);
}
void Input::KeyUp(Key key) { keysDown.erase(key); }
bool Input::WasPressed(Key key) { return wentDown.count(key); }
bool Input::IsDown(Key key) { return keysDown.count(key); }
void Input::TypeText(std::string_view text) {
    if (TextField* field = TextField::GetFocused()) Guard([&] { field->TypeText(text); });
}
void Input::ClearPresses() {
    wentDown.clear();
    for (auto& [id, touching] : fingers)
        if (touching.Holder) LetGoOfCovered(touching);
        else TakeUp(touching);
}
