#pragma once
#include "engine/base/Geometry.h"

// One finger, from going down to going up. Places are in pixels of the reference screen.
struct Finger {
    int Id = 0;
    Point Start, Position;
    Vec GetMovement() const { return Position - Start; }
};

// What components do that can be touched. Each finger belongs to one of them at a time: at first to the nearest one on
// the topmost box under it or above.
class Touchable {
public:
    virtual ~Touchable() = default;
    virtual void OnDown(const Finger&) {}
    virtual void OnMove(const Finger&) {}
    // `isTap`: it still is on this, and means it. Otherwise it made a stroke, this was covered, another one took it
    // over, or it came too soon for what this takes.
    virtual void OnUp(const Finger&, bool isTap) {}
    // Asked as long as the finger belongs to something inside this: whether it takes the finger over.
    virtual bool TakesOver(const Finger&) { return false; }
    // Whether fingers may land on it before anybody can have seen it, as one may steer or scroll without looking.
    virtual bool AcceptsTouchBeforeSeen() const { return false; }
    // Whether a finger that lies still there does something all the same, as on a stick.
    virtual bool ReactsToHold() const { return false; }
    // Whether a press takes something that is not given back: a price, a run, an answer.
    virtual bool IsIrreversible() const { return false; }
    // Whether that costs something. If not, who taps on and on is heard, though it came up under his taps.
    virtual bool HasPrice() const { return IsIrreversible(); }
};
