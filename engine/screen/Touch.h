#pragma once
#include "engine/base/Geometry.h"

// A finger on the screen. Positions are in pixels of the reference screen.
struct Finger {
    int Id = 0;
    int TouchNumber = 0;  // differs for each touch, also if the same finger touches the same point again
    Point Start, Position;
    Vec GetMovement() const { return Position - Start; }
};

// Interface for components that react to touches. Each finger belongs to one component at a time. For a new finger, the
// search for this component starts at the topmost box under the finger and continues with the parents of the box.
class Touchable {
public:
    virtual ~Touchable() = default;
    virtual void OnFingerDown(const Finger&) {}
    virtual void OnFingerMove(const Finger&) {}
    // `isTap` is true for a deliberate tap. It is false if the finger has moved away, another component has taken the
    // finger over, something has covered this component, or the tap was unintended (see Input::IsUnintendedTap()).
    virtual void OnFingerUp(const Finger&, bool isTap) {}
    // Called while the finger belongs to a child. Returns true to take the finger over, for example to scroll.
    virtual bool ShouldCaptureFinger(const Finger&) { return false; }
    // Whether this component accepts touches as soon as it appears, before the player has had time to notice it. True
    // for joysticks and lists, because players steer and scroll without looking.
    virtual bool AcceptsTouchImmediately() const { return false; }
    // Whether a finger has an effect while it does not move, for example on a joystick.
    virtual bool ReactsToHold() const { return false; }
    // Whether a finger clearly steers at the moment, even if it does not move. Another finger cannot take over then.
    virtual bool IsHeldFirmly() const { return false; }
    // Whether a click has a permanent effect, such as a purchase, the end of a battle or an answer.
    virtual bool IsClickIrreversible() const { return false; }
    // Whether a click costs something. Rapid taps never click a button with a price that has just appeared.
    virtual bool DoesClickSpendCurrency() const { return IsClickIrreversible(); }
};
